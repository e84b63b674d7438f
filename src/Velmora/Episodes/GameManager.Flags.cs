using Velmora.Core.Constants;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Multiplayer;

namespace Velmora.Episodes;

// The story's flags. Those that outlive the chapter are told by their name.
public sealed partial class GameManager
{
    /// <summary>Whether a condition holds; of two players, for either.</summary>
    public bool GetScenarioFlag(string condition)
    {
        if (LoadedSaveData is { } save && save.ChapterFlags.Check(condition, save.EndFlags))
            return true;

        return !IsSolo
            && !ScenarioSystemVariableNames.NamesCommonResult(condition)
            && GroupScenarioManager.FindInstance()?.Client?.AnyConditionalExpressions(condition) == true;
    }

    /// <summary>The flags that outlive the chapter, as the server keeps them: one set for all who play.</summary>
    public ScenarioFlags GetCommonEndFlags(UserSaveData save)
    {
        ScenarioFlags flags = save.EndFlags.Clone();
        if (IsSolo || GroupScenarioPlaybackController.Alive()?.Pair is not { } pair)
            return flags;

        foreach ((string name, float value) in pair.PartnerEndFlags.Numbers.Where(flag => flags.Get(flag.Key) == 0))
            flags.Numbers[name] = value;

        return flags;
    }

    /// <summary>
    /// Carries out a flag statement. What both players read, the partner's game carries out too; what one reads alone, the other
    /// one's game knows from the next common step on.
    /// </summary>
    public void SetSystemScenarioFlag(string expression)
    {
        bool isEnd = expression.StartsWith(ScenarioFlagConstants.EndFlagPrefix, StringComparison.OrdinalIgnoreCase);
        if (LoadedSaveData is { } save && !(isEnd ? save.EndFlags : save.ChapterFlags).Apply(expression))
            Log.Warning($"\"{expression}\" is no flag statement.");

        if (!IsSolo && GroupScenarioPlaybackController.Alive()?.Pair is { } pair
            && ActiveThread.Alive() is not { IsReadAlone: true })
            (isEnd ? pair.PartnerEndFlags : pair.PartnerChapterFlags).Apply(expression);
    }

    public void SetSystemScenarioFlag(string flagName, bool flagValue) =>
        SetSystemScenarioFlag(ScenarioFlags.MakeAssignment(flagName, flagValue));

    public void SetSystemScenarioFlag(string flagName, float flagValue) =>
        SetSystemScenarioFlag(ScenarioFlags.MakeAssignment(flagName, flagValue));

    /// <summary>Sends the story on to where it deals with the game over.</summary>
    public void GoToGameOver(int commandId)
    {
        SetSystemScenarioFlag(ScenarioSystemVariableNames.GameOver, true);
        JumpCommand(commandId);
    }
}
