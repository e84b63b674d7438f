using Velmora.Engine.Animation;
using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>Shows the content of the tab that was pressed last; each tab's animator is told whether it is the active one.</summary>
public sealed class TabManager : Component
{
    private int currentTab;

    public List<Button> Tabs { get; set; } = [];

    /// <summary>One for each tab, in the same order.</summary>
    public List<SceneObject> Contents { get; set; } = [];

    public void SwitchTab(int index)
    {
        currentTab = index;
        foreach ((int i, Button tab) in Tabs.Index())
        {
            Contents[i].IsActive = i == index;
            tab.SceneObject.GetComponent<Animator>()?.SetBool("active", i == index);
        }
    }

    protected override void OnStart()
    {
        Tabs.ForEachWithIndex((tab, i) => tab.Click.Add(() => SwitchTab(i)));
        SwitchTab(currentTab);
    }

    protected override void OnEnabled() => SwitchTab(currentTab);
}
