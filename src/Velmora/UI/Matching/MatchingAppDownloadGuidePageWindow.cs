using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Server.Transport;
using Velmora.Services.Platform;
using Velmora.UI.Framework.Widgets;

namespace Velmora.UI.Matching;

/// <summary>Tells what the friend needs, on another machine or on this one.</summary>
public sealed class MatchingAppDownloadGuidePageWindow : MatchingPageWindow
{
    private string command = "";

    /// <summary>Copies the address of the game; there is none in a build that nobody offers.</summary>
    public SceneObject? Game { get; set; }

    /// <summary>Says what a friend types, on another machine or on this one.</summary>
    public SceneObject? Start { get; set; }

    /// <summary>Says how a friend on another machine comes in, while none can.</summary>
    public SceneObject? OtherMachine { get; set; }

    public Label? Where { get; set; }

    public Label? Note { get; set; }

    public Label? Command { get; set; }

    /// <summary>Shows the command.</summary>
    public SceneObject? Line { get; set; }

    public SceneObject? Copy { get; set; }

    public TimedNotice? Copied { get; set; }

    public override void Open()
    {
        base.Open();
        Game!.IsActive = Invitation.Link.Length > 0;
        Start!.IsActive = !ServerAccess.IsGuest;
        OtherMachine!.IsActive = NetworkManager.IsForThisMachine;
        NetworkManager.RenewInvitation();
    }

    /// <summary>The server says a little later how others come in.</summary>
    protected override void OnFrame()
    {
        bool hasNoNetwork = ServerAccess.HasNoNetwork;
        bool isForOthers = hasNoNetwork || Invitation.Command.Length > 0;
        Where!.Text = MasterDataManager.I18N(isForOthers ? "GUIDE_OTHER_MACHINE" : "GUIDE_SECOND_WINDOW");
        Note!.Text = MasterDataManager.I18N(hasNoNetwork ? "INVITATION_NO_NETWORK" : isForOthers ? "GUIDE_OTHER_MACHINE_NOTE" : "GUIDE_SECOND_WINDOW_NOTE");
        Line!.IsActive = Copy!.IsActive = !hasNoNetwork;
        command = isForOthers ? Invitation.Command : SecondPlayer.Command;

        // An address is long, and so is the name of a folder: each has a line of its own.
        Command!.Text = command
            .Replace("--server ", "--server\n", StringComparison.Ordinal)
            .Replace(" --user-folder", "\n--user-folder", StringComparison.Ordinal);
    }

    private void OnClickShareAppDlLink() => ShareHelper.ShareAppLink(fromMenu: false, MasterDataManager.I18N("APP_SHARE_TEXT_HEAD"));

    private void OnClickCopyCommand()
    {
        Clipboard.Text = command;
        Copied!.Show();
    }

    private void OnClickNext() => GoTo(CreateOrFindPage);

    private void OnClickBack() => GoTo(InvitePage);
}
