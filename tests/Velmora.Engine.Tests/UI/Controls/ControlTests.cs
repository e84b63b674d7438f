/*
 * Checks toggles, toggle groups, sliders and buttons through both code and pointer. Listeners
 * write each change they hear into the changes list, so a test compares the whole sequence and
 * would notice a change told twice or in the wrong order. PlaceToggle sets up toggles that log
 * under their own name.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;

namespace Velmora.Engine.Tests.UI.Controls;

public sealed class ControlTests : CanvasTest
{
    private readonly List<string> changes = [];

    [Fact]
    public void A_toggle_tells_real_changes_only()
    {
        Toggle toggle = PlaceToggle("toggle");
        // It is off already, so this tells nothing, and neither does the second true below. The
        // click then switches it off.
        toggle.IsChecked = false;
        toggle.IsChecked = true;
        toggle.IsChecked = true;
        Click(5, 5);

        Assert.Equal(["toggle True", "toggle False"], changes);
    }

    [Fact]
    public void Of_a_group_one_toggle_stays_on()
    {
        ToggleGroup group = Root.AddComponent<ToggleGroup>();
        Toggle first = PlaceToggle("first", group);
        Toggle second = PlaceToggle("second", group);
        // The group needs a frame to switch on its first member when none is on.
        Step();
        Assert.True(first.IsChecked);

        second.IsChecked = true;
        // The group refuses this, as it would leave no toggle on; no "second False" is logged. The
        // line before switched the first one off, and that was told ahead of "second True".
        second.IsChecked = false;
        Assert.Equal(["first True", "first False", "second True"], changes);
        Assert.Equal([first, second], group.Members);

        group.AllowsNone = true;
        second.IsChecked = false;
        Assert.DoesNotContain(group.Members, toggle => toggle.IsChecked);
    }

    [Fact]
    public void A_slider_follows_the_pointer_and_keeps_to_its_range()
    {
        Slider slider = Place<Slider>("slider", new Rect(100, 100, 200, 20));
        slider.SceneObject.AddComponent<Graphic>();
        slider.Handle = Place<Graphic>("handle", new Rect(0, 0, 20, 20), slider.SceneObject).Layout;
        slider.Changed.Add(value => changes.Add($"{value}"));
        // The range ends at 1 here, so 50 is told as 1. Once Max is 10, the value told is 10.
        slider.Value = 50;
        slider.Max = 10;

        // The value comes from the place along the full width of 200: (150 - 100) / 200 × 10 =
        // 2.5. At 500 the pointer is far outside, and the value stops at 10. After the release,
        // moving changes nothing.
        Press(150, 110);
        MoveTo(200, 110);
        MoveTo(500, 110);
        Release();
        MoveTo(150, 110);

        Assert.Equal(["1", "10", "2.5", "5", "10"], changes);
    }

    [Fact]
    public void A_press_shows_by_colour_and_sinks_without_moving_the_control()
    {
        Button button = Place<Button>("button", new Rect(100, 100, 100, 50));
        button.SceneObject.AddComponent<Graphic>();
        button.PressedColor = new Color(0.5f, 0.5f, 0.5f);
        button.PressedScale = 0.5f;

        Press(101, 101);
        // The button stays pressed for these frames, long enough for colour and scale to arrive at
        // their final values.
        Steps(20);

        DrawItem item = Assert.Single(Backend.LastFrame!.Items);
        Assert.Equal(button.PressedColor, item.Color);
        // The picture shrinks about the centre (150, 125): its corner moves from 100 to 150 - 25 =
        // 125 and from 100 to 125 - 12.5 = 112.5. The layout keeps its full size, so the press at
        // (101, 101) still lies on the button.
        Assert.Equal(new Vector2(125, 112.5f), Vector2.Transform(Vector2.Zero, item.Matrix));
        Assert.Equal(new Rect(100, 100, 100, 50), button.Layout.ScreenRect);
    }

    private Toggle PlaceToggle(string name, ToggleGroup? group = null)
    {
        Toggle toggle = Place<Toggle>(name, new Rect(0, 0, 10, 10));
        toggle.SceneObject.AddComponent<Graphic>();
        toggle.Group = group;
        // The listener is added last, so that nothing from setting up the toggle is logged.
        toggle.Changed.Add(value => changes.Add($"{name} {value}"));
        return toggle;
    }
}
