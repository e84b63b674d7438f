namespace Velmora.Scenario.Commands;

/// <summary>One command of a parsed script. The parser fills it; nothing changes it afterwards.</summary>
public abstract class ScenarioCommand
{
    /// <summary>The 1-based position in the script. Saves hold it, so it must never shift for a published script.</summary>
    public int Id { get; internal set; }

    /// <summary>The line of the script's file that the command stands in, from 1.</summary>
    public int Line { get; internal set; }

    /// <summary>Does what the command stands for where a tool carries it out by itself. A running script does not need it.</summary>
    public virtual void Execute(CommandEngine? engine)
    {
    }

    private protected string Label(string text) => $"ID : {Id} {text}";
}
