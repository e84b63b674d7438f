namespace Velmora.Scenario.Commands.Blocks;

/// <summary>Closes a choice.</summary>
public sealed class ChoiceEndCommand : EventCommand
{
    /// <summary>The scene state is emptied when the script passes here.</summary>
    public bool Clear { get; init; }

    public bool NoSync { get; init; }

    public override string ToString() => Label($"CHOICE END{(Clear ? "(CLEAR)" : "")}");
}
