namespace Velmora.Scenario.Commands;

/// <summary>Base of every command that an event script can hold.</summary>
public abstract class EventCommand : ScenarioCommand;
