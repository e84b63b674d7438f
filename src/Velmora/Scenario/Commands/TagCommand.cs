namespace Velmora.Scenario.Commands;

/// <summary>A line that starts with "@": what a character does.</summary>
public sealed class TagCommand : EventCommand
{
    public string Name { get; init; } = "";

    /// <summary>The text between the name and the arguments, as a rule an operation of the character module.</summary>
    public string Rest { get; init; } = "";

    public IReadOnlyList<string> Arguments { get; init; } = [];

    public override string ToString() => Label($"@{Name} {Rest}({string.Join(',', Arguments)})");
}
