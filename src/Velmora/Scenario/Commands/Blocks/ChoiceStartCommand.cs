namespace Velmora.Scenario.Commands.Blocks;

/// <summary>Opens a choice. Its options and their bodies follow it in the script, up to <see cref="End"/>.</summary>
public sealed class ChoiceStartCommand : EventCommand
{
    public List<ChoiceCommand> Options { get; } = [];

    public required ChoiceEndCommand End { get; init; }

    /// <summary>The player answers by tapping the stage object that is named like an option.</summary>
    public bool IsObjectChoice { get; init; }

    /// <summary>The character whose player answers while the other one watches; empty when both answer.</summary>
    public string AnswerCharaId { get; init; } = "";

    /// <summary>The page shows the story behind half-width buttons.</summary>
    public bool UseBackground { get; init; }

    /// <summary>Seconds to answer; below 1 there is no limit.</summary>
    public int TimeLimit { get; init; }

    /// <summary>Number of tries; below 1 they are not counted.</summary>
    public int LifeNum { get; init; }

    /// <summary>Options taken before stay marked when the choice is shown again.</summary>
    public bool SaveSelection { get; init; }

    /// <summary>Two players answer each for themselves.</summary>
    public bool NoSync { get; init; }

    /// <summary>The same, whether the script says so or because each taps on a stage of their own.</summary>
    internal bool IsOfOne => NoSync || IsObjectChoice;

    public override string ToString() => Label("CHOICE START");
}
