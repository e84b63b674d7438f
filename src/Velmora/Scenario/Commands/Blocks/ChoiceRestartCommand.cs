namespace Velmora.Scenario.Commands.Blocks;

/// <summary>Shows the enclosing choice again.</summary>
public sealed class ChoiceRestartCommand : EventCommand
{
    /// <summary>None outside any choice; the script then goes on.</summary>
    public ChoiceStartCommand? ChoiceStart { get; init; }

    /// <summary>Restarts without waiting for the partner.</summary>
    public bool NoSync { get; init; }

    public override string ToString() => Label("CHOICE RESTART");
}
