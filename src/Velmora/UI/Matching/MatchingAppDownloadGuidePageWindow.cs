using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Server.Transport;
using Velmora.Services.Platform;

namespace Velmora.UI.Matching;

/// <summary>Tells what the friend needs, on another machine or on this one.</summary>
public sealed class MatchingAppDownloadGuidePageWindow : MatchingPageWindow
{
    /// <summary>Copies the address of the game; there is none in a build that nobody offers.</summary>
    public SceneObject? Game { get; set; }

    /// <summary>Says what a friend types, on another machine or on this one.</summary>
    public LineToType? Start { get; set; }

    /// <summary>Says what this player types to let in a friend on another machine, while none can.</summary>
    public LineToType? Host { get; set; }

    public override void Open()
    {
        base.Open();
        Game!.IsActive = Invitation.Link.Length > 0;
        Start!.SceneObject.IsActive = !ServerAccess.IsGuest;
        Host!.SceneObject.IsActive = NetworkManager.IsForThisMachine;
        Host.Show("GUIDE_OTHER_MACHINE", "GUIDE_NO_HOST", SecondPlayer.HostCommand);
        NetworkManager.RenewInvitation();
    }

    /// <summary>The server says a little later how others come in.</summary>
    protected override void OnFrame()
    {
        if (ServerAccess.HasNoNetwork)
            Start!.Show("GUIDE_OTHER_MACHINE", "INVITATION_NO_NETWORK", "");
        else if (Invitation.Command.Length > 0)
            Start!.Show("GUIDE_OTHER_MACHINE", "GUIDE_OTHER_MACHINE_NOTE", Invitation.Command);
        else
            Start!.Show("GUIDE_SECOND_WINDOW", "GUIDE_SECOND_WINDOW_NOTE", SecondPlayer.Command);
    }

    private void OnClickShareAppDlLink() => ShareHelper.ShareAppLink(fromMenu: false, MasterDataManager.I18N("APP_SHARE_TEXT_HEAD"));

    private void OnClickNext() => GoTo(CreateOrFindPage);

    private void OnClickBack() => GoTo(InvitePage);
}
