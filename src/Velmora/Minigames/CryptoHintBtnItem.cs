using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Shop;

namespace Velmora.Minigames;

/// <summary>A hint in the list: open, or with its price.</summary>
public sealed class CryptoHintBtnItem : Component
{
    public Button? BtnHint { get; set; }

    public Label? TextHint { get; set; }

    /// <summary>Shown while the hint has to be bought.</summary>
    public FrameAssetNumber? Price { get; set; }

    public SceneObject? ImageOpenBtn { get; set; }

    /// <summary>Says that the partner would like this one.</summary>
    public Label? Wish { get; set; }

    public CryptographHintData HintData { get; private set; } = new();

    public LocalProductData? Product => MasterDataManager.GetLocalProduct(GameManager.Instance.CurrentEpisodeId, HintData.HintKey);

    public bool IsLock => UserDataManager.Instance.HasToBuy(Product);

    /// <param name="hint">What to show.</param>
    /// <param name="isEnable">False while an earlier hint has to be bought first.</param>
    public void SetParam(CryptographHintData hint, bool isEnable)
    {
        HintData = hint;
        TextHint!.Text = hint.Title;
        Price!.SceneObject.IsActive = IsLock;
        if (Product is { } product)
            Price.Show(product);

        ImageOpenBtn!.IsActive = !IsLock;
        BtnHint!.Interactable = isEnable;
    }

    protected override void OnFrame()
    {
        if (Wish!.SceneObject.IsActive == HintData.IsWished)
            return;

        Wish.SceneObject.IsActive = HintData.IsWished;
        Wish.Text = PartnerName.Fill(MasterDataManager.I18N("WISH_THIS"));
    }
}
