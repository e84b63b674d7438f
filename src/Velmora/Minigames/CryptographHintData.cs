using Velmora.Data.Master;
using Velmora.Multiplayer;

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

    /// <summary>What two who open the lock together have to ask each other for; see <see cref="CommonWish"/>.</summary>
    public int Wish => CommonWish.Hint + HintNo;

    /// <summary>The partner asks for this hint.</summary>
    public bool IsWished => GameManager.Instance.PartnerWish == Wish;

    public string Title => MasterDataManager.I18N(IsAnswer ? "KVS11_ANSWER" : $"KVS11_HINT{HintNo}");
}
