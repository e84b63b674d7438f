using Velmora.Core;
using Velmora.Engine.Objects;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.WindowTests.UI.Game;

public sealed class EpisodeTests : WindowTest
{
    private readonly GameUIManager ui;

    public EpisodeTests()
        : base(int.Parse(Environment.GetEnvironmentVariable("LOOK_W") ?? "828"), int.Parse(Environment.GetEnvironmentVariable("LOOK_H") ?? "1472"))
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

    private static Velmora.Scenario.Commands.Blocks.ChoiceStartCommand Choice(bool useBackground, params string[] options)
    {
        var end = new Velmora.Scenario.Commands.Blocks.ChoiceEndCommand();
        var start = new Velmora.Scenario.Commands.Blocks.ChoiceStartCommand { End = end, UseBackground = useBackground };
        foreach (string option in options)
        {
            string[] parts = option.Split('|');
            start.Options.Add(new()
            {
                End = end,
                Text = parts[0],
                FlagName = parts.ElementAtOrDefault(1) ?? "",
                ProductKey = parts.ElementAtOrDefault(2) ?? "",
                AssetName = parts.ElementAtOrDefault(3) ?? "",
            });
        }

        return start;
    }

    [Fact]
    public void Shapes()
    {
        Velmora.Engine.Drawing.Screen.IsLying = Environment.GetEnvironmentVariable("LOOK_LYING") == "1";
        GameManager.Instance.SetPackageName("test", true);
        Say("", "", "", "A boat knocks against the pier.");
        Say("Orrin", "gray", "left", "Thirty-one years. And it goes out\nin another town.");
        Say("千代", "blue", "right", "灯はひとつずつ消えていく。\n誰もまた灯さない。");
        Step(25);
        Save("shape-text");
        var page = ui.OpenChoiceSelect(Choice(false, "Light the lamp yourself", "Ask the keeper", "Take the night ferry||ferry", "Hidden|x==1"), Velmora.Core.Constants.PlayType.Solo, true, 0, []);
        Step(50);
        Save("shape-choice");
    }

    [Fact]
    public void Choices()
    {
        GameManager.Instance.SetPackageName("test", true);
        Velmora.Data.Master.MasterDataManager.Instance.LocalProducts.Add(new() { Key = "ferry", Rubies = 2 });
        Say("Mira", "red", "right", "The lamps go out one by one.\nNobody lights them again.");
        Velmora.Scenario.Commands.Blocks.ChoiceStartCommand[] choices =
        [
            Choice(false, "Light the lamp yourself", "Ask the keeper", "Take the night ferry||ferry", "Hidden|x==1"),
            Choice(true, "I'll row. You keep the lamp.", "You row. I'll keep the lamp."),
            Choice(false, "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"),
            Choice(true, "The lighthouse|||Title/Lighthouse", "The lighthouse at the end of the world|||Title/Mira", "Nothing|||Icon/Icon512"),
            Choice(true, "The lighthouse|||Title/Lighthouse", "The lighthouse at the end of the world|||Title/Mira", "Nothing|||Icon/None", "Four|||Icon/Icon512"),
        ];
        foreach ((int index, var choice) in choices.Index())
        {
            var page = ui.OpenChoiceSelect(choice, Velmora.Core.Constants.PlayType.Solo, true, 0, []);
            Step(55);
            Save($"choice-{index}");
            page!.Hide();
            Step(10);
        }
    }

    [Fact]
    public void Dialogs()
    {
        Say("Mira", "red", "right", "The lamps go out one by one.\nNobody lights them again.");
        Step(20);
        GameManager.Instance.GroupScenarioPlaybackController = new SceneObject("controller").AddComponent<Velmora.Multiplayer.GroupScenarioPlaybackController>();
        Velmora.UI.Game.Hud.GameHeaderUI header = Scenes.Find<Velmora.UI.Game.Hud.GameHeaderUI>()!;
        header.OnInGameMenu();
        Step(30);
        Save("dialog-menu");
        Velmora.UI.Game.Menu.ModalCommonMenu menu = Scenes.Find<Velmora.UI.Game.Menu.ModalCommonMenu>()!;
        menu.OnLeave();
        Step(30);
        Save("dialog-leave");
        GameUIManager.CloseAllModals();
        Step(10);
        Save("dialog-closed");
        Velmora.UI.Game.Hud.GameHeaderUI.Request_BallonHelp_PauseStop = true;
        Velmora.UI.Game.Hud.GameHeaderUI.Show_BallonHelp_PauseStop();
        Step(110);
        Save("dialog-balloon");
        GameUIManager.CloseAllModals();
        ui.Loading!.Open();
        ui.Loading.Progress(0.4f);
        ui.Loading.DataProgress(1536, 10240);
        Step(40);
        Save("dialog-loading");
        ui.Loading.Hide();
        ui.GameEventTimer!.Open();
        ui.GameEventTimer.Timer!.StartTimer(30);
        var choice = Choice(false, "Light the lamp yourself", "Ask the keeper");
        var limited = new Velmora.Scenario.Commands.Blocks.ChoiceStartCommand { End = choice.End, TimeLimit = 30, LifeNum = 3 };
        limited.Options.AddRange(choice.Options);
        ui.OpenChoiceSelect(limited, Velmora.Core.Constants.PlayType.Solo, true, 2, [1]);
        Step(50);
        Save("dialog-timer");
        ui.GameEventTimer.Timer!.StartTimer(0);
        Step(30);
        Save("dialog-timeup");
    }
}
