using Velmora.Audio;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Templates;
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Services;
using Velmora.Shop;
using Velmora.UI.Framework.Managers;
using Velmora.Wire;

namespace Velmora.Tests.Shop;

public sealed class ShopTests : EngineTest
{
    public ShopTests()
    {
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        Steps(10);
        UserDataManager.Instance.ResponseAdConfig(WireValue.Map(("is_admob_enabled", true), ("is_secondary_enabled", false)));
    }

    [Theory]
    [InlineData("seen", "earned, gone")]
    [InlineData("skipped", "gone")]
    [InlineData("scene left", "gone")]
    public void However_a_pause_ends_the_sound_comes_back(string end, string expected)
    {
        List<string> told = [];
        AdManager.Instance.ShowRewardedVideo(() => told.Add("earned"), () => told.Add("failed"), () => told.Add("gone"));
        Steps(64);
        Assert.True(AudioManager.GetMute());
        Assert.True(GlobalSceneManager.IsBehindDialog);
        Assert.False(AdManager.Instance.IsRewardedVideoAvailable());

        if (end == "seen")
            Steps(64 * 10);
        else if (end == "skipped")
            Scenes.Find<ModalRewardedVideo>()!.Close();
        else
            GlobalSceneManager.LoadScene(SceneNames.Game);

        Steps(64);
        Assert.Equal(expected, string.Join(", ", told));
        Assert.False(AudioManager.GetMute());
    }

    [Fact]
    public void The_offer_behind_a_chapter_leaves_after_its_video()
    {
        (int, int)? given = null;
        ModalTicketBounusAd offer = GlobalSceneManager.ShowModal<ModalTicketBounusAd>(ModalTemplateTable.TicketBonusAd)!;
        offer.OnFinished = (group, number) => given = (group, number);
        Steps(64);
        Tap(((LayoutTransform)offer.SceneObject.Child<Button>("Watch")!.Transform).ScreenRect.Center);
        Steps(64 * 11);
        Assert.True(offer.Alive() is null);
        Assert.Equal((0, 0), given);
    }

    [Fact]
    public void Without_the_servers_leave_there_is_no_video()
    {
        UserDataManager.Instance.ResponseAdConfig(WireValue.Map(("is_admob_enabled", false), ("is_secondary_enabled", false)));
        string told = "";
        AdManager.Instance.ShowRewardedVideo(() => told = "earned", () => told = "failed", () => told = "gone");
        Assert.Equal("failed", told);
    }

    [Fact]
    public void The_list_of_endings_tells_of_another_story_that_can_be_opened()
    {
        List<string> opened = [];
        Browser.Opener = page => { opened.Add(page.AbsoluteUri); return true; };
        UserDataManager.Instance.ResponseAdURL(WireValue.Map(("plovras", WireValue.List([Banner("", 5), Banner("bit", 0), Banner("last", 0)]))));
        UIManager.ChangeWindow("Windows/EndingListPage");
        Steps(64);

        AdItem shelf = Scenes.Find<AdItem>()!;
        Assert.True(shelf.Banner!.IsActiveInTree);
        Assert.Equal("About bit", shelf.Title!.Text);
        Assert.Equal(40, ((LayoutTransform)shelf.Banner.Child<Image>("Link")!.Transform).Size.X);
        Tap(((LayoutTransform)shelf.Banner.Transform).ScreenRect.Center);
        Assert.Equal("https://example.org/bit", Assert.Single(opened));

        UserDataManager.Instance.ResponseAdURL(WireValue.Map(("plovras", WireValue.List(Array.Empty<WireValue>()))));
        shelf.Init();
        Assert.False(shelf.Banner.IsActive);

        static WireValue Banner(string package, int weight) => WireValue.Map(
            ("title_key", $"About {package}"), ("detail_key", "Somebody comes to put out a light that nobody uses."), ("image", ""), ("package_name", package),
            ("url", $"https://example.org/{package}"), ("at", WireValue.List(Array.Empty<WireValue>())), ("weight", weight));
    }

    /// <summary>An author writes a sentence or two, which no line of the banner holds.</summary>
    [Fact]
    public void What_another_story_says_of_itself_squeezes_nothing_else_on_its_banner()
    {
        UserDataManager.Instance.ResponseAdURL(WireValue.Map(("plovras", WireValue.List([WireValue.Map(
            ("title_key", "The Kitchen"), ("url", "https://example.org/"), ("weight", 1),
            ("detail_key", "Four people, one kitchen and a winter without a ferry. You need a friend for it, a telephone and about an hour."))]))));
        UIManager.ChangeWindow("Windows/EndingListPage");
        Steps(64);

        AdItem shelf = Scenes.Find<AdItem>()!;
        Assert.Equal(new(40, 40), shelf.Banner!.Child<Image>("Link")!.Layout.Size);
        Assert.True(shelf.Title!.Layout.Size.Y >= shelf.Title.PreferredHeight);
    }

    [Fact]
    public void The_shop_shows_one_shelf_at_a_time_and_leaves_dialogs_as_they_were()
    {
        MasterDataManager.Instance.ResponseShopProductList(WireValue.List(
        [
            Product(1, group: 2, number: 100, bonus: 20),
            Product(2, group: 3, number: 5, bonus: 0),
            Product(3, group: 2, number: 500, bonus: 0),
        ]));
        GlobalSceneManager.ShowShop(ModalAssetShop.Open(isRuby: true));
        Steps(4);
        Assert.Equal(["x120", "x500"], Rows());

        Scenes.Find<ModalAssetShop>()!.TabTicket!.IsChecked = true;
        Steps(4);
        Assert.Equal(["x5"], Rows());

        Assert.Equal(GlobalSceneManager.ModalHidingOverride.FALSE, GlobalSceneManager.OverrideBackHidingModals);
        GlobalSceneManager.LoadScene(SceneNames.Game);
        Steps(20);
        Assert.Equal(GlobalSceneManager.ModalHidingOverride.DISABLED, GlobalSceneManager.OverrideBackHidingModals);
    }

    [Theory]
    [InlineData("5", true)]
    [InlineData("0", false)]
    public void The_shop_promises_new_tickets_only_where_they_come(string most, bool isPromised)
    {
        MasterDataManager.Instance.ResponseConstantList(WireValue.Map(("free_tickets", most)));
        GlobalSceneManager.ShowShop(ModalAssetShop.Open(isRuby: false));
        Steps(64);
        Assert.Equal(isPromised, Scenes.Find<ModalAssetShop>()!.EmptyNote!.Text.Contains("new ones come"));
    }

    [Fact]
    public void The_log_knows_whether_the_player_came_to_the_shop_out_of_need()
    {
        GlobalSceneManager.ShowShop(ModalAssetShop.Open(isRuby: true, isNotEnough: true));
        Assert.Equal(ServerLogContext.PurchaseSituation.EventAlart, ServerLogContext.IsSituation);
        GlobalSceneManager.ShowShop(ModalAssetShop.Open(isRuby: true));
        Assert.Equal(ServerLogContext.PurchaseSituation.Menu, ServerLogContext.IsSituation);
    }

    [Fact]
    public void A_long_number_fits_into_the_purse_also_when_it_was_just_won()
    {
        AssetInfo purse = Resources.Load<Template>("Prefabs/Widgets/Purse")!.Instantiate(UIManager.Instance.AnnounceLayer).GetComponent<AssetInfo>()!;
        UserDataManager.Instance.UserStatus.Ruby = 1005;
        purse.SetAssetNum(1005);
        Steps(4);
        Assert.True(purse.TextAssetNum!.BestFit);
    }

    private static WireValue Product(int id, int group, int number, int bonus) =>
        WireValue.List(new WireValue[] { id, group, "", "", "", "€ 1", number, bonus, false });

    private static IEnumerable<string> Rows() => Scenes.FindAll<AssetShopProductItem>().Select(row => row.TextAssetNum!.Text);
}
