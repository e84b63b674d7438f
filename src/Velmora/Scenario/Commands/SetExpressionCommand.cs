namespace Velmora.Scenario.Commands;

/// <summary>Changes a story flag.</summary>
public sealed class SetExpressionCommand : EventCommand
{
    /// <summary>A flag statement such as "CFLG_met = 1".</summary>
    public string Expression { get; init; } = "";

    public override string ToString() => Label($"SET EXPRESSION : {Expression} ");
}
