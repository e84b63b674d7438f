/*
 * Checks how pointer input becomes clicks, drags and hovering, and when something new on the
 * screen may be pressed. Buttons from PlaceButton write their name into the heard list when
 * clicked, while Listener and Hover log drags, entering and leaving. Most tests on new buttons tap
 * at (150, 120) and count frames with Steps, because the time that a button has been there decides
 * whether it takes the press.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.Tests.UI.Events;

public sealed class PointerTests : CanvasTest
{
    private readonly List<string> heard = [];

    [Fact]
    public void A_click_is_press_and_release_on_the_same_button()
    {
        Button button = PlaceButton("button", new Rect(100, 100, 100, 50));
        Place<Graphic>("label", new Rect(10, 10, 20, 20), button.SceneObject);
        PlaceButton("other", new Rect(300, 100, 100, 50));

        // The point lies on the label, which does not handle clicks itself, so the click goes up
        // to the button around it.
        Click(115, 115);
        Assert.Equal(["button"], heard);

        Press(115, 115);
        // The press began on one button and ends on another, so neither is clicked. Coming back
        // before the release, as below, makes it a click again.
        MoveTo(350, 120);
        Release();
        Assert.Equal(["button"], heard);

        Press(115, 115);
        MoveTo(350, 120);
        MoveTo(190, 140);
        Release();
        Assert.Equal(["button", "button"], heard);
    }

    [Fact]
    public void A_button_switched_off_swallows_clicks_but_its_listeners_can_be_run()
    {
        PlaceButton("behind", new Rect(100, 100, 100, 50));
        Button button = PlaceButton("button", new Rect(100, 100, 100, 50));
        button.SceneObject.AddComponent<CanvasGroup>().Interactable = false;

        Click(150, 120);
        // Sending the click directly passes by the search under the pointer, so this shows that
        // the button itself refuses it too.
        EventSystem.Send<IPointerClick>(button.SceneObject, new PointerEvent(default));
        Assert.Empty(heard);

        button.Click.Raise();
        Assert.Equal(["button"], heard);
    }

    [Fact]
    public void A_button_may_destroy_itself_in_its_click()
    {
        Button button = PlaceButton("button", new Rect(100, 100, 100, 50));
        button.Click.Add(() => button.SceneObject.Destroy());

        Click(150, 120);
        // Nothing is left to press, and the second click must do no harm.
        Click(150, 120);
        Assert.Equal(["button"], heard);
    }

    [Fact]
    public void What_comes_up_under_a_tapping_finger_takes_no_press_before_it_has_rested()
    {
        Button first = PlaceButton("first", new Rect(100, 100, 100, 50));
        first.Click.Add(() =>
        {
            first.SceneObject.Destroy();
            PlaceButton("next", new Rect(100, 100, 100, 50));
            PlaceButton("beside", new Rect(300, 100, 100, 50));
        });

        // The first tap replaces the button. The other 19 come too quickly one after another for
        // the new one to take any of them.
        TapOn(times: 20);
        Assert.Equal(["first"], heard);

        // This place was not being tapped, so its button takes a press at once. After this press
        // elsewhere, the button at the first place takes its taps as well.
        Click(350, 120);
        Assert.Equal(["first", "beside"], heard);

        Click(150, 120);
        Click(150, 120);
        Assert.Equal(["first", "beside", "next", "next"], heard);
    }

    [Fact]
    public void A_finger_that_taps_something_away_does_not_press_what_was_behind_it()
    {
        PlaceButton("behind", new Rect(100, 100, 100, 50));
        Button front = PlaceButton("front", new Rect(100, 100, 100, 50));
        front.Click.Add(() => front.SceneObject.Destroy());

        TapOn(times: 5);
        Assert.Equal(["front"], heard);

        // A pause without taps lets the button behind count as seen; from then on it takes quick
        // taps too.
        Steps(64);
        TapOn(times: 5);
        Assert.Equal(["front", .. Enumerable.Repeat("behind", 5)], heard);
    }

    [Theory]
    [InlineData(11)]
    [InlineData(40)]
    public void What_lay_under_a_sign_that_goes_takes_no_press_before_it_has_been_seen(int pause)
    {
        PlaceButton("behind", new Rect(100, 100, 100, 50));
        // The sign covers the whole canvas and has no click of its own, so it keeps the first tap
        // from the button.
        Graphic sign = Place<Graphic>("sign", new Rect(0, 0, 600, 800));
        Click(150, 120);
        Steps(pause);
        sign.SceneObject.Destroy();
        Steps(5);
        Click(150, 120);
        Assert.Empty(heard);

        Steps(40);
        Click(150, 120);
        Assert.Equal(["behind"], heard);
    }

    [Fact]
    public void What_moves_in_under_a_tapping_finger_takes_no_press_either()
    {
        Button late = PlaceButton("late", new Rect(300, 100, 100, 50));
        Steps(5);
        Click(150, 120);
        // The button is not new, but it comes from 300 to 100 and so slides under the finger. That
        // counts like coming up there.
        late.Layout.AnchoredPosition -= new Vector2(200, 0);
        TapOn(times: 5);
        Assert.Empty(heard);

        Steps(40);
        Click(150, 120);
        Assert.Equal(["late"], heard);
    }

    [Fact]
    public void What_comes_up_between_two_slow_taps_has_to_be_there_to_be_read()
    {
        PlaceButton("first", new Rect(100, 100, 100, 50));
        Click(150, 120);
        Steps(40);
        PlaceButton("late", new Rect(100, 100, 100, 50));
        Steps(5);
        // The late button has been there for only 5 frames. It does not take the tap, nor does it
        // let it through to the first one below.
        Click(150, 120);
        Assert.Equal(["first"], heard);

        Steps(40);
        Click(150, 120);
        Assert.Equal(["first", "late"], heard);
    }

    [Fact]
    public void A_drag_that_begins_on_a_button_goes_to_what_can_be_dragged()
    {
        Listener view = Place<Listener>("view", new Rect(0, 0, 400, 400));
        view.Heard = heard;
        PlaceButton("button", new Rect(100, 100, 100, 50), view.SceneObject);

        Press(150, 120);
        // One pixel is too little to begin a drag, so a finger that trembles can still click.
        MoveTo(150, 121);
        Assert.Empty(heard);

        MoveTo(150, 160);
        MoveTo(150, 130);
        Release();
        // The button has no use for drags, so they go to the view around it. The first delta is
        // counted from the last place, 160 - 121 = 39. The release at 130 lies on the button but
        // is no click any more.
        Assert.Equal(["begin 150 160", "drag 0 39", "drag 0 -30", "end"], heard);
    }

    [Fact]
    public void Entering_a_part_keeps_the_whole_hovered()
    {
        Hover outer = Place<Hover>("outer", new Rect(0, 0, 400, 400));
        outer.SceneObject.AddComponent<Graphic>();
        Hover inner = Place<Hover>("inner", new Rect(100, 100, 50, 50), outer.SceneObject);
        inner.SceneObject.AddComponent<Graphic>();
        outer.Heard = inner.Heard = heard;

        MoveTo(10, 10);
        // The inner object is a child of the outer one, so the pointer is still within the whole
        // and no "outer out" may appear.
        MoveTo(120, 120);
        MoveTo(10, 10);
        MoveTo(500, 500);
        Assert.Equal(["outer in", "inner in", "inner out", "outer out"], heard);
    }

    /// <summary>Taps one place five times a second.</summary>
    private void TapOn(int times)
    {
        for (int i = 0; i < times; i++)
        {
            Click(150, 120);
            // With the frames of the click itself, this pause is short enough for the taps to
            // count as one quick series.
            Steps(11);
        }
    }

    private Button PlaceButton(string name, Rect area, SceneObject? parent = null)
    {
        // The listener logs under the given name, so the order of the log tells which button was
        // clicked when.
        Button button = Place<Button>(name, area, parent);
        button.SceneObject.AddComponent<Graphic>();
        button.Click.Add(() => heard.Add(name));
        return button;
    }

    private sealed class Listener : Component, IDragBegin, IDrag, IDragEnd
    {
        public List<string> Heard { get; set; } = [];

        public void OnDragBegin(PointerEvent pointer) => Heard.Add($"begin {pointer.Position.X} {pointer.Position.Y}");

        public void OnDrag(PointerEvent pointer) => Heard.Add($"drag {pointer.Delta.X} {pointer.Delta.Y}");

        public void OnDragEnd(PointerEvent pointer) => Heard.Add("end");
    }

    private sealed class Hover : Component, IPointerEnter, IPointerLeave
    {
        public List<string> Heard { get; set; } = [];

        public void OnPointerEnter(PointerEvent pointer) => Heard.Add($"{Name} in");

        public void OnPointerLeave(PointerEvent pointer) => Heard.Add($"{Name} out");
    }
}
