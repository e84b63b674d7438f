namespace Velmora.Debug.Settings;

/// <summary>The same tools for whoever puts them into a template. Players find an empty list.</summary>
public class GameSettingUI : DebugListModal
{
    protected override void LoadItems()
    {
        if (!DebugManager.IsDebugBuild)
            return;

        AddAuto();
        AddLine();
        AddChapterChange();
        AddLine();
        AddJump();
        AddLine();
        AddInfoSwitch();
        AddLine();
    }
}
