using Velmora.Data.Master;

namespace Velmora.Minigames;

/// <summary>A hint that can be bought during a dial lock.</summary>
public sealed class CryptographHintData
{
    /// <summary>The local product that prices the hint.</summary>
    public string HintKey { get; set; } = "";

    /// <summary>1 to 3.</summary>
    public int HintNo { get; set; }

    /// <summary>The hint tells the answer.</summary>
    public bool IsAnswer { get; set; }

    public string HintText { get; set; } = "";

    public string HintImagePath { get; set; } = "";

    public string Title => MasterDataManager.I18N(IsAnswer ? "KVS11_ANSWER" : $"KVS11_HINT{HintNo}");
}
