namespace Velmora.Scenario.Commands;

/// <summary>Waits for some seconds, for a tap, or for both.</summary>
public sealed class WaitCommand : EventCommand
{
    public float Seconds { get; init; }

    public bool WaitForInput { get; init; }

    public override string ToString() => Label($"WAIT {Seconds:G7}{(WaitForInput ? " (WAIT FOR INPUT)" : "")}");
}
