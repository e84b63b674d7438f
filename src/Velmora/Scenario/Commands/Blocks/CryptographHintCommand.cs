namespace Velmora.Scenario.Commands.Blocks;

/// <summary>A hint of a dial-lock puzzle. It belongs to the puzzle and takes no id in the script.</summary>
public sealed class CryptographHintCommand : EventCommand
{
    public enum HintType
    {
        Hint = 0,
        Answer = 1,
    }

    public HintType Type { get; init; }

    public string Text { get; init; } = "";

    public string ImagePath { get; init; } = "";

    /// <summary>The local product that prices the hint.</summary>
    public string Key { get; init; } = "";

    public override string ToString() => nameof(CryptographHintCommand);
}
