using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Platform;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Keys;
using Velmora.Engine.UI.TextFields;

namespace Velmora.Engine.Tests.UI;

public sealed class InputFieldTests : CanvasTest
{
    private readonly InputField field;
    private readonly List<string> changes = [];

    public InputFieldTests()
    {
        field = Place<InputField>("field", new Rect(100, 100, 300, 60));
        field.SceneObject.AddComponent<Graphic>();
        field.TextLabel = Place<Label>("text", new Rect(10, 5, 280, 50), field.SceneObject);
        field.Placeholder = Place<Label>("placeholder", new Rect(10, 5, 280, 50), field.SceneObject);
        field.Changed.Add(changes.Add);
        Step();
    }

    [Fact]
    public void Among_other_things_only_the_field_that_was_pressed_takes_what_is_typed()
    {
        Place<Button>("other", new Rect(100, 300, 100, 50)).SceneObject.AddComponent<Graphic>();
        Type("lost");
        Click(150, 130);
        Type("<b>Mi");
        Type("ra");
        Assert.False(field.Placeholder!.Enabled);
        Press(Key.Backspace);
        Click(700, 500);
        Type("lost");

        Assert.Equal("<b>Mir", field.Text);
        Assert.Equal("<b>Mir", field.TextLabel!.Letters.Text);
        Assert.Equal(["<b>Mi", "<b>Mira", "<b>Mir"], changes);
    }

    [Theory]
    [InlineData(" ", "")]
    [InlineData("1", "1")]
    public void What_is_typed_belongs_to_the_only_field_but_not_a_blank_that_may_lead_on(string typed, string text)
    {
        Type(typed);
        Assert.Equal(text, field.Text);
    }

    [Fact]
    public void Whoever_writes_on_beside_the_only_field_or_behind_a_dialog_loses_no_letter()
    {
        field.Text = "Mira";
        field.Ask();
        Click(500, 700);
        Type("Anna");
        Click(500, 700);
        Type(" M");

        Press(500, 700);
        SceneObject dialog = Place<Graphic>("dialog", new Rect(0, 0, 600, 800)).SceneObject;
        Release();
        Assert.Null(EventSystem.Focus);

        Type("lost");
        dialog.Destroy();
        Step();
        Press(Key.Backspace);
        Type("K.");
        Assert.Equal("Anna K.", field.Text);
    }

    [Fact]
    public void Code_that_sets_the_text_it_has_changes_nothing()
    {
        field.Text = "Mira";
        field.Text = "Mira";
        field.Text = "";

        Assert.Equal(["Mira", ""], changes);
        Assert.True(field.Placeholder!.Enabled);
    }

    [Fact]
    public void The_limit_gives_notice_each_time_the_player_runs_into_it()
    {
        int notices = 0;
        field.LimitReached.Add(() => notices++);
        field.CharacterLimit = 4;
        field.Text = "Orrin";
        Assert.Equal((0, "Orri"), (notices, field.Text));

        Click(150, 130);
        Type("n");
        Type("n");

        Assert.Equal((2, "Orri"), (notices, field.Text));
    }

    [Fact]
    public void What_is_selected_can_be_copied_and_replaced()
    {
        field.Text = "one two";
        EventSystem.Focus = field;
        Press(Key.A, Key.LeftControl);
        Press(Key.C, Key.LeftControl);
        Press(Key.End);
        Press(Key.V, Key.LeftControl);
        Assert.Equal("one twoone two", field.Text);

        Press(Key.Home);
        Press(Key.Right, Key.LeftControl, Key.LeftShift);
        Press(Key.X, Key.LeftControl);

        Assert.Equal("twoone two", field.Text);
        Assert.Equal("one ", Clipboard.Text);
    }

    [Fact]
    public void Dragging_selects_from_letter_to_letter()
    {
        field.Text = "WWWWWW";
        Press(110, 130);
        MoveTo(105 + (field.TextLabel!.PreferredWidth / 2) + 5, 130);
        Release();
        Type("-");

        Assert.Equal("-WWW", field.Text);
    }

    [Fact]
    public void A_long_text_scrolls_to_its_caret_and_back()
    {
        field.Text = new string('W', 40);
        EventSystem.Focus = field;
        Step();
        float right = LetterEdges().Max();
        Press(Key.Home);
        float left = LetterEdges().Min();

        Assert.InRange(right, 350, 390);
        Assert.InRange(left, 105, 115);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Letters_that_come_together_with_Enter_are_kept(bool hasWayOn)
    {
        string sent = "";
        Button wayOn = Place<Button>("on", new Rect(100, 300, 100, 50));
        wayOn.SceneObject.AddComponent<Graphic>();
        wayOn.Keys = hasWayOn ? ControlKeys.WayOn : ControlKeys.Never;
        wayOn.Click.Add(() => sent = field.Text);

        Click(150, 130);
        Type("Ad");
        Backend.Next.Text = "a";
        Backend.Next.Keys.Add(Key.Enter);
        Press(Key.Enter);
        Step();

        Assert.Equal(("Ada", hasWayOn ? "Ada" : ""), (field.Text, sent));
    }

    [Fact]
    public void What_is_pasted_together_with_Enter_is_kept()
    {
        Clipboard.Text = "Mira";
        Button wayOn = Place<Button>("on", new Rect(100, 300, 100, 50));
        wayOn.SceneObject.AddComponent<Graphic>();
        wayOn.Keys = ControlKeys.WayOn;

        Click(150, 130);
        Backend.Next.Typed.Add(Key.V);
        Press(Key.Enter, Key.LeftControl, Key.V, Key.Enter);

        Assert.Equal(("Mira", null), (field.Text, EventSystem.Focus));
    }

    [Fact]
    public void Keys_are_for_writing_only_while_a_field_can_be_written_in()
    {
        Assert.True(Input.IsWriting);

        SceneObject dialog = Place<Graphic>("dialog", new Rect(0, 0, 600, 800)).SceneObject;
        Step();
        Assert.False(Input.IsWriting);

        dialog.Destroy();
        Step();
        Assert.True(Input.IsWriting);
    }

    [Fact]
    public void A_field_that_is_switched_off_takes_nothing()
    {
        field.Interactable = false;
        Click(150, 130);
        Type("x");
        Assert.Equal("", field.Text);

        field.Interactable = true;
        Click(150, 130);
        field.SceneObject.IsActive = false;

        Assert.Null(EventSystem.Focus);
    }

    private void Type(string text)
    {
        Backend.Next.Text = text;
        Step();
    }

    private void Press(Key key, params Key[] held)
    {
        Backend.Next.Keys.UnionWith(held);
        Backend.Next.Typed.Add(key);
        Step();
        Backend.Next.Keys.Clear();
    }

    /// <summary>Where the letters that the last frame drew have their corners, across the view.</summary>
    private IEnumerable<float> LetterEdges()
    {
        DrawItem item = Backend.LastFrame!.Items.Single(item => item.Source == field.TextLabel);
        return item.Mesh.Vertices.Select(corner => System.Numerics.Vector3.Transform(corner.Position, item.Matrix).X);
    }
}
