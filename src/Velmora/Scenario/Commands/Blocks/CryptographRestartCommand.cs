namespace Velmora.Scenario.Commands.Blocks;

/// <summary>Shows the enclosing dial-lock puzzle again.</summary>
public sealed class CryptographRestartCommand : EventCommand
{
    /// <summary>None outside any puzzle; the script then goes on.</summary>
    public CryptographStartCommand? CryptographStart { get; init; }

    public override string ToString() => nameof(CryptographRestartCommand);
}
