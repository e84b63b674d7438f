namespace Velmora.Scenario.Commands.Events;

/// <summary>A challenge to tap many times before the time is up.</summary>
public sealed class BarrageQteCommand : EventCommand
{
    public int TargetCount { get; init; }

    public int TimeLimit { get; init; }

    /// <summary>What turns a little with each tap; may be empty.</summary>
    public string WheelPath { get; init; } = "";

    public override string ToString() => Label("BARRAGE QTE");
}
