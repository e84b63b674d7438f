namespace Velmora.Minigames;

/// <summary>How an attempt at a dial lock went.</summary>
public sealed class CryptographAnswer
{
    /// <summary>The values as entered.</summary>
    public string InputData { get; set; } = "";
}
