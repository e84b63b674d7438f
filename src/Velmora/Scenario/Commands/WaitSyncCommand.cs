namespace Velmora.Scenario.Commands;

/// <summary>A point at which two players wait for each other.</summary>
public sealed class WaitSyncCommand : EventCommand
{
    public override string ToString() => Label("WAIT SYNC ");
}
