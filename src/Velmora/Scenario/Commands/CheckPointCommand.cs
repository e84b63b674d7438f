namespace Velmora.Scenario.Commands;

/// <summary>A named place that a game over can lead to; without a key it leads nowhere.</summary>
public sealed class CheckPointCommand(string? key) : EventCommand
{
    public string? Key { get; } = key;

    public override string ToString() => $"CheckPoint key:{Key}";
}
