using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework;
using Velmora.UI.Game;
using Velmora.UI.Game.Chapters;
using Velmora.UI.Game.Menu;

namespace Velmora.Debug.Settings;

/// <summary>A list of tools for developers. Its rows are made anew whenever it comes to the front, so that switches tell the truth.</summary>
public abstract class DebugListModal : HXUIModal
{
    public SceneObject? Content { get; set; }

    public override void Init()
    {
        base.Init();
        GameManager.Instance.AutoStop();
        ClearItems();
    }

    public override void ExecuteAfterOneFrame() => LoadItems();

    public override void Resume()
    {
        ClearItems();
        LoadItems();
    }

    protected abstract void LoadItems();

    protected void ClearItems() => Content!.DestroyChildren();

    protected void AddSettingItem(string title, Action onClick) => HXUIManager.LoadUIBase(
        "Items/SettingItem", Content!, new() { [SettingItem.PARAM_TITLE] = title, [SettingItem.PARAM_ON_CLICK] = onClick });

    /// <summary>A press on the row says the switch's value once more, and doesn't change it.</summary>
    protected void AddSettingItemToggle(string title, bool isOn, Action<bool> callback)
    {
        var parameters = new UIParameters();
        Toggle toggle = HXUIManager.LoadUIBase("Items/SettingItemToggle", Content!, parameters)!.SceneObject.GetComponentBelow<Toggle>()!;
        toggle.IsChecked = isOn;
        parameters[SettingItem.PARAM_TITLE] = title;
        parameters[SettingItem.PARAM_ON_CLICK] = () => callback(toggle.IsChecked);
        toggle.Changed.Add(callback);
    }

    protected void AddLine() => TemplateManager.LoadTemplate("Items/LineItem", Content!);

    protected void AddJump() => AddSettingItem("JUMP TO", GameUIManager.Instance.OpenInputJumpCommand);

    protected void AddInfoSwitch() => AddSettingItemToggle("SHOW DEBUG INFO", DebugManager.Instance.ShowDebugInfo, ShowDebugInfo);

    protected void AddAuto() => AddSettingItem("AUTO", () =>
    {
        GameManager.Instance.Auto();
        Close();
    });

    protected void AddChapterChange() => AddSettingItem("CHAPTER CHANGE", ModalChapterList.Show);

    private static void ShowDebugInfo(bool isShown)
    {
        DebugManager.Instance.ShowDebugInfo = isShown;
        GameUIManager.FindInstance()?.InGameDebugUI.Alive()?.SceneObject.IsActive = isShown;
    }
}
