using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Keys;
using Velmora.Engine.UI.TextFields;

namespace Velmora.Engine.Tests.UI;

public sealed class KeyTests : CanvasTest
{
    private static readonly Vector2[] Sides = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    private readonly List<string> clicks = [];

    public KeyTests()
    {
        AddButton("menu", 500, 700, ControlKeys.WayBack | ControlKeys.Aside);
        AddButton("first", 100, 500);
        AddButton("second", 100, 400);
        AddButton("aside", 300, 390);
        Step();
    }

    [Fact]
    public void The_first_arrow_shows_where_the_player_is_and_the_next_ones_lead_on()
    {
        Assert.Null(EventSystem.Chosen);
        Assert.Equal(["first", "second", "aside", "second", "first", "menu"], ChosenBy(Key.Down, Key.Down, Key.Right, Key.Left, Key.Up, Key.Up));

        Type(Key.Enter);
        Assert.Equal(["menu"], clicks);
    }

    [Fact]
    public void Who_turns_pages_with_the_space_bar_decides_nothing_by_it()
    {
        SceneObject story = Place<Graphic>("story", new Rect(0, 0, 600, 800)).SceneObject;
        Type(Key.Space);
        story.Destroy();
        for (int i = 0; i < 20; i++)
            Type(Key.Space);

        // A slow reader, too, has pressed before seeing that there is a choice.
        Steps(64);
        Assert.False(EventSystem.IsChoiceHeld);
        Type(Key.Space);
        Assert.Empty(clicks);

        Type(Key.Space);
        Assert.Equal(["first"], clicks);
    }

    [Theory]
    [InlineData(Key.Space, Key.Enter, 64, 1)]
    [InlineData(Key.Space, Key.Enter, 16, 0)]
    [InlineData(Key.Enter, Key.Enter, 64, 0)]
    public void Who_turns_pages_with_one_key_chooses_at_once_with_the_other(Key page, Key choice, int pause, int count)
    {
        SceneObject story = Place<Graphic>("story", new Rect(0, 0, 600, 800)).SceneObject;
        Type(page);
        Type(page);
        story.Destroy();
        Steps(pause);
        Type(choice);
        Assert.Equal(count, clicks.Count);
    }

    [Fact]
    public void Who_turns_pages_with_two_keys_in_turns_decides_nothing_by_it()
    {
        SceneObject story = Place<Graphic>("story", new Rect(0, 0, 600, 800)).SceneObject;
        for (int i = 0; i < 8; i++)
        {
            if (i == 3)
                story.Destroy();

            Type(i % 2 == 0 ? Key.Space : Key.Enter);
            Steps(16);
        }

        Assert.Empty(clicks);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Who_has_turned_pages_with_both_keys_decides_nothing_by_either_of_them(bool hasChosenBetween, bool hasMouse)
    {
        Turn(Key.Enter, Key.Enter);
        if (hasMouse)
        {
            Tap(new(150, 525));
        }
        else if (hasChosenBetween)
        {
            Type(Key.Down);
            Type(Key.Enter);
        }

        Assert.Equal(hasChosenBetween ? ["first"] : [], clicks);
        clicks.Clear();
        Turn(Key.Space, Key.Space);
        Steps(64);
        Type(Key.Enter);
        Assert.Empty(clicks);

        Type(Key.Enter);
        Assert.Equal(["first"], clicks);

        void Turn(params Key[] keys)
        {
            SceneObject story = Place<Graphic>("story", new Rect(0, 0, 600, 800)).SceneObject;
            foreach (Key key in keys)
                Type(key);

            story.Destroy();
        }
    }

    [Theory]
    [InlineData(16)]
    [InlineData(64)]
    public void A_key_that_is_held_on_from_the_last_page_decides_nothing(int delay)
    {
        SceneObject story = Place<Graphic>("story", new Rect(0, 0, 600, 800)).SceneObject;
        Type(Key.Space);
        Backend.Next.Keys.Add(Key.Enter);
        Step();
        story.Destroy();
        Steps(delay);
        for (int i = 0; i < 200; i++)
        {
            Backend.Next.Typed.Add(Key.Enter);
            Steps(2);
        }

        Backend.Next.Keys.Clear();
        Step();
        Assert.Empty(clicks);
    }

    /// <summary>The key is up and down again before the next frame looks.</summary>
    [Fact]
    public void Each_press_of_a_key_counts_where_frames_are_slow()
    {
        SceneObject story = Place<Graphic>("story", new Rect(0, 0, 600, 800)).SceneObject;
        for (int i = 0; i < 4; i++)
        {
            Backend.Next.Keys.Add(Key.Enter);
            Backend.Next.Typed.Add(Key.Enter);
            Backend.Next.GoOnPresses = 1;
            Step(1);
            story.Destroy();
        }

        Backend.Next.Keys.Clear();
        Step();
        Assert.Single(clicks);
    }

    [Fact]
    public void A_way_on_is_pressed_at_once_until_something_else_is_chosen()
    {
        AddButton("on", 100, 100, ControlKeys.WayOn);
        Type(Key.Space);
        Type(Key.Up);
        Type(Key.Enter);
        Type(Key.Escape);
        Type(Key.Digit1);
        Assert.Equal(["on", "second", "menu", "first"], clicks);
    }

    [Fact]
    public void A_digit_leads_away_from_what_stands_aside()
    {
        AddButton("on", 100, 100, ControlKeys.WayOn);
        Type(Key.Down);
        Assert.Equal(["second", "first", "menu", "on"], ChosenBy(Key.Up, Key.Up, Key.Up, Key.Digit1));
        Assert.Equal(["first"], clicks);
    }

    [Fact]
    public void A_key_that_is_held_presses_once()
    {
        AddButton("on", 100, 100, ControlKeys.WayOn);
        Backend.Next.Keys.Add(Key.Enter);
        for (int i = 0; i < 10; i++)
        {
            Backend.Next.Typed.Add(Key.Enter);
            Step();
        }

        Backend.Next.Keys.Clear();
        Step();
        Assert.Equal(["on"], clicks);
    }

    [Fact]
    public void What_lies_under_something_else_cannot_be_chosen()
    {
        Type(Key.Down);
        SceneObject cover = Place<Graphic>("cover", new Rect(0, 0, 600, 800)).SceneObject;
        Step();
        Assert.Null(EventSystem.Chosen);

        AddButton("answer", 300, 300, parent: cover);
        Step();
        Assert.Equal("answer", EventSystem.Chosen?.Name);
    }

    [Theory]
    [InlineData(0, null)]
    [InlineData(2, null)]
    [InlineData(40, "table")]
    public void Something_can_be_chosen_as_long_as_a_part_of_it_can_be_pressed(float gap, string? chosen)
    {
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
        Place<Button>("table", new Rect(100, 300, 300, 200), page).SceneObject.AddComponent<Graphic>();
        Place<Graphic>("cloth", new Rect(0, 200, 200, 400), page);
        Place<Graphic>("curtain", new Rect(200 + gap, 200, 400, 400), page);
        Step();
        Type(Key.Tab);
        Assert.Equal(chosen, EventSystem.Chosen?.Name);
    }

    [Fact]
    public void Arrows_lead_from_what_lies_in_the_middle_of_something_to_that_and_back()
    {
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
        AddButton("lamp", 200, 600, parent: page);
        Place<Button>("table", new Rect(100, 300, 300, 150), page).SceneObject.AddComponent<Graphic>();
        AddButton("cup", 200, 350, parent: page);
        AddButton("cat", 200, 200, parent: page);
        Step();
        Type(Key.Up);
        Assert.Equal(["cup", "table", "cup", "cat", "cup", "lamp"], ChosenBy(Key.Down, Key.Left, Key.Right, Key.Down, Key.Up, Key.Up));
    }

    [Fact]
    public void Something_covered_lies_where_most_of_it_is_free()
    {
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
        Place<Button>("table", new Rect(100, 300, 300, 200), page).SceneObject.AddComponent<Graphic>();
        AddButton("cup", 198, 375, parent: page);
        AddButton("cat", 320, 375, parent: page);
        Step();
        Type(Key.Tab);
        Assert.Equal(["cup", "cat", "cup", "table"], ChosenBy(Key.Right, Key.Right, Key.Left, Key.Left));
    }

    [Fact]
    public void Behind_a_dialog_that_has_gone_the_player_is_where_he_was()
    {
        Type(Key.Down);
        Type(Key.Down);
        SceneObject cover = Place<Graphic>("cover", new Rect(0, 0, 600, 800)).SceneObject;
        AddButton("answer", 300, 300, parent: cover);
        Steps(2);
        Assert.Equal("answer", EventSystem.Chosen?.Name);

        cover.Destroy();
        Steps(2);
        Assert.Equal("second", EventSystem.Chosen?.Name);
    }

    [Fact]
    public void The_mouse_takes_the_choice_back()
    {
        Type(Key.Down);
        MoveTo(20, 20);
        Assert.Null(EventSystem.Chosen);
    }

    [Fact]
    public void Whoever_takes_the_mouse_turns_no_pages_any_more()
    {
        SceneObject story = Place<Graphic>("story", new Rect(0, 0, 600, 800)).SceneObject;
        Type(Key.Enter);
        MoveTo(20, 20);
        story.Destroy();
        Type(Key.Enter);
        Assert.True(EventSystem.IsChoiceHeld);

        Steps(64);
        Type(Key.Enter);
        Assert.Equal(["first"], clicks);
    }

    [Fact]
    public void Arrows_move_a_slider_and_leave_it_across()
    {
        Slider slider = Place<Slider>("slider", new Rect(100, 300, 200, 40));
        slider.SceneObject.AddComponent<Graphic>();
        slider.Value = 0.5f;
        Type(Key.Down);
        Type(Key.Down);
        Type(Key.Down);
        Type(Key.Right);
        Type(Key.Right);
        Type(Key.Left);
        Assert.Equal(0.6f, slider.Value, 3);

        Type(Key.Up);
        Assert.Equal("second", EventSystem.Chosen?.Name);
    }

    [Fact]
    public void A_digit_leads_to_what_is_set_and_changes_nothing_there()
    {
        Slider slider = Place<Slider>("slider", new Rect(100, 300, 200, 40));
        slider.SceneObject.AddComponent<Graphic>();
        slider.Handle = (LayoutTransform)Place<Graphic>("handle", new Rect(0, 0, 20, 40), slider.SceneObject).Transform;
        slider.Value = 0.2f;
        Step();
        Type(Key.Digit4);
        Assert.Equal((slider, 0.2f), (EventSystem.Chosen, slider.Value));
    }

    [Fact]
    public void Enter_leads_on_from_a_text_and_space_belongs_to_it()
    {
        InputField field = Place<InputField>("field", new Rect(100, 200, 200, 50));
        field.SceneObject.AddComponent<Graphic>();
        AddButton("on", 100, 100, ControlKeys.WayOn);
        EventSystem.Focus = field;

        Backend.Next.Text = " ";
        Type(Key.Space);
        Assert.Empty(clicks);
        Assert.Equal(" ", field.Text);

        Type(Key.Enter);
        Assert.Equal(["on"], clicks);
    }

    [Fact]
    public void A_text_without_a_way_on_stays_open_after_Enter_and_takes_what_is_typed_while_it_has_the_ring()
    {
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
        InputField field = Place<InputField>("field", new Rect(100, 200, 200, 50), page);
        field.SceneObject.AddComponent<Graphic>();
        AddButton("other", 100, 100, parent: page);
        EventSystem.Focus = field;
        Type(Key.Enter);
        Backend.Next.Text = "A";
        Step();

        // A dialog had the keys meanwhile.
        EventSystem.Focus = null;
        Steps(2);
        Assert.Equal(field, EventSystem.Chosen);
        Backend.Next.Text = "da";
        Step();
        Assert.Equal("Ada", field.Text);
    }

    [Fact]
    public void Whoever_writes_is_no_longer_at_the_menu()
    {
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
        AddButton("menu", 100, 700, ControlKeys.Aside, page);
        InputField field = Place<InputField>("field", new Rect(100, 200, 200, 50), page);
        field.SceneObject.AddComponent<Graphic>();
        AddButton("on", 100, 100, ControlKeys.WayOn, page);
        Step();
        Assert.Equal(["on", "field", "menu"], ChosenBy(Key.Up, Key.Up, Key.Up));

        Backend.Next.Text = "Zoe";
        Step();
        Assert.Equal(("Zoe", "on"), (field.Text, EventSystem.Chosen?.Name));
    }

    [Fact]
    public void Arrows_stay_in_a_row_below_something_wide()
    {
        Place<Button>("wide", new Rect(100, 200, 400, 100)).SceneObject.AddComponent<Graphic>();
        AddButton("left", 150, 100);
        AddButton("right", 350, 100);
        Type(Key.Tab);
        while (EventSystem.Chosen!.Name != "wide")
            Type(Key.Tab);

        Assert.Equal(["left", "right", "right", "left", "left", "wide"], ChosenBy(Key.Down, Key.Right, Key.Right, Key.Left, Key.Left, Key.Up));
    }

    [Fact]
    public void To_what_lies_on_something_else_one_comes_from_there()
    {
        AddButton("lock", 390, 325);
        Place<Button>("wide", new Rect(100, 200, 400, 100)).SceneObject.AddComponent<Graphic>();
        AddButton("its lock", 410, 225);
        Type(Key.Tab);
        while (EventSystem.Chosen!.Name != "lock")
            Type(Key.Tab);

        Assert.Equal(["wide", "its lock", "wide", "lock"], ChosenBy(Key.Down, Key.Right, Key.Left, Key.Up));
    }

    [Fact]
    public void What_takes_Up_and_Down_for_itself_is_left_at_the_end_of_its_row()
    {
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
        AddButton("above", 100, 600, parent: page);
        for (int i = 0; i < 2; i++)
        {
            Slider dial = Place<Slider>("dial" + i, new Rect(100 + (i * 100), 300, 50, 200), page);
            dial.Origin = Side.Bottom;
            dial.SceneObject.AddComponent<Graphic>();
        }

        AddButton("below", 100, 100, parent: page);
        Type(Key.Tab);
        Assert.Equal(["dial0", "dial0", "dial1", "below", "dial0", "above"], ChosenBy(Key.Down, Key.Down, Key.Right, Key.Right, Key.Up, Key.Left));
    }

    [Fact]
    public void Arrows_lead_on_from_something_aside_though_the_middle_of_the_view_has_a_use_for_them()
    {
        AddButton("back", 100, 700, ControlKeys.Aside);
        Place<Graphic>("figures", new Rect(250, 350, 100, 100)).SceneObject.AddComponent<Figures>();
        Type(Key.Down);
        Assert.Equal(["first", "back", "menu", "back"], ChosenBy(Key.Left, Key.Up, Key.Right, Key.Left));
    }

    [Theory]
    [InlineData(Key.Down)]
    [InlineData(Key.Tab)]
    public void Where_everything_costs_something_the_first_key_leads_there_and_not_to_the_menu(Key key)
    {
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
        AddButton("options", 500, 700, ControlKeys.WayBack | ControlKeys.Aside, page);
        AddButton("again", 100, 300, ControlKeys.Aside, page);
        AddButton("ahead", 100, 200, ControlKeys.Aside, page);
        Step();
        Type(Key.Enter);
        Assert.Equal(["again", "ahead"], ChosenBy(key, Key.Down));
        Assert.Empty(clicks);
    }

    [Theory]
    [InlineData(Key.Down)]
    [InlineData(Key.Tab)]
    public void Where_there_is_only_the_way_back_and_the_menu_the_first_key_leads_back(Key key)
    {
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
        AddButton("back", 100, 700, ControlKeys.WayBack | ControlKeys.Aside, page);
        AddButton("menu", 500, 700, ControlKeys.Aside, page);
        Step();
        Assert.Equal(["back"], ChosenBy(key));
    }

    [Fact]
    public void From_what_stands_aside_of_the_story_an_arrow_leads_back_to_it()
    {
        Place<Story>("story", new Rect(0, 0, 600, 800)).SceneObject.AddComponent<Graphic>();
        AddButton("play", 300, 700, ControlKeys.Aside);
        AddButton("bag", 500, 700, ControlKeys.Aside);
        Type(Key.Tab);
        Assert.Equal(["bag", null], ChosenBy(Key.Right, Key.Down));

        Type(Key.Enter);
        Assert.Empty(clicks);
    }

    [Fact]
    public void Below_a_list_of_answers_Down_leads_to_what_takes_them()
    {
        AddButton("answer", 200, 200);
        AddButton("cancel", 100, 100, ControlKeys.WayBack);
        AddButton("ok", 300, 100, ControlKeys.WayOn);
        Type(Key.Up);
        Assert.Equal(["answer", "ok"], ChosenBy(Key.Up, Key.Down));
    }

    [Fact]
    public void Enter_leads_on_from_what_is_set_once_the_player_has_paused()
    {
        SceneObject cover = Place<Graphic>("cover", new Rect(0, 0, 600, 800)).SceneObject;
        Type(Key.Enter);
        for (int i = 0; i < 3; i++)
            Place<Slider>("dial" + i, new Rect(100, 400 - (i * 100), 200, 40), cover).SceneObject.AddComponent<Graphic>();

        AddButton("try", 100, 100, parent: cover);
        for (int i = 0; i < 10; i++)
            Type(Key.Enter);
        Assert.Equal("dial0", EventSystem.Chosen?.Name);

        Steps(64);
        Assert.Equal(["dial1", "dial2", "try"], ChosenBy(Key.Enter, Key.Enter, Key.Enter));

        // Whoever has set nothing may still be turning pages.
        Type(Key.Enter);
        Type(Key.Enter);
        Assert.Empty(clicks);

        Assert.Equal(["dial2", "dial2", "try"], ChosenBy(Key.Up, Key.Right, Key.Enter));
        Type(Key.Enter);
        Assert.Equal(["try"], clicks);
    }

    [Fact]
    public void A_list_scrolls_to_what_is_chosen()
    {
        ScrollView list = Place<ScrollView>("list", new Rect(100, 100, 300, 200));
        list.SceneObject.AddComponent<Graphic>();
        SceneObject window = Place<RectClip>("window", new Rect(0, 0, 300, 200), list.SceneObject).SceneObject;
        list.Content = (LayoutTransform)Place<Graphic>("content", new Rect(0, -400, 300, 600), window).Transform;
        for (int i = 0; i < 6; i++)
            AddButton("row" + i, 0, 500 - (i * 100), parent: list.Content.SceneObject);

        Step();
        for (int i = 0; i < 7; i++)
            Type(Key.Down);

        Steps(60);
        Assert.Equal("row4", EventSystem.Chosen?.Name);
        Assert.InRange(list.Viewport!.ScreenToLocal(EventSystem.Chosen!.Layout.ScreenRect.Center)!.Value.Y, 0, 200);

        // What a digit presses has to be seen, too.
        Type(Key.Digit4);
        Steps(60);
        Assert.Equal(["row0"], clicks);
        Assert.Equal("row0", EventSystem.Chosen?.Name);
        Assert.InRange(list.Position.Y, 0.9f, 1);
    }

    [Fact]
    public void Arrows_and_Tab_lead_through_a_list_and_out_of_it_however_large_it_is_drawn()
    {
        SceneObject cover = Place<Graphic>("cover", new Rect(0, 0, 600, 800)).SceneObject;
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800), cover).SceneObject;
        AddButton("above", 100, 500, parent: page);
        ScrollView list = Place<ScrollView>("list", new Rect(100, 200, 300, 250), page);
        list.SceneObject.AddComponent<Graphic>();
        SceneObject window = Place<RectClip>("window", new Rect(0, 0, 300, 250), list.SceneObject).SceneObject;
        list.Content = (LayoutTransform)Place<Graphic>("content", new Rect(0, -350, 300, 600), window).Transform;
        for (int i = 0; i < 6; i++)
        {
            AddButton("row" + i, 0, 550 - (i * 110), parent: list.Content.SceneObject);

            // Its mark is nothing that a finger could press.
            Place<Toggle>("mark", new Rect(80, 10, 20, 20), list.Content.SceneObject.Children[^1]).SceneObject.AddComponent<Graphic>().TakesHits = false;
        }

        AddButton("below", 100, 100, parent: page);
        string[] all = ["above", "row0", "row1", "row2", "row3", "row4", "row5", "below"];
        Type(Key.Tab);
        for (float scale = 0.5f; scale < 1; scale += 0.03f)
        {
            page.Transform.LocalScale = new(scale, scale, 1);
            Step();
            Assert.Equal(all[1..], Walk(Key.Down));
            Assert.Equal(all[..^1].Reverse(), Walk(Key.Up));
            Assert.Equal(all[1..], Walk(Key.Tab));
            Assert.Equal(all[..^1].Reverse(), Walk(Key.Tab, Key.LeftShift));
        }

        IEnumerable<string?> Walk(Key key, params Key[] held) => all[1..].Select(_ =>
        {
            Backend.Next.Keys.UnionWith(held);
            Type(key);
            Steps(40);
            return EventSystem.Chosen?.Name;
        });
    }

    [Fact]
    public void A_text_between_two_things_of_a_list_or_behind_the_last_one_is_read_before_the_next_is_chosen()
    {
        SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
        ScrollView list = Place<ScrollView>("list", new Rect(100, 200, 300, 400), page);
        list.SceneObject.AddComponent<Graphic>();
        SceneObject window = Place<RectClip>("window", new Rect(0, 0, 300, 400), list.SceneObject).SceneObject;
        list.Content = (LayoutTransform)Place<Graphic>("content", new Rect(0, -1600, 300, 2000), window).Transform;
        AddButton("first work", 0, 1950, parent: list.Content.SceneObject);
        AddButton("second work", 0, 1000, parent: list.Content.SceneObject);
        AddButton("close", 200, 100, ControlKeys.WayBack, page);
        Steps(2);

        Assert.Equal(["first work", "second work", "close"], Read(Key.Down));
        Assert.Equal(0, list.Position.Y, 2);

        Type(Key.PageUp);
        Steps(60);
        Assert.InRange(list.Position.Y, 0.2, 0.4);
        Assert.Equal(["second work", "first work"], Read(Key.Up));

        // Each is chosen once it is in sight, and no press is in vain.
        string[] Read(Key key)
        {
            List<string> read = [];
            for (int i = 0; i < 30; i++)
            {
                (string? before, float place) = (EventSystem.Chosen?.Name, list.Position.Y);
                Type(key);
                Steps(60);
                if (EventSystem.Chosen!.Name != before || read.Count == 0)
                    read.Add(EventSystem.Chosen.Name);
                else if (place == list.Position.Y)
                    break;
            }

            return [.. read];
        }
    }

    [Fact]
    public void Arrows_leave_nothing_out_however_things_lie()
    {
        for (int seed = 0; seed < 300; seed++)
        {
            var random = new Random(seed);
            SceneObject page = Place<Graphic>("page", new Rect(0, 0, 600, 800)).SceneObject;
            for (int i = 0; i < 8; i++)
                Place<Button>($"thing{i}", new Rect(random.Next(500), random.Next(700), random.Next(20, 300), random.Next(20, 300)), page).SceneObject.AddComponent<Graphic>();

            Step();
            Control[] all = [.. KeyReach.All];
            Dictionary<Control, Control[]> ways = all.ToDictionary(from => from, from => Sides.Select(side => KeyArrows.FindBeside(from, side)).OfType<Control>().ToArray());
            foreach (Control start in all)
            {
                List<Control> found = [start];
                for (int i = 0; i < found.Count; i++)
                    found.AddRange([.. ways[found[i]].Except(found)]);

                Assert.True(found.Count == all.Length, $"With seed {seed} no arrows lead from {start.Name} to {string.Join(", ", all.Except(found).Select(control => control.Name))}");
            }

            page.Destroy();
        }
    }

    private IEnumerable<string?> ChosenBy(params Key[] keys) => keys.Select(key =>
    {
        Type(key);
        return EventSystem.Chosen?.Name;
    });

    private void AddButton(string name, float x, float y, ControlKeys keys = default, SceneObject? parent = null)
    {
        Button button = Place<Button>(name, new Rect(x, y, 100, 50), parent);
        button.SceneObject.AddComponent<Graphic>();
        button.Keys = keys;
        button.Click.Add(() => clicks.Add(name));
    }

    /// <summary>The ground that everything lies on. Its lines are turned by the arrow keys.</summary>
    private sealed class Story : Button, IKeyHandler
    {
        public bool OnKey(Key key) => key is Key.Up or Key.Down;
    }

    /// <summary>Turned by the arrow keys.</summary>
    private sealed class Figures : Component, IKeyHandler
    {
        public bool OnKey(Key key) => key is Key.Left or Key.Right;
    }
}
