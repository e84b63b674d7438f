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

    public ChoiceEndCommand? End { get; internal set; }

    public override string ToString() => Label($"CHOICE : {Text} KEY : {ProductKey}");
}
