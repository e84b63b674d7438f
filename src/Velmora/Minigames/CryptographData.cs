namespace Velmora.Minigames;

/// <summary>What one attempt at a dial lock needs.</summary>
public sealed class CryptographData
{
    /// <summary>This player turns the dials; else they watch the partner do it.</summary>
    public bool IsInputPerson { get; set; }

    public string CryptographImagePath { get; set; } = "";

    /// <summary>The values that every dial steps through.</summary>
    public List<string> DiallockData { get; set; } = [];

    /// <summary>The right value of each dial, with commas between.</summary>
    public string DiallockCode { get; set; } = "";

    /// <summary>Tries left. The attempt takes one away when it fails.</summary>
    public int LifeCurrent { get; set; }

    /// <summary>0 when wrong answers cost nothing.</summary>
    public int LifeMax { get; set; }

    /// <summary>Below 1 there is no limit.</summary>
    public int TimeLimitSec { get; set; }

    public List<CryptographHintData> HintDataList { get; set; } = [];

    /// <summary>Nothing of the attempt is told to the partner.</summary>
    public bool IsSoloPlay { get; set; }
}
