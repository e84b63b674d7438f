using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Server.Transport;

namespace Velmora.UI.Matching;

/// <summary>What a friend has to know: what the game is, where it comes from, and how it is started.</summary>
public static class Invitation
{
    /// <summary>Where the friend gets the game.</summary>
    public static string Link => MVPConfigAsset.Current.AppStoreLinkURL;

    /// <summary>What the friend types on another machine; empty while none can come in.</summary>
    public static string Command => ServerAccess.Invitation.Length > 0 ? ServerAccess.StartOfFriend : "";

    public static string Write()
    {
        string letter = string.Format(MasterDataManager.I18N("INVITATION_LETTER"), Link);
        return Command.Length > 0 ? $"{letter}\n\n{MasterDataManager.I18N("INVITATION_COMMAND")}\n{Command}" : letter;
    }
}
