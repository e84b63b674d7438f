using Velmora.Core.Constants.Templates;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>A banner with a few words, for what the player should know without having to answer.</summary>
public sealed class AnnounceNotice : HXUIAnnounce
{
    private const string PARAM_MESSAGE = "message";

    public Label? Message { get; set; }

    public static AnnounceNotice? Show(string message) =>
        GlobalSceneManager.ShowAnnounce<AnnounceNotice>(AnnouncementTemplateTable.Notice, new() { [PARAM_MESSAGE] = message });

    public override void Init() => Message.SetText(GetParameter<string>(PARAM_MESSAGE) ?? "");
}
