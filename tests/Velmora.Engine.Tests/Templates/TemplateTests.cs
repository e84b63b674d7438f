/*
 * Checks how XML files become objects: values, references by name, placement, nested templates and
 * styles, event bindings, scenes, and the messages for mistakes. A test writes the files it needs
 * to content first, then calls Instantiate, which saves the markup as Prefabs/Screen.xml, loads it
 * and makes a copy. The checks read the finished components or the exception.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Templates;

namespace Velmora.Engine.Tests.Templates;

public sealed class TemplateTests : EngineTest
{
    private readonly ContentFolder content;

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so each starts with its own
    /// ContentFolder.
    /// </summary>
    public TemplateTests() => content = new ContentFolder();

    [Fact]
    public void A_copy_is_whole_before_any_of_it_wakes()
    {
        content.Write("Prefabs/Line.xml", """<TemplatePart name="Line" text="from a file" />""");
        // In this raw string \n is a backslash and an n; the template turns the two into a line
        // break.
        SceneObject copy = Instantiate("""
            <TemplatePart text="two\nlines" count="3" tint="#FF000080" kind="second" offset="1 2" m_hidden="0.5"
                          friend="Inner part" box="Inner part" friends="Inner part, ." line="/Prefabs/Line">
              <entries>
                <item label="a" part="Inner part" />
                <item label="b" />
              </entries>
              <Object name="Holder" active="false">
                <TemplatePart name="Inner part" text="inner" />
              </Object>
            </TemplatePart>
            """);

        TemplatePart part = copy.GetComponent<TemplatePart>()!;
        TemplatePart inner = copy.FindPath("Holder/Inner part")!.GetComponent<TemplatePart>()!;
        // The markup gives its root no name, so the copy is named after the file.
        Assert.Equal("Screen", copy.Name);
        // The text of the friend is already there, though the friend comes later in the markup:
        // values and references are all set before the first OnWake.
        Assert.Equal("two\nlines 3 inner", part.SeenWhileWaking);
        Assert.Null(inner.SeenWhileWaking);
        // The last two digits of #FF000080 are the alpha, 0x80 = 128 of 255.
        Assert.Equal(new Color(1, 0, 0, 128 / 255f), part.Tint);
        Assert.Equal(PartKind.Second, part.Kind);
        Assert.Equal(new Vector2(1, 2), part.Offset);
        Assert.Equal(0.5f, part.Hidden);
        Assert.Same(inner.Transform, part.Box);
        // The dot in "Inner part, ." stands for the object that has the attribute.
        Assert.Equal([inner, part], part.Friends);
        Assert.Equal([("a", inner), ("b", null)], part.Entries.Select(entry => (entry.Label, entry.Part)));
        Assert.Equal("Line", part.Line!.Name);
        // A path leads to the part in the template itself, which is not woken.
        Assert.Null(part.Line.SeenWhileWaking);
    }

    /// <summary>
    /// The parent is 800 by 600 and y grows upwards. Without words a child of 100 by 100 is
    /// centred: (800 - 100) / 2 = 350 and (600 - 100) / 2 = 250. A side sets the pivot too, so
    /// 'top' with 'at' -24 gives 600 - 24 - 50 = 526, while a pivot in the centre gives 600 - 24 -
    /// 25 = 551. Four margins are left, top, right and bottom: '1 2 3 4' leaves 800 - 1 - 3 = 796
    /// by 600 - 2 - 4 = 594, starting at 1 and 4.
    /// </summary>
    [Theory]
    [InlineData("", 350, 250, 100, 100)]
    [InlineData("size='200 50' at='10 -20'", 310, 255, 200, 50)]
    [InlineData("anchor='top' size='200 50' at='0 -24'", 300, 526, 200, 50)]
    [InlineData("anchor='bottom right' size='84' margin='24'", 692, 24, 84, 84)]
    [InlineData("anchor='stretch' margin='54 24'", 54, 24, 692, 552)]
    [InlineData("anchor='stretch' margin='1 2 3 4'", 1, 4, 796, 594)]
    [InlineData("anchor='top stretch' height='84' margin='54 24'", 54, 492, 692, 84)]
    [InlineData("anchor='0 0.5 1 0.5' height='10'", 0, 295, 800, 10)]
    [InlineData("anchor='top' pivot='center' size='200 50' at='0 -24'", 300, 551, 200, 50)]
    public void Short_words_place_a_rectangle_in_its_parent(string words, float x, float y, float width, float height)
    {
        SceneObject copy = Instantiate($"<Object size='800 600' pivot='0 0'><Object name='child' {words} /></Object>");

        var child = (LayoutTransform)copy.Find("child")!.Transform;
        Assert.Equal(new Vector2(width, height), child.Size);
        // The pivot '0 0' puts the parent's position in its lower left corner, so the difference
        // is measured from there.
        Assert.Equal(new Vector3(x, y, 0), child.ToWorld(new Vector3(child.Rect.Min, 0)) - copy.Transform.Position);
    }

    [Fact]
    public void A_template_changes_and_extends_the_templates_that_it_uses()
    {
        // "loud" takes its tint from "plain", which takes it from the colour "lamp", and replaces
        // the count 1 by 9.
        content.Write("Styles.xml", """
            <Styles>
              <Color name="lamp" value="#F0B64F" />
              <Style name="plain" tint="lamp" count="1" />
              <Style name="loud" style="plain" count="9" />
            </Styles>
            """);
        content.Write("Prefabs/Widgets/Plate.xml", """
            <TemplatePart text="plate" friend="Caption">
              <TemplatePart name="Caption" text="default" style="loud" />
              <Object name="Room" />
            </TemplatePart>
            """);

        // The file name serves as a tag. An attribute with a dot sets a value on a named object
        // inside, Part adds children to an object that the template already has, and Use names the
        // template by its path.
        SceneObject copy = Instantiate("""
            <Object>
              <Plate name="First" text="changed" Caption.text="first" Caption.count="2" />
              <Plate name="Second">
                <Part name="Room"><TemplatePart name="Caption" text="guest" /></Part>
              </Plate>
              <Use template="Widgets/Plate" />
            </Object>
            """);

        TemplatePart first = copy.Find("First")!.GetComponent<TemplatePart>()!;
        // The count set at the place of use wins over the 9 of the style, while the tint of the
        // style remains.
        Assert.Equal(("changed", "first", 2), (first.Text, first.Friend!.Text, first.Friend.Count));
        Assert.Equal(0xF0 / 255f, first.Friend.Tint.R);

        TemplatePart second = copy.Find("Second")!.GetComponent<TemplatePart>()!;
        // Room now holds a second Caption, but the friend is still the plate's own, with "default"
        // and not "guest".
        Assert.Equal(("plate", "default", 9), (second.Text, second.Friend!.Text, second.Friend.Count));
        Assert.Equal("guest", copy.FindPath("Second/Room/Caption")!.GetComponent<TemplatePart>()!.Text);
        Assert.NotNull(copy.Find("Plate"));
    }

    /// <summary>
    /// Without a name the call goes up from Knob to root and passes by its sibling Other. OnValue
    /// gets the raised 7, a text in brackets is passed whole with its comma, sender is the object
    /// that raised the event, and a semicolon separates calls made in order.
    /// </summary>
    [Theory]
    [InlineData("OnPlain", "root plain")]
    [InlineData("OnValue", "root 7")]
    [InlineData("OnText(hello, you)", "root hello, you")]
    [InlineData("OnSender(sender)", "root from Knob")]
    [InlineData("OnSender(Other)", "root from Other")]
    [InlineData("Other.OnPlain; OnPlain", "Other plain, root plain")]
    public void Events_call_methods_of_the_nearest_component_that_has_them(string binding, string expected)
    {
        SceneObject copy = Instantiate($"""
            <BindingTarget name="root">
              <BindingTarget name="Other" />
              <EventSource name="Knob" turned="{binding}" />
            </BindingTarget>
            """);

        copy.GetComponentBelow<EventSource>()!.Turned.Raise(7);

        Assert.Equal(expected, string.Join(", ", BindingTarget.TakeCalls()));
    }

    [Theory]
    [InlineData("<TemplatPart name='a' />", "There is no component 'TemplatPart'. Did you mean 'TemplatePart'?")]
    [InlineData("<TemplatePart name='a' txet='x' />", "No TemplatePart has 'txet'. Did you mean 'Text'?")]
    [InlineData("<TemplatePart at='0 0' />", "Only an object has 'at'. Give this TemplatePart a name to make it an object of its own.")]
    [InlineData("<Image /><Label />", "This object already has its Image. Give this Label a name to make it an object of its own.")]
    [InlineData("<TemplatePart count='many' />", "'many' is no Int32.")]
    [InlineData("<TemplatePart kind='secnd' />", "'secnd' is no PartKind. Did you mean 'Second'?")]
    [InlineData("<TemplatePart friend='Rot' />", "There is no object 'Rot'. Did you mean 'Root'?")]
    [InlineData("<TemplatePart friend='Root' />", "The object 'Root' has no EventSource.", "Knob")]
    [InlineData("<EventSource turned='OnPlan' /><BindingTarget />", "No component here has a method 'OnPlan'. Did you mean 'OnPlain'?")]
    [InlineData("<Object name='a' anchor='lft' />", "'lft' is no side to anchor to. Did you mean 'left'?")]
    [InlineData("<Use template='Nothing' />", "There is no template 'Nothing'.")]
    [InlineData("<Object><Part /", "'<' is an unexpected token. The expected token is '>'.")]
    public void A_mistake_is_told_with_file_line_and_a_guess(string line, string message, string? member = null)
    {
        // One row swaps the attribute's name, so that 'Root' is asked for an EventSource, which it
        // does not have.
        line = member is null ? line : line.Replace("friend", member, StringComparison.Ordinal);
        var error = Assert.Throws<TemplateException>(() => Instantiate($"<Object name='Root'>\n\n{line}</Object>"));
        Assert.Equal($"Prefabs/Screen.xml:3: {message}", error.Message);
    }

    [Fact]
    public void A_template_cannot_contain_itself()
    {
        content.Write("Prefabs/Widgets/Ring.xml", "<Object><Ring /></Object>");
        // Loading and instantiating are both inside the lambda, so either may throw.
        Assert.Throws<TemplateException>(() => Resources.Load<Template>("Widgets/Ring")!.Instantiate());
    }

    [Fact]
    public void The_roots_of_a_scene_know_each_other_and_wake_together()
    {
        // The friend 'c' belongs to another root, so references must be resolved across the whole
        // scene.
        content.Write("Scenes/Harbour.xml", "<Scene><TemplatePart name='a' friend='c' /><Object name='b'><TemplatePart name='c' text='c' /></Object></Scene>");
        Assert.True(Scenes.Exists("Harbour"));
        SceneLoad load = Scenes.Load("Harbour");
        Step();
        Assert.Equal(["a", "b"], load.Scene!.Roots.Select(root => root.Name));
        // An empty text, the count 0 and the friend's text: "a" saw "c" already when it woke.
        Assert.Equal(" 0 c", load.Scene.Roots[0].GetComponent<TemplatePart>()!.SeenWhileWaking);
    }

    private SceneObject Instantiate(string xml)
    {
        content.Write("Prefabs/Screen.xml", xml);
        return Resources.Load<Template>("Prefabs/Screen")!.Instantiate();
    }
}
