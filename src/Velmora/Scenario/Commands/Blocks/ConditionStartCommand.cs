namespace Velmora.Scenario.Commands.Blocks;

/// <summary>Opens an if chain. The first branch that holds is played.</summary>
public sealed class ConditionStartCommand : EventCommand
{
    public List<ConditionCommand> Conditions { get; } = [];

    public required ConditionEndCommand ConditionEnd { get; init; }

    /// <summary>Two players go different ways here.</summary>
    internal bool AsksForCharacter => Conditions.Exists(branch => branch.Character.Length > 0);

    public override string ToString() => Label("CONDITION START");
}
