namespace Velmora.Scenario.Commands;

/// <summary>Empties the scene state.</summary>
public sealed class ClearCommand : EventCommand
{
    public override string ToString() => Label("CLEAR");
}
