/*
 * Builds a small screen of real controls from markup and checks that a click reaches the bound
 * methods and that a clone draws and behaves like its original. The constructor puts the controls
 * on a canvas of their own, and Draw turns the last frame into strings that can be compared.
 */
using System.Numerics;
using Velmora.Engine.Templates;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;

namespace Velmora.Engine.Tests.Templates;

/// <summary>Templates of real controls, as the game's screens are made.</summary>
public sealed class ScreenTests : EngineTest
{
    private const string Controls = """
        <Object name="Controls" anchor="stretch" margin="20">
          <ColumnLayout spacing="10" />
          <BindingTarget />
          <Button name="Ok" click="OnPlain; OnText(pressed)"><Image /><Label name="Label" anchor="stretch" text="OK" /></Button>
          <Toggle name="First" isChecked="true" group="Group" mark="Mark"><Image name="Mark" sprite="Icons/Check" /></Toggle>
          <Toggle name="Second" group="Group" />
          <ToggleGroup name="Group" size="10" />
          <Slider name="Slider" value="4" min="2" max="6" fill="Fill" size="200 10"><Image name="Fill" /></Slider>
          <InputField name="Field" text="typed" textLabel="Text"><Label name="Text" anchor="stretch" /></InputField>
          <ScrollView name="List" content="Rows" size="200 100" horizontal="false">
            <Image />
            <Object name="Rows" anchor="top stretch" height="300">
              <ColumnLayout />
              <Label name="a" text="one" /><Label name="b" text="two" /><Label name="c" text="three" />
            </Object>
          </ScrollView>
        </Object>
        """;

    private readonly SceneObject controls;

    public ScreenTests() => controls = Template.Parse(Controls, "Controls").Instantiate(MakeCanvas());

    [Fact]
    public void A_click_reaches_the_methods_that_the_template_names()
    {
        Tap(controls.Find("Ok")!.GetComponent<Button>()!.Layout.ScreenRect.Center);
        // Both calls of the binding run in the order written, on the BindingTarget of the Controls
        // object around the button.
        Assert.Equal(["Controls plain", "Controls pressed"], BindingTarget.TakeCalls());
    }

    [Fact]
    public void A_clone_looks_and_behaves_like_its_original()
    {
        Step();
        // The list is scrolled after it was made, so the clone must take over the present state
        // and not just what the markup says.
        controls.GetComponentBelow<ScrollView>()!.Position = new Vector2(0, 0.25f);
        Steps(2);
        string[] original = Draw();

        SceneObject clone = controls.Clone(MakeCanvas());
        // With the original switched off, the next frames show the clone alone.
        controls.IsActive = false;
        Steps(2);

        Assert.Equal(original, Draw());
        // Makes sure that the row "b" was drawn at all, as two empty frames would be equal too.
        Assert.Contains(original, item => item.StartsWith("b ", StringComparison.Ordinal));
        clone.Find("Second")!.GetComponent<Toggle>()!.IsChecked = true;
        // First is checked in the markup. It goes off only if both toggles of the clone share one
        // group.
        Assert.False(clone.Find("First")!.GetComponent<Toggle>()!.IsChecked);
    }

    private static SceneObject MakeCanvas()
    {
        var made = new SceneObject("canvas", isLayout: true);
        made.AddComponent<Canvas>();
        return made;
    }

    /// <summary>
    /// Tells for each item its name, where its first vertex lands, its vertex count and its colour,
    /// in drawing order. It reads the last frame drawn, so a step must come after a change, and an
    /// item without vertices would throw.
    /// </summary>
    private string[] Draw() =>
    [
        .. Backend.LastFrame!.Items.Select(item =>
            $"{((Graphic)item.Source!).Name} {Vector3.Transform(item.Mesh.Vertices[0].Position, item.Matrix)} {item.Mesh.Vertices.Count} {item.Color}"),
    ];
}
