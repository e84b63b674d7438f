using System.Collections;
using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Modules;

namespace Velmora.Scenario.Running;

/// <summary>Carries out if chains.</summary>
internal sealed class ConditionPlayer(CommandRunner runner)
{
    private readonly BranchMemory memory = new(ScenarioSystemVariableNames.ConditionSuccessIdFormat);

    /// <summary>Goes on inside the first branch that holds.</summary>
    public void Play(ConditionStartCommand start)
    {
        if (start.AsksForCharacter)
            GameManager.Instance.SaveGame(shouldUpdateSyncPoint: true);

        TakeWay(start);
    }

    public IEnumerator Play(ConditionEndCommand end)
    {
        yield return runner.ApplyState();
        if (end.EndScreenClear)
            UIModule.ClearStage();
    }

    /// <summary>Returns the id to go on with: towards the position in the chain, or the way that was taken then.</summary>
    public int Replay(ConditionStartCommand start)
    {
        if (runner.StartCommand < start.ConditionEnd.Id)
        {
            ConditionCommand taken = start.Conditions.Last(branch => branch.Id <= runner.StartCommand);
            return memory.Enter(runner.Thread, taken, start, start.Conditions, start.ConditionEnd);
        }

        if (runner.IsUnread)
            TakeWay(start);

        return memory.Recall(start, start.ConditionEnd) ?? start.ConditionEnd.Id;
    }

    /// <summary>Goes into the first branch that holds, or behind the chain.</summary>
    private void TakeWay(ConditionStartCommand start)
    {
        runner.Thread.CommandId = (start.Conditions.Find(Holds)?.Id + 1) ?? start.ConditionEnd.Id;
        memory.Store(runner.Thread, start, start.Conditions, start.ConditionEnd);
    }

    private static bool Holds(ConditionCommand branch) =>
        (branch.Expression.Length == 0 || GameManager.Instance.GetScenarioFlag(branch.Expression))
        && (branch.Character.Length == 0 || UserDataManager.FindInstance()?.EqualPlayerResourceId(branch.Character) != false);
}
