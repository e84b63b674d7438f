namespace Velmora.Scenario.Commands.Blocks;

/// <summary>Closes a dial-lock puzzle.</summary>
public sealed class CryptographEndCommand : EventCommand
{
    /// <summary>The scene state is emptied when the script passes here.</summary>
    public bool Clear { get; init; }

    public override string ToString() => nameof(CryptographEndCommand);
}
