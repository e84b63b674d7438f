using Velmora.Scenario.Commands;

namespace Velmora.Scenario.Parsing;

/// <summary>A script that cannot be played: what is wrong, and where.</summary>
public sealed class ScriptException(string file, int line, string problem) : Exception($"{file}:{line}: {problem}")
{
    public string File { get; } = file;

    /// <summary>The 1-based line of the file.</summary>
    public int Line { get; } = line;

    /// <summary>What could be read nevertheless.</summary>
    public IReadOnlyList<ScenarioCommand> Commands { get; internal set; } = [];
}
