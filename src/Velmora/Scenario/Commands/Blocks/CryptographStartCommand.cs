namespace Velmora.Scenario.Commands.Blocks;

/// <summary>Opens a dial-lock puzzle; the commands up to <see cref="CryptographEnd"/> follow the answer.</summary>
public sealed class CryptographStartCommand : EventCommand
{
    /// <summary>Every lock has so many dials.</summary>
    public const int DialCount = 4;

    /// <summary>The character whose player enters the answer.</summary>
    public string CryptanalysisCharacter { get; init; } = "";

    /// <summary>The picture for the player who answers.</summary>
    public string CryptographImagePath { get; init; } = "";

    /// <summary>The picture for the other player.</summary>
    public string PartnerCryptographImagePath { get; init; } = "";

    /// <summary>The values on the dials.</summary>
    public IReadOnlyList<string> DialLockData { get; init; } = [];

    /// <summary>The answer, dial by dial.</summary>
    public IReadOnlyList<string> DialLockCode { get; init; } = [];

    /// <summary>Seconds to answer.</summary>
    public int TimeLimit { get; init; }

    public int LifeNum { get; init; }

    /// <summary>Played without waiting for the partner.</summary>
    public bool SoloPlay { get; init; }

    public List<CryptographHintCommand> Hints { get; } = [];

    public required CryptographEndCommand CryptographEnd { get; init; }

    public override string ToString() => nameof(CryptographStartCommand);
}
