using Velmora.Core.Constants.Templates;

namespace Velmora.Debug.Settings;

/// <summary>The tools for the running chapter. A tap on the figures about it opens them.</summary>
public sealed class InGameSettingsDebugUI : DebugListModal
{
    public static void Show() => GlobalSceneManager.ShowModal<InGameSettingsDebugUI>(EngineV1TemplateTable.InGameSettingsDebugUI);

    protected override void LoadItems()
    {
        AddJump();
        AddLine();
        AddInfoSwitch();
        AddLine();
        AddAuto();
        AddLine();
        AddChapterChange();
    }
}
