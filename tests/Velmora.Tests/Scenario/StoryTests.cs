using System.Text;
using Velmora.Core;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Scenario;
using Velmora.Scenario.Commands.Blocks;

namespace Velmora.Tests.Scenario;

/// <summary>
/// Plays whole scripts. Beside each one lies its plan: what appears, and what the player does. A new pair of files in the
/// folder "Stories" is a new test; "Stories/README.md" lists the words of a plan.
/// </summary>
public sealed class StoryTests : EngineTest
{
    private static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Scenario", "Stories");

    private readonly StringBuilder told = new();
    private readonly StoryStage stage;
    private readonly StoryPages pages;
    private readonly GameManager game;
    private string script = "";

    public StoryTests()
    {
        stage = new StoryStage(Tell);
        CommandThreadV1.RegisterResponder(stage);
        SceneStateManager.RegisterModule(stage);
        pages = Make<StoryPages>("pages");
        pages.Tell = Tell;
        game = Make<GameManager>("game");
        game.SetPackageName("test.story", isSolo: true);
    }

    public static TheoryData<string> Stories =>
        [.. Directory.GetFiles(Folder, "*.script").Select(path => Path.GetFileNameWithoutExtension(path)).Order(StringComparer.Ordinal)];

    [Theory]
    [MemberData(nameof(Stories))]
    public void A_story_goes_as_planned(string name)
    {
        script = File.ReadAllText(Path.Combine(Folder, $"{name}.script"));
        string plan = File.ReadAllText(Path.Combine(Folder, $"{name}.plan"));

        GameManager.DeleteAllSaveData();
        UserSaveData save = GameManager.LoadSaveDataCreateIfMissing(1, 1, GameManager.DEFAULT_SAVE_SLOT);
        save.ChapterId = 2;
        save.CommandId = 1;
        save.EnsureHistoryTextIDs();
        Play(save);

        foreach (string line in plan.Split('\n'))
            Act(line);

        Assert.True(plan == told.ToString(), $"{name} went like this:\n{told}");
    }

    private void Tell(string what) => told.Append(what.Replace("\n", "\\n", StringComparison.Ordinal)).Append('\n');

    /// <summary>Starts the script where the save stands, as the game does behind its loading screen.</summary>
    private void Play(UserSaveData save)
    {
        game.Stop();
        pages.SceneObject.DestroyChildren();
        game.LoadComponents();
        game.Engine!.Manifest = new ScenarioManifest { Engine = new ManifestEngine { Version = "1" } };
        game.LoadedSaveData = save;
        Assert.True(game.StartGameV1(script, "story"));
        game.ActiveThread!.Run();
        Steps(4);
    }

    /// <summary>Does what a line of the plan says the player does; the other lines are what should appear.</summary>
    private void Act(string line)
    {
        string[] words = line.Split(' ', 2);
        string rest = words.ElementAtOrDefault(1) ?? "";

        switch (words[0])
        {
            case "tap":
                Tell(line);
                game.ActiveThread!.Next();
                break;
            case "choose":
                Tell(line);
                pages.Choice!.Options.First(option => option.Text == rest).Execute(game.Engine);
                break;
            case "touch":
                Tell(line);
                Touch(rest);
                break;
            case "time-up":
                Tell(line);
                game.GoToGameOver(pages.Choice!.End.Id);
                break;
            case "answer":
                Tell(line);
                pages.Answer(rest);
                break;
            case "win" or "lose":
                Tell(line);
                pages.EndChallenge(words[0] == "win");
                break;
            case "ok":
                Tell(line);
                stage.HasPopup = false;
                break;
            case "wait":
                Tell(line);
                Steps((int)(float.Parse(rest) / Frame));
                break;
            case "restore":
                Tell(line);
                UserSaveData save = GameManager.LoadSaveData(1, 1, GameManager.DEFAULT_SAVE_SLOT)!;
                save.CommandId = rest.Length > 0 ? int.Parse(rest) : save.CommandId;
                Play(save);
                break;
            case "set":
                Tell(line);
                game.SetSystemScenarioFlag(rest);
                game.SaveGame(shouldUpdateSyncPoint: false);
                break;
            case "continue" or "skip":
                Tell(line);
                game.LoadedSaveData!.CommandId = words[0] == "skip" ? pages.GameOver.SkipId : pages.GameOver.ContinueId;
                Play(game.LoadedSaveData);
                break;
            case "flag":
                string name = rest.Split(' ')[0];
                Tell($"flag {name} {game.LoadedSaveData!.ChapterFlags.Get(name)}");
                break;
            case "stage":
                Tell($"stage {StoryStage.Picture}");
                break;
            case "end":
                Tell(game.ActiveThread!.IsEnd ? "end" : $"no end: {game.ActiveThread.STATUS} at {game.ActiveThread.CommandId}");
                break;
            default:
                return;
        }

        Steps(4);
    }

    /// <summary>The stage would find the option by the name of the touched object.</summary>
    private void Touch(string name)
    {
        var choice = (ChoiceStartCommand)CommandThread.GetCommand(game.ActiveThread!.CommandId, game.ActiveThread.Commands)!;
        game.JumpCommand(choice.Options.First(option => option.Text == name).Id + 1);
    }
}
