using Velmora.Core;
using Velmora.Engine.Objects;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.WindowTests.UI.Game;

public sealed class EpisodeTests : WindowTest
{
    private readonly GameUIManager ui;

    public EpisodeTests()
        : base(828, 1472)
    {
        GlobalSceneManager.StartScene = "Empty";
        Scenes.Load("GlobalScene");
        Step(4);
        var backdrop = new SceneObject("backdrop", null, isLayout: true);
        backdrop.AddComponent<Velmora.Engine.UI.Canvas>();
        Velmora.Engine.Drawing.Camera camera = new SceneObject("stage").AddComponent<Velmora.Engine.Drawing.Camera>();
        backdrop.GetComponent<Velmora.Engine.UI.Canvas>()!.Camera = camera;
        backdrop.AddComponent<Velmora.Engine.UI.CanvasScaler>().ReferenceSize = new(828, 1472);
        TemplateManager.LoadTemplate("Scenery/Lighthouse", backdrop);
        ui = TemplateManager.LoadTemplate("UI/InGameUI", new SceneObject("scene"))!.GetComponent<GameUIManager>()!;
        Step(2);
        ui.Activate(true);
        ui.LoadComponents();
        ui.Loading!.Hide();
        ui.TextBoxHidden = false;
        Step(2);
    }

    private void Say(string speaker, string color, string position, string text)
    {
        ui.AddTextDialog(speaker, color, "", position);
        ui.ChangeSpeakerText(speaker);
        ui.ChangeText(text, true);
        ui.RestartTextAnimation();
    }

    [Fact]
    public void Look()
    {
        Say("", "", "", "A boat knocks against the pier.");
        Step(30);
        Say("Orrin", "gray", "left", "Thirty-one years. And it goes out\nin another town.");
        Step(30);
        Say("Mira", "red", "right", "The lamps go out one by one.\nNobody lights them again.");
        for (int i = 0; i < 5; i++)
        {
            Step(4);
            Save($"text-{i}");
        }

        Step(30);
        Save("text");
    }
}
