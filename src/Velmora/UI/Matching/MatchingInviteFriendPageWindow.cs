using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Server.Transport;
using Velmora.Services;
using Velmora.Services.Platform;

namespace Velmora.UI.Matching;

/// <summary>The letter to the friend. It can be read before it goes out, through a chat of the player's choice.</summary>
public sealed class MatchingInviteFriendPageWindow : MatchingPageWindow
{
    public Label? Letter { get; set; }

    /// <summary>Says why the letter would lead nobody here.</summary>
    public Label? Obstacle { get; set; }

    public override void Open()
    {
        base.Open();
        NetworkManager.RenewInvitation();
        ServerLogContext.ChatUse = 0;
    }

    /// <summary>The server says a little later how others come in.</summary>
    protected override void OnFrame()
    {
        Letter!.Text = Invitation.Write();
        Obstacle!.SceneObject.IsActive = ServerAccess.HasNoNetwork || NetworkManager.IsForThisMachine;
        Obstacle.Text = MasterDataManager.I18N(ServerAccess.HasNoNetwork ? "INVITATION_NO_NETWORK" : "INVITATION_NO_HOST");
    }

    private void OnClickCopy()
    {
        Clipboard.Text = Invitation.Write();
        Tell("INVITATION_COPIED", "INVITATION_COPIED_PASTE");
    }

    private void OnClickFBMessenger() => OpenChat(ShareHelper.ChatApp.FBMessenger);

    private void OnClickWhatsapp() => OpenChat(ShareHelper.ChatApp.Whatsapp);

    private void OnClickDiscord() => OpenChat(ShareHelper.ChatApp.Discord);

    /// <summary>No page can write into a chat, so the player has to paste the letter there.</summary>
    private static void OpenChat(ShareHelper.ChatApp app)
    {
        Clipboard.Text = Invitation.Write();
        Tell("INVITATION_COPIED", "INVITATION_COPIED_MESSAGE", () => ShareHelper.OpenChatApp(app));
        ServerLogContext.ChatUse = 1;
        ServerLogSender.SendMatchingChatApp((int)app);
    }

    private void OnClickNext() => GoTo(GuidePage);

    private void OnClickBack() => LeaveMeeting();
}
