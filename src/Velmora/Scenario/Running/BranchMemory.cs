using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;

namespace Velmora.Scenario.Running;

/// <summary>Keeps in a flag where a block led, so that a restored story takes the same way.</summary>
/// <param name="flagFormat">The flag's name, with places for the chapter and the block.</param>
internal sealed class BranchMemory(string flagFormat)
{
    /// <summary>
    /// Stores the command that the story went on with. Of a branch that ends in a game over nobody comes back, so the first
    /// one that does not is stored in its place.
    /// </summary>
    public void Store(
        CommandThread thread, ScenarioCommand start, IReadOnlyList<ScenarioCommand> branches, ScenarioCommand end)
    {
        int taken = thread.CommandId;
        int kept = taken;
        if (Bodies().Any(body => body.First == taken && EndsInGameOver(body)))
            kept = Bodies().FirstOrDefault(body => !EndsInGameOver(body), (First: taken, Last: 0)).First;

        GameManager.Instance.SetSystemScenarioFlag(FlagOf(start), kept);

        IEnumerable<(int First, int Last)> Bodies() => branches
            .Select((branch, i) => (First: branch.Id + 1, Last: (i + 1 < branches.Count ? branches[i + 1] : end).Id - 1))
            .Where(body => body.First <= body.Last);

        bool EndsInGameOver((int First, int Last) body)
        {
            for (int id = body.Last; id >= body.First; id--)
            {
                if (thread.Commands[id - 1] is GameOverCommand)
                    return true;

                if (thread.Commands[id - 1] is ChoiceEndCommand or ConditionEndCommand)
                    return false;
            }

            return false;
        }
    }

    /// <summary>
    /// Leads into the branch that holds the position, and stores it: whoever goes on after a game over can come into one that
    /// was never taken.
    /// </summary>
    public int Enter(
        CommandThread thread, ScenarioCommand branch, ScenarioCommand start, IReadOnlyList<ScenarioCommand> branches, ScenarioCommand end)
    {
        thread.CommandId = branch.Id + 1;
        Store(thread, start, branches, end);
        return thread.CommandId;
    }

    /// <summary>The command that the story went on with. An id outside the block would lead astray, so it counts as none.</summary>
    public int? Recall(ScenarioCommand start, ScenarioCommand end)
    {
        float id = GameManager.Instance.LoadedSaveData?.ChapterFlags.Get(FlagOf(start)) ?? 0;
        return id >= start.Id + 1 && id < end.Id + 1 ? (int)id : null;
    }

    private string FlagOf(ScenarioCommand start) =>
        string.Format(flagFormat, GameManager.Instance.LoadedSaveData?.ChapterId ?? 0, start.Id);
}
