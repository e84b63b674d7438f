/*
 * Checks a dropdown from the player's side and from code. The constructor builds it from a
 * caption, a closed list and one row that serves as the pattern for the options, and puts a button
 * exactly where the list will open. Clicks at fixed points then open the list, pick from it or
 * close it, and the changes list records the values told.
 */
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Layout;

namespace Velmora.Engine.Tests.UI;

public sealed class DropdownTests : CanvasTest
{
    private readonly Dropdown dropdown;
    private readonly List<int> changes = [];

    public DropdownTests()
    {
        dropdown = Place<Dropdown>("dropdown", new Rect(100, 400, 200, 50));
        dropdown.SceneObject.AddComponent<Graphic>();
        dropdown.Caption = Place<Label>("caption", new Rect(0, 0, 200, 50), dropdown.SceneObject);
        // The list hangs below the dropdown and covers 200 to 400 in height on the screen. Rows of
        // 50 fill it from the top, so the second one lies between 300 and 350.
        dropdown.List = Place<ColumnLayout>("list", new Rect(0, -200, 200, 200), dropdown.SceneObject).SceneObject;
        dropdown.Row = Place<Toggle>("row", new Rect(0, 0, 200, 50), dropdown.List);
        dropdown.Row.SceneObject.AddComponent<Label>();
        dropdown.List.IsActive = false;

        // Drawn later than the dropdown, and so over it, but not over its open list.
        Place<Button>("button", new Rect(100, 200, 200, 200)).SceneObject.AddComponent<Graphic>();

        dropdown.Options = ["English", "日本語", "한국어"];
        // Listening starts after the options are set, so their first value is not among the
        // changes.
        dropdown.Changed.Add(changes.Add);
        Step();
    }

    [Fact]
    public void The_player_picks_from_a_list_over_everything_else()
    {
        Assert.Equal("English", dropdown.Caption!.Text);
        Click(150, 425);
        Step();
        // What is drawn last lies on top, so the three rows must come after the button that shares
        // their place.
        Assert.Equal(["row", "row", "row"], Drawn().TakeLast(3));
        Assert.Equal([true, false, false], Rows().Select(row => row.IsChecked));

        Click(150, 325);

        Assert.False(dropdown.IsOpen);
        Assert.Equal("日本語", dropdown.Caption.Text);
        Assert.Equal([1], changes);
    }

    [Fact]
    public void A_tap_beside_the_list_only_closes_it()
    {
        int clicks = 0;
        Place<Button>("ok", new Rect(500, 100, 100, 100)).SceneObject.AddComponent<Graphic>();
        Root.Find("ok")!.GetComponent<Button>()!.Click.Add(() => clicks++);

        Click(150, 425);
        // The open list takes this tap for itself, wherever it lands. Only the same tap after
        // closing reaches the button.
        Click(550, 150);
        Assert.Equal((false, 0), (dropdown.IsOpen, clicks));

        Click(550, 150);
        Assert.Equal(1, clicks);
        Assert.Empty(changes);
    }

    [Fact]
    public void A_value_from_code_shows_and_stays_within_the_options()
    {
        dropdown.Value = 2;
        // 9 is beyond the last option and becomes 2, which the dropdown already has, so no change
        // is told.
        dropdown.Value = 9;
        Assert.Equal((2, "한국어"), (dropdown.Value, dropdown.Caption!.Text));

        // With a single option left, the value 2 falls back to 0, and this is told like any other
        // change.
        dropdown.Options = ["one"];

        Assert.Equal((0, "one"), (dropdown.Value, dropdown.Caption.Text));
        Assert.Equal([2, 0], changes);
    }

    private IEnumerable<Toggle> Rows() => dropdown.List!.GetComponentsBelow<Toggle>();
}
