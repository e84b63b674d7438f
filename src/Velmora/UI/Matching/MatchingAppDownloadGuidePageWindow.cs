using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Services.Platform;
using Velmora.UI.Framework.Widgets;

namespace Velmora.UI.Matching;

/// <summary>Tells what the friend needs, on another machine or on this one.</summary>
public sealed class MatchingAppDownloadGuidePageWindow : MatchingPageWindow
{
    /// <summary>Starts the game for a second player on this machine.</summary>
    public Label? Command { get; set; }

    public TimedNotice? Copied { get; set; }

    public override void Open()
    {
        base.Open();
        Command!.Text = SecondPlayer.Command;
    }

    private void OnClickShareAppDlLink() => ShareHelper.ShareAppLink(fromMenu: false, MasterDataManager.I18N("APP_SHARE_TEXT_HEAD"));

    private void OnClickCopyCommand()
    {
        Clipboard.Text = SecondPlayer.Command;
        Copied!.Show();
    }

    private void OnClickNext() => GoTo(CreateOrFindPage);

    private void OnClickBack() => GoTo(InvitePage);
}
