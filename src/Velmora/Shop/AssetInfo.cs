/*
 * Keeps a number, its icon and a shop button in step with the account and the product list. OnWake
 * sets up all three, then OnFrame checks each frame and changes the display only when something
 * differs. In Manual mode the number comes from SetAssetNum after waking, while the button still
 * follows the product list.
 */
using System.Numerics;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.User;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;

namespace Velmora.Shop;

/// <summary>What the player has of rubies or tickets, beside a button that opens the shop where that sells any.</summary>
public sealed class AssetInfo : Component
{
    private const int LargestSpaced = 999;

    /// <summary>How much narrower the purse is without its button.</summary>
    private const float ButtonWidth = 52;

    /// <summary>
    /// Set only while the number is springing; OnClickAddAsset ignores clicks during that time.
    /// </summary>
    private Tween? pop;
    /// <summary>
    /// Null until the first number is shown, so that even an amount of 0 is written once.
    /// </summary>
    private int? shown;

    public enum SyncTimingType
    {
        /// <summary>Follows the account.</summary>
        Update = 0,

        /// <summary>Shows what it is told to.</summary>
        Manual = 1,
    }

    public SyncTimingType SyncTiming { get; set; }

    public SceneObject? AssetIconRuby { get; set; }

    public SceneObject? AssetIconTicket { get; set; }

    public Label? TextAssetNum { get; set; }

    public Button? BtnAssetAdd { get; set; }

    public bool IsRuby { get; set; } = true;

    public void SetRubyFlag(bool isRuby)
    {
        IsRuby = isRuby;
        AssetIconRuby!.IsActive = isRuby;
        AssetIconTicket!.IsActive = !isRuby;
    }

    /// <summary>Shows what the account says.</summary>
    public void UpdateParam()
    {
        UserStatus? status = UserDataManager.FindInstance()?.UserStatus;
        int amount = status?.Balance(IsRuby) ?? 0;
        if (amount != shown)
            Show(amount);
    }

    /// <summary>Shows a number; with the animation it springs up and settles within a second.</summary>
    public void SetAssetNum(int amount, bool animate = false, Action? onFinished = null)
    {
        pop?.Stop();
        pop = null;
        Show(amount);
        TextAssetNum!.Transform.LocalScale = Vector3.One;
        if (!animate)
        {
            onFinished?.Invoke();
            return;
        }

        pop = Tween.Value(TextAssetNum.SceneObject, 2, 1, 1, size => TextAssetNum.Transform.LocalScale = new Vector3(size), OnSettled, ease: Ease.Linear);

        void OnSettled()
        {
            // Cleared before the callback, so that a callback which starts another animation
            // doesn't lose the new tween.
            pop = null;
            onFinished?.Invoke();
        }
    }

    protected override void OnWake()
    {
        SetRubyFlag(IsRuby);
        UpdateParam();
        ShowWhetherSold();
        // Decided once on waking: the button stays dead if the waiting dialog is open at that
        // moment.
        BtnAssetAdd?.Interactable = !GlobalSceneManager.IsShowModal<ModalWaitingScenario>();
    }

    protected override void OnFrame()
    {
        if (SyncTiming is SyncTimingType.Update)
            UpdateParam();

        ShowWhetherSold();
    }

    private void Show(int amount)
    {
        shown = amount;
        TextAssetNum!.Text = $"{amount}";
        // 999 keeps its normal size, 1000 is fitted to the room.
        TextAssetNum.BestFit = amount > LargestSpaced;
    }

    private void ShowWhetherSold()
    {
        int group = IsRuby ? ShopProductData.Rubies : ShopProductData.Tickets;
        bool isSold = MasterDataManager.FindInstance()?.ShopProductResponseData.ProductList.Any(product => product.AssetGroupId == group) == true;
        // The widths below are changed relative to what they are, so they may only be touched when
        // the state flips; otherwise they would drift by 52 each frame.
        if (BtnAssetAdd is null || BtnAssetAdd.SceneObject.IsActive == isSold)
            return;

        // When the button appears, the purse grows by 52 and the number's right edge moves in by
        // 52; when it goes, both are undone.
        var change = new Vector2(isSold ? ButtonWidth : -ButtonWidth, 0);
        BtnAssetAdd.SceneObject.IsActive = isSold;
        TextAssetNum!.Layout.OffsetMax -= change;
        Layout.SizeOffset += change;
    }

    private void OnClickAddAsset()
    {
        if (pop is null)
            GlobalSceneManager.ShowShop(ModalAssetShop.Open(IsRuby));
    }
}
