/*
 * Checks how a dialog dims an episode behind it. The constructor sets up the managers, a camera
 * that paints the stage in one colour and the game's interface from its template, then hides the
 * loading page and shows the text box. The test compares the same two pixels, one of the stage and
 * one of the text box, before, during and after the dialog.
 */
using Velmora.Engine.Drawing;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.WindowTests.UI.Game;

public sealed class EpisodeTests : WindowTest
{
    private static readonly Color Sea = new(0.2f, 0.6f, 0.8f);
    private static readonly Color Paper = new(1, 0xFD / 255f, 0xF8 / 255f);

    private readonly GameUIManager ui;

    public EpisodeTests()
        : base(414, 736)
    {
        new SceneObject("game").AddComponent<GameManager>();
        new SceneObject("scenes").AddComponent<GlobalSceneManager>().Enabled = false;
        new SceneObject("units").AddComponent<HXUIManager>();
        new SceneObject("stage").AddComponent<Camera>().ClearColor = Sea;
        ui = TemplateManager.LoadTemplate("UI/InGameUI", new SceneObject("scene"))!.GetComponent<GameUIManager>()!;
        ui.Activate(true);
        ui.LoadComponents();
        ui.Loading?.Hide();
        ui.TextBoxHidden = false;
    }

    [WindowFact]
    public void A_dialog_dims_the_stage_and_the_text_but_not_itself()
    {
        ui.AddTextDialog("Mira", "red", "", "right");
        ui.ChangeSpeakerText("Mira");
        ui.ChangeText("The lamps go out one by one.", isTyped: false);
        Step(30);
        AssertPixel(Sea, 200, 600);
        AssertPixel(Paper, 100, 230);

        ModalMessage dialog = ModalMessage.Show("Leave?", null)!;
        Step(30);
        Save("episode-dialog");
        // Sea has a green of 0.6, so it must fall below 0.42 here.
        Assert.True(Picture[200, 600].G < Sea.G * 0.7f);
        Assert.True(Picture[100, 230].G < Paper.G * 0.7f);
        // At half the height of 736, on the dialog itself, which must keep its full colour.
        AssertPixel(Paper, 60, 368);

        dialog.HideImmediately();
        Step(30);
        AssertPixel(Sea, 200, 600);
        AssertPixel(Paper, 100, 230);
    }
}
