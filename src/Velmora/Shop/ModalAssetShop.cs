using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Layout;
using Velmora.Server;
using Velmora.Services;
using Velmora.UI.Framework;

namespace Velmora.Shop;

/// <summary>The shop: what there is of rubies and of tickets. What opens over it does not hide it.</summary>
public sealed class ModalAssetShop : HXUIModal
{
    /// <summary>The list to begin with, "ruby" or "ticket".</summary>
    private const string PARAM_TAB = "tab";

    /// <summary>Given when the player could not pay for something: a notice says so.</summary>
    private const string PARAM_NOT_ENOUGH = "not_enough";

    private static ModalAssetShop? instance;

    private int shownGroup;

    public Toggle? TabRuby { get; set; }

    public Toggle? TabTicket { get; set; }

    public SceneObject? Content { get; set; }

    /// <summary>The row that is copied for each product.</summary>
    public AssetShopProductItem? ProductItem { get; set; }

    /// <summary>Pictures for the rows of rubies, from the first on. The others keep the picture of their template.</summary>
    public List<Sprite> RubyIcons { get; set; } = [];

    public List<Sprite> TicketIcons { get; set; } = [];

    /// <summary>Tells while a list is empty how players come by what it would sell.</summary>
    public Label? EmptyNote { get; set; }

    /// <summary>Keeps the dialog's size from list to list, unless there is nothing in any.</summary>
    public LayoutElement? ShelfRoom { get; set; }

    public AssetShopToastPopup? ToastPopup { get; set; }

    /// <summary>What the shop is opened with.</summary>
    public static UIParameters Open(bool isRuby, bool isNotEnough = false)
    {
        var parameters = new UIParameters { [PARAM_TAB] = isRuby ? "ruby" : "ticket" };
        if (isNotEnough)
            parameters[PARAM_NOT_ENOUGH] = "";

        return parameters;
    }

    /// <summary>Says whether the player can pay a price now. Whoever has too little is led to the shop.</summary>
    public static bool Require(bool isRuby, int price)
    {
        if (UserDataManager.Instance.UserStatus.Balance(isRuby) >= price)
            return true;

        GlobalSceneManager.ShowShop(Open(isRuby, isNotEnough: true));
        return false;
    }

    public Sprite? GetRubyIcon(int index) => RubyIcons.ElementAtOrDefault(index);

    public Sprite? GetTicketIcon(int index) => TicketIcons.ElementAtOrDefault(index);

    public override void Init()
    {
        if (instance != this)
            instance.Alive()?.Hide();

        instance = this;
        ServerLogContext.IsSituation = Data.ContainsKey(PARAM_NOT_ENOUGH)
            ? ServerLogContext.PurchaseSituation.EventAlart
            : ServerLogContext.PurchaseSituation.Menu;
        GlobalSceneManager.OverrideBackHidingModals = GlobalSceneManager.ModalHidingOverride.FALSE;
        ProductItem!.SceneObject.IsActive = false;
        ToastPopup!.SceneObject.IsActive = false;
        EmptyNote!.SceneObject.IsActive = false;
    }

    public override void ExecuteAfterOneFrame()
    {
        if (MasterDataManager.FindInstance()?.ShopProductResponseData.ProductList is not { Count: > 0 } && ApiManager.FindInstance() is { } server)
            StartTask(Load(server));
        else
            ShowFirstTab();
    }

    private IEnumerator Load(ApiManager server)
    {
        yield return PageRequest.Wait(server.RequestShopProduct());
        ShowFirstTab();
    }

    protected override void OnDestroyed()
    {
        if (instance != this)
            return;

        instance = null;
        GlobalSceneManager.OverrideBackHidingModals = GlobalSceneManager.ModalHidingOverride.DISABLED;
    }

    private void ShowFirstTab()
    {
        if (IsDestroyed || IsClosing)
            return;

        bool isRuby = Data.GetValueOrDefault(PARAM_TAB) is not "ticket";
        (isRuby ? TabRuby : TabTicket)!.IsChecked = true;
        LoadListItem(isRuby ? ShopProductData.Rubies : ShopProductData.Tickets);
        if (Data.ContainsKey(PARAM_NOT_ENOUGH))
            ToastPopup!.Open(MasterDataManager.I18N(isRuby ? "KVS17_NOT_ENOUGH_RUBIES" : "KVS17_NOT_ENOUGH_TICKETS"));
    }

    private void OnTab()
    {
        if (shownGroup != 0)
            LoadListItem(TabRuby!.IsChecked ? ShopProductData.Rubies : ShopProductData.Tickets);
    }

    private void OnClickRuby() => TabRuby!.IsChecked = true;

    private void OnClickTicket() => TabTicket!.IsChecked = true;

    private void LoadListItem(int group)
    {
        if (group == shownGroup)
            return;

        shownGroup = group;
        ServerLogSender.SendMenuSelect(
            group == ShopProductData.Rubies ? ServerLogSender.SelectKind.PurchaseRuby : ServerLogSender.SelectKind.PurchaseTicket);

        Content!.DestroyChildren();
        IReadOnlyList<ShopProductData> all = MasterDataManager.FindInstance()?.ShopProductResponseData.ProductList ?? [];
        ShopProductData[] products = [.. all.Where(product => product.AssetGroupId == group)];
        foreach ((int index, ShopProductData product) in products.Index())
        {
            HXUIManager.LoadUIBase(ProductItem!.SceneObject, Content, new()
            {
                [AssetShopProductItem.PARAM_PRODUCT] = product,
                [AssetShopProductItem.PARAM_ICON] = group == ShopProductData.Rubies ? GetRubyIcon(index) : GetTicketIcon(index),
            });
        }

        EmptyNote!.SceneObject.IsActive = products.Length == 0;
        EmptyNote.SetText(MasterDataManager.I18N(
            group == ShopProductData.Rubies ? "SHOP_NO_RUBIES"
            : MasterDataManager.GetIntConstant("free_tickets", 1) > 0 ? "SHOP_NO_TICKETS"
            : "SHOP_NO_TICKETS_EVER"));
        if (all.Count == 0)
            ShelfRoom!.Height = null;
    }
}
