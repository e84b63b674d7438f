using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.Tests.UI;

public sealed class NavigationTests : InterfaceTest
{
    private readonly ContentFolder content;

    public NavigationTests()
    {
        content = new ContentFolder();
        content.Write("Prefabs/Screens/Home.xml", "<HXUIWindow />");
        content.Write("Prefabs/Windows/List.xml", "<HXUIWindow header='/Bars/Top' />");
        content.Write("Prefabs/Windows/Entry.xml", "<HXUIWindow />");
        content.Write("Prefabs/Bars/Top.xml", "<HXUIHeader />");
        UIManager.ChangeScreen("Screens/Home");
    }

    private bool IsScreenShown => Manager.ScreenLayer!.GetComponent<CanvasGroup>()!.Alpha == 1;

    [Fact]
    public void Back_leads_through_the_windows_as_they_were_opened_and_then_to_the_screen()
    {
        UIManager.ChangeWindow("Windows/Entry", new() { ["id"] = 1 });
        UIManager.ChangeWindow("Windows/List");
        UIManager.ChangeWindow("Windows/Entry", new() { ["id"] = 2 });
        UIManager.ChangeWindow("Windows/Nowhere");
        Assert.Equal("Entry 2", ShownWindow());
        Assert.False(IsScreenShown);

        UIManager.OnBackWindow();
        Assert.Equal("List", ShownWindow());
        UIManager.OnBackWindow();
        Assert.Equal("Entry 1", ShownWindow());

        UIManager.OnBackWindow();
        UIManager.OnBackWindow();
        Assert.Equal("", ShownWindow());
        Assert.True(IsScreenShown);
    }

    [Fact]
    public void A_window_brings_its_bars_and_takes_those_of_others_away()
    {
        UIManager.ChangeWindow("Windows/List");
        SceneObject header = Assert.Single(Manager.HeaderLayer!.Children);
        Assert.True(header.IsActive);

        UIManager.ChangeWindow("Windows/Entry");
        Assert.False(header.IsActive);

        UIManager.OnBackWindow();
        Assert.Same(header, Assert.Single(Manager.HeaderLayer.Children));
        Assert.True(header.IsActive);
    }

    [Fact]
    public void A_window_of_several_screens_shows_the_one_that_its_button_names()
    {
        content.Write("Prefabs/Windows/Screens.xml", """
            <DynamicUIBase template="Body" actualScreen="First">
              <Object name="Body">
                <Object name="Portrait">
                  <CanvasGroup name="First"><Button name="BtnGoSecond" /></CanvasGroup>
                  <Object name="Second" active="false" />
                  <Object name="Third" active="false" />
                </Object>
              </Object>
            </DynamicUIBase>
            """);
        UIManager.ChangeWindow("Windows/Screens");
        var window = (DynamicUIBase)UIManager.GetActiveWindow()!;
        SceneObject first = window.ActualScreen!.SceneObject;

        first.Child<Button>("BtnGoSecond")!.Click.Raise();
        Steps(64);
        Assert.Equal((false, true, "Second"), (first.IsActive, window.ActualScreen.SceneObject.IsActive, window.ActualScreen.Name));

        // Whoever is quick goes on before the next screen is there.
        foreach (string name in (string[])["Third", "First", "Third"])
        {
            window.ScreenChange(name);
            Steps(24);
        }

        Steps(64);
        Assert.Equal("Third", Assert.Single(first.Parent!.Children, screen => screen.IsActive).Name);
        Assert.Equal(1, window.ActualScreen.Alpha);
    }

    [Fact]
    public void A_button_that_is_looked_up_anew_leads_on_once()
    {
        var window = new SceneObject("Window").AddComponent<CountingWindow>();
        window.Template = window.SceneObject;
        Button button = new SceneObject("BtnGoOn", window.SceneObject).AddComponent<Button>();
        window.Remap();
        window.ClearMapping();
        window.Remap();

        button.Click.Raise();
        Assert.Equal(1, window.Changes);
    }

    [Fact]
    public void The_last_fade_that_was_asked_for_counts_and_the_callers_of_others_hear_of_their_end()
    {
        List<string> heard = [];
        Manager.FadeCanvas(false, () => heard.Add("out"));
        Manager.FadeCanvas(true);
        Steps(30);
        Assert.Equal(1, Manager.MainCanvas!.Alpha);

        Manager.FadeCanvas(false, () => Manager.FadeCanvas(true, () => heard.Add("in")));
        Steps(5);
        Manager.FadeCanvas(false);
        Steps(30);
        Assert.Equal(0, Manager.MainCanvas.Alpha);
        Assert.Equal(["out", "in"], heard);
    }

    private sealed class CountingWindow : DynamicUIBase
    {
        public int Changes { get; private set; }

        public override void ScreenChange(string name) => Changes++;
    }

    private static string ShownWindow() => UIManager.GetActiveWindow() is { } window ? $"{window.Name} {window.Data.GetOrDefault("id", null)}".Trim() : "";
}
