namespace Velmora.Scenario.Commands.Events;

/// <summary>Shows or hides the event timer.</summary>
public sealed class TimerShowCommand : EventCommand
{
    public bool Show { get; init; } = true;

    public override string ToString() => Label($"TIMER SHOW : {Show} ");
}
