namespace Velmora.Scenario.Commands;

/// <summary>A keyword that the parser does not know; the scenario modules are asked for it.</summary>
public sealed class FunctionCommand : EventCommand
{
    public string Name { get; init; } = "";

    public IReadOnlyList<string> Arguments { get; init; } = [];

    public override string ToString() => Label($"{Name}({string.Join(',', Arguments)})");
}
