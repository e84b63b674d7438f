namespace Velmora.Scenario.Commands.Blocks;

/// <summary>One branch of an if chain; its body follows it in the script.</summary>
public sealed class ConditionCommand : EventCommand
{
    /// <summary>A condition on the story flags; empty when there is none.</summary>
    public string Expression { get; init; } = "";

    /// <summary>The character that the player must have; empty for any.</summary>
    public string Character { get; init; } = "";

    public required ConditionEndCommand End { get; init; }

    /// <summary>Takes this branch, whether or not its condition holds.</summary>
    public override void Execute(CommandEngine? engine)
    {
        if (engine.Alive() is not null)
            GameManager.Instance.JumpCommand(Id + 1);
    }

    public override string ToString() => Label($"CONDITION : exp:{Expression}, chara:{Character} ");
}
