using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Server.Transport;

namespace Velmora.UI.Matching;

/// <summary>What a friend has to know: what the game is, where it comes from, and how it is started.</summary>
public static class Invitation
{
    /// <summary>Where the friend gets the game; empty where this build knows no such place.</summary>
    public static string Link => MVPConfigAsset.Current.AppStoreLinkURL;

    /// <summary>What the friend types on another machine; empty while none can come in.</summary>
    public static string Command => ServerAccess.Invitation.Length > 0 ? ServerAccess.StartOfFriend : "";

    public static string Write()
    {
        string[] parts =
        [
            MasterDataManager.I18N("INVITATION_LETTER"),
            .. Link.Length > 0 ? [$"{MasterDataManager.I18N("INVITATION_LINK")}\n{Link}"] : Array.Empty<string>(),
            .. Command.Length > 0 ? [$"{MasterDataManager.I18N("INVITATION_COMMAND")}\n{Command}"] : Array.Empty<string>(),
        ];
        return string.Join("\n\n", parts);
    }
}
