using Velmora.Data.User;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.UI.Game;
using Velmora.UI.Game.Hud;

namespace Velmora.Scenario.Running;

/// <summary>
/// The choices and dial locks in progress, from the outermost to the one that the story is in. Each counts for itself, and
/// what it put aside comes back at its end.
/// </summary>
internal sealed class OpenBlocks
{
    private readonly List<OpenBlock> blocks = [];

    private static GameEventTimer? Timer => GameUIManager.FindInstance()?.GameEventTimer.Alive();

    /// <summary>The end of the choice that is around all others; none outside any.</summary>
    public ScenarioCommand? OutermostChoice => blocks.Find(block => block.End is ChoiceEndCommand)?.End;

    /// <summary>Comes back to a block that is in progress, which ends all that were opened inside it; none when it is not.</summary>
    public OpenBlock? Return(ScenarioCommand end)
    {
        if (!blocks.Exists(block => block.End == end))
            return null;

        while (blocks[^1].End != end)
            CloseLast();

        return blocks[^1];
    }

    /// <summary>Opens a block, or one again that was open when the story was left. One without a time limit leaves the countdown around it in sight.</summary>
    public OpenBlock Open(ScenarioCommand end, int lives, bool isTimed)
    {
        EventProgress progress = EventMemory.Recall(end);
        var block = new OpenBlock(end, lives, isTimed, isTimed ? Timer?.PutAside(progress) : null, progress);
        blocks.Add(block);
        return block;
    }

    /// <summary>Opens a block again whose countdown ran when the story was left in it.</summary>
    public void Resume(ScenarioCommand end, int lives, int seconds, Func<GameEventTimer, SceneObject?> place)
    {
        if (EventMemory.Recall(end) is not { SecondsPassed: > 0 } progress || Timer is not { } timer)
            return;

        Open(end, lives, isTimed: true);
        timer.PutBack(new(seconds, Clock.RealTime - progress.SecondsPassed, place(timer), progress));
    }

    /// <summary>A choice or lock begins once more, and whoever comes round again finds all that was open inside it as it was at first.</summary>
    public void CloseInside(ScenarioCommand start, ScenarioCommand end)
    {
        while (blocks.LastOrDefault()?.End is { } inner && inner.Id > start.Id && inner.Id < end.Id)
            CloseLast();
    }

    /// <summary>Closes a block. One that was open before the story was left is not in the list.</summary>
    public void Close(ScenarioCommand end)
    {
        if (Return(end) is not null)
            CloseLast();

        EventMemory.Forget(end);
    }

    private void CloseLast()
    {
        if (blocks[^1].IsTimed)
            Timer?.PutBack(blocks[^1].OuterCountdown);

        EventMemory.Forget(blocks[^1].End);
        blocks.RemoveAt(blocks.Count - 1);
    }
}

/// <summary>What is remembered of one choice or dial lock while it is in progress.</summary>
/// <param name="End">The command that closes it.</param>
/// <param name="Lives">How many tries it gives.</param>
/// <param name="IsTimed">Whether it has a countdown of its own.</param>
/// <param name="OuterCountdown">The countdown whose place that has taken.</param>
/// <param name="Progress">What is kept of it in the save.</param>
internal sealed record OpenBlock(
    ScenarioCommand End, int Lives, bool IsTimed, GameEventTimer.Countdown? OuterCountdown, EventProgress Progress)
{
    public int LivesLeft
    {
        get => Math.Max(0, Lives - Progress.LivesLost);
        set => Progress.LivesLost = Lives - value;
    }

    public List<int> Taken => Progress.Taken;
}
