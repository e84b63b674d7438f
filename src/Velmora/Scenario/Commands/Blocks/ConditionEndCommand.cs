namespace Velmora.Scenario.Commands.Blocks;

/// <summary>Closes an if chain.</summary>
public sealed class ConditionEndCommand : EventCommand
{
    /// <summary>The scene state is emptied when the script passes here.</summary>
    public bool EndScreenClear { get; init; }

    public override string ToString() => Label($"CONDITION END{(EndScreenClear ? "(CLEAR)" : "")}");
}
