using Velmora.Data.User;

namespace Velmora.Tests.Scenario;

/// <summary>
/// Plays whole scripts. Beside each one lies its plan: what appears, and what the player does. A new pair of files in the
/// folder "Stories" is a new test; "Stories/README.md" lists the words of a plan.
/// </summary>
public sealed class StoryTests : StoryTest
{
    private static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Scenario", "Stories");

    private string script = "";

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

        string told = string.Concat(Told.Select(line => $"{line}\n"));
        Assert.True(plan == told, $"{name} went like this:\n{told}");
    }

    /// <summary>Starts the script where the save stands, as the game does behind its loading screen.</summary>
    private void Play(UserSaveData save)
    {
        Game.Stop();
        Pages.SceneObject.DestroyChildren();
        Game.LoadedSaveData = save;
        Start(script);
    }

    /// <summary>Does what a line of the plan says the player does; the other lines are what should appear.</summary>
    private void Act(string line)
    {
        string[] words = line.Split(' ', 2);
        string rest = words.ElementAtOrDefault(1) ?? "";

        if (Ask(words[0], rest) is { } answer)
        {
            Tell(answer);
        }
        else if (FindAct(words[0], rest) is { } act)
        {
            Tell(line);
            act();
            Steps(4);
        }
    }

    private string? Ask(string word, string rest) => word switch
    {
        "flag" => $"flag {rest.Split(' ')[0]} {Game.LoadedSaveData!.ChapterFlags.Get(rest.Split(' ')[0])}",
        "stage" => $"stage {StoryStage.Picture}",
        "end" => Game.ActiveThread!.IsEnd ? "end" : $"no end: {Game.ActiveThread.STATUS} at {Game.ActiveThread.CommandId}",
        _ => null,
    };

    private Action? FindAct(string word, string rest) => word switch
    {
        "tap" => Game.ActiveThread!.Next,
        "choose" => () => Pages.Choose(Pages.Choice!.Options.FindIndex(option => option.Text == rest)),
        "touch" => () => Pages.Touch(rest),
        "time-up" => Pages.LetTimeRunOut,
        "answer" => () => Pages.Answer(rest),
        "win" or "lose" => () => Pages.EndChallenge(word == "win"),
        "ok" => () => Stage.HasPopup = false,
        "wait" => () => Steps((int)(float.Parse(rest) / Frame)),
        "set" => () => Set(rest),
        "restore" => () => Restore(rest.Length > 0 ? int.Parse(rest) : null),
        "continue" => () => Restore(Pages.GameOver.ContinueId),
        "skip" => () => Restore(Pages.GameOver.SkipId),
        _ => null,
    };

    /// <summary>Leaves the game, and comes back to where its file says, or to another command.</summary>
    private void Restore(int? commandId)
    {
        UserSaveData save = GameManager.LoadSaveData(1, 1, GameManager.DEFAULT_SAVE_SLOT)!;
        save.CommandId = commandId ?? save.CommandId;
        Play(save);
    }

    private void Set(string statement)
    {
        Game.SetSystemScenarioFlag(statement);
        Game.SaveGame(shouldUpdateSyncPoint: false);
    }
}
