namespace Velmora.Scenario.Commands.Blocks;

/// <summary>One option of a choice; its body follows it in the script.</summary>
public sealed class ChoiceCommand : EventCommand
{
    /// <summary>What the option says, or the name of the stage object to tap.</summary>
    public string Text { get; init; } = "";

    /// <summary>The local product that prices the option; empty for a free one.</summary>
    public string ProductKey { get; init; } = "";

    public string FlagName { get; init; } = "";

    public string AssetName { get; init; } = "";

    public required ChoiceEndCommand End { get; init; }

    /// <summary>Takes this option: the script goes on with its body.</summary>
    public override void Execute(CommandEngine? engine)
    {
        if (engine.Alive() is null)
            return;

        if (!End.NoSync)
            GameManager.Instance.SaveGame(shouldUpdateSyncPoint: true);

        GameManager.Instance.JumpCommand(Id + 1);
    }

    public override string ToString() => Label($"CHOICE : {Text} KEY : {ProductKey}");
}
