using System.Collections;
using Velmora.Audio;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.User;
using Velmora.Engine.Sound;
using Velmora.Engine.Tasks;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Keys;
using Velmora.Multiplayer;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Services;
using Velmora.Shop;
using Velmora.Stage;
using Velmora.UI.Dialogs;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Game.Screens;

/// <summary>
/// A story is lost. It can be taken up again at a check point before, or for more behind what went wrong, or be given up. The page
/// opens in the dark and lets the last picture come back without its colours.
/// </summary>
public sealed class GameOverPageWindow : StoryPageWindow
{
    /// <summary>The command to go on from; 0 for none.</summary>
    public const string PARAM_CONTINUE_COMMANDID = "continue_commandid";

    /// <summary>The command behind what went wrong; 0 for none.</summary>
    public const string PARAM_SKIP_COMMANDID = "skip_commandid";

    /// <summary>What went wrong, in a line; may be empty.</summary>
    public const string PARAM_REASON = "reason";

    private const float FadeSeconds = 1;

    /// <summary>Seconds in which somebody sees that there is a price now.</summary>
    private const float SurpriseSeconds = 0.5f;

    private static readonly GameOverEntryResponse NoPrices = new(0, 0, 0, 0);

    /// <summary>What the server has said of this game over; nothing before that.</summary>
    private GameOverEntryResponse? prices;

    /// <summary>The player has come back with the partner, and has paid before.</summary>
    private bool isPaid;

    private PageState state;

    private enum PageState
    {
        /// <summary>Something is on its way, and no button counts.</summary>
        Busy,

        /// <summary>The player may choose.</summary>
        Ope,
    }

    public SceneObject? Panel { get; set; }

    /// <summary>Says what went wrong.</summary>
    public Label? Reason { get; set; }

    public SceneObject? Purses { get; set; }

    public SceneObject? SkipButton { get; set; }

    public FrameAssetNumber? ContinuePrice { get; set; }

    public FrameAssetNumber? SkipPrice { get; set; }

    public AudioClip? GameOverSound { get; set; }

    private static GameManager Game => GameManager.Instance;

    /// <summary>What has a price has it also while nobody can take it.</summary>
    private static bool IsForSale => Game.IsServed || (NetworkManager.IsServerLeft && Game.LoadedPlovraData is { PlovraId: > 0, IsFree: false });

    /// <summary>Where chapters are free, going on is too.</summary>
    private GameOverEntryResponse Costs => prices is null || Game.LoadedPlovraData is { IsFree: true } ? NoPrices : prices;

    private bool MustAskForPrices => prices is null && Game.IsServed;

    private static int PlovraId => Game.LoadedPlovraData?.PlovraId ?? 0;

    private WayOn Again => new(
        Math.Max(1, GetParameter<int>(PARAM_CONTINUE_COMMANDID)), CommonWish.ContinueAfterGameOver, ApiManager.Instance.RequestGameOverContinue);

    private WayOn Ahead => new(
        Math.Max(1, GetParameter<int>(PARAM_SKIP_COMMANDID)), CommonWish.SkipAfterGameOver, ApiManager.Instance.RequestGameOverSkip);

    /// <summary>The way that the player had chosen when the game ended; none when the server knows all.</summary>
    private WayOn? Ordered => Game.OrderedWayOn is > 0 and var commandId ? new[] { Again, Ahead }.FirstOrDefault(way => way.CommandId == commandId) : null;

    public override void ExecuteAfterOneFrame()
    {
        prices = null;
        Panel!.IsActive = false;
        Reason.SetText(GameManager.ReplaceTextTags(GetParameter<string>(PARAM_REASON) ?? ""));
        SkipButton!.IsActive = GetParameter<int>(PARAM_SKIP_COMMANDID) > 0;
        GameUIManager.Instance.TextBoxHidden = true;
        StartTask(Game is { IsSolo: true, IsServed: true } && Ordered is { } order ? GoOnAsOrdered(order) : Appear());
    }

    /// <summary>
    /// A server that comes back says now what it costs to go on. Nobody should pay that unread, or not at all, or again when it was
    /// ordered before.
    /// </summary>
    protected override void OnFrame()
    {
        if (state is not PageState.Ope || !MustAskForPrices || !GameUIManager.Instance.IsMenuEnd)
            return;

        state = PageState.Busy;
        StartTask(Game.IsSolo && Ordered is { } order ? GoOnAsOrdered(order) : AskAgain());

        IEnumerator AskAgain()
        {
            yield return AskForPrices();
            yield return Wait.Seconds(SurpriseSeconds);
            state = PageState.Ope;
        }
    }

    private IEnumerator AskForPrices()
    {
        isPaid = Game.IsGameOverPaid;
        if (isPaid)
        {
            // The server may not have heard of it. Whatever the two choose now, this is what the player has agreed to.
            if (Ordered is { } order)
                yield return PayOrder(order);

            // It has closed this game over, and would open another one.
            prices = NoPrices;
        }
        else if (MustAskForPrices)
        {
            FrameTask? entry = null;
            entry = StartTask(ServerRetry.UntilAccepted(
                () => ApiManager.Instance.RequestGameOverEntry(Game.GroupScenarioIdentity, PlovraId),
                answer => prices = answer,
                Game.FindWayOut(ReadOffline, Game.BackToHome)));
            yield return GlobalSceneManager.Busily(entry);

            void ReadOffline()
            {
                AppManager.Instance.LeaveServer();
                entry!.Stop();
            }
        }

        ShowCosts();
    }

    private IEnumerator Appear()
    {
        yield return AskForPrices();
        foreach (CameraManager.CameraType layer in (CameraManager.CameraType[])
            [CameraManager.CameraType.BACKGROUND, CameraManager.CameraType.CHARACTER, CameraManager.CameraType.FOREGROUND])
            CameraManager.Instance.EffectOn(layer, CameraManager.EffectType.GRAY, exclusive: true);

        if (GameOverSound is not null)
            AudioManager.Play(GameOverSound, "ui_se", AudioManager.PlayMode.ADD, AudioGroup.GroupType.SFX, 0);

        if (GameUIManager.Instance.FadeScreen.Alive() is { } curtain)
        {
            curtain.Fade(FadeScreenUI.FadeType.IN, FadeSeconds, null, FadeScreenUI.FadeColor.BLACK);
            yield return Wait.Seconds(FadeSeconds);
        }

        Panel!.IsActive = true;
        state = PageState.Ope;
    }

    private void ShowCosts()
    {
        Show(ContinuePrice!, Costs.ContinueAssetGroupId, Costs.ContinueAssetNum);
        Show(SkipPrice!, Costs.SkipAssetGroupId, Costs.SkipAssetNum);
        Purses!.IsActive = Costs.ContinueAssetNum > 0 || (SkipButton!.IsActive && Costs.SkipAssetNum > 0);

        static void Show(FrameAssetNumber label, int group, int number)
        {
            label.SceneObject.IsActive = number > 0;
            label.SetRubyFlag(group == ShopProductData.Rubies);
            label.SetAssetNum(number);

            // Whoever turns pages with a key must not pay by the way.
            label.SceneObject.GetComponentInParents<Button>()?.Keys = number > 0 ? ControlKeys.Aside : ControlKeys.Choice;
        }
    }

    private void OnClickContinue() => Choose(Again, Costs.ContinueAssetGroupId, Costs.ContinueAssetNum);

    private void OnClickSkip() => Choose(Ahead, Costs.SkipAssetGroupId, Costs.SkipAssetNum);

    private void Choose(WayOn way, int assetGroup, int price)
    {
        if (state is not PageState.Ope || MustAskForPrices || !RequirePrice(assetGroup, price))
            return;

        state = PageState.Busy;
        StartTask(GoOn(way));
    }

    private IEnumerator GoOn(WayOn way)
    {
        yield return AskPartner(way.Wish);
        if (state is PageState.Ope)
            yield break;

        if (IsForSale && !isPaid)
        {
            // Without the server nothing is ordered, and what was before still counts.
            bool isOrdering = Game.IsServed;
            if (isOrdering)
                Game.OrderWayOn(way.CommandId);

            yield return Game.CarryOut(() => Pay(way), StayUnless);
            if (isOrdering && state is PageState.Ope)
                Game.CancelWayOn();
        }

        if (state is not PageState.Ope)
            yield return Game.GoOnAfterGameOver(way.CommandId, way.IsPassingOver);
    }

    /// <summary>Goes on where the player had chosen to when the game ended.</summary>
    private IEnumerator GoOnAsOrdered(WayOn order)
    {
        yield return PayOrder(order);
        yield return Game.GoOnAfterGameOver(order.CommandId, order.IsPassingOver);
    }

    private static IEnumerator PayOrder(WayOn order) =>
        GlobalSceneManager.Busily(ServerRetry.UntilAccepted(() => Pay(order), Game.FindWayOut(readOn: null, Game.BackToHome)));

    private static ServerAnswer Pay(WayOn way) => way.Pay(Game.GroupScenarioIdentity, PlovraId);

    /// <summary>Two have to want the same. When they don't, the player can choose again.</summary>
    private IEnumerator AskPartner(int wish) => Game.AskPartner(wish, StayUnless);

    /// <summary>The player can choose again when it comes to nothing.</summary>
    private void StayUnless(bool isDone) => state = isDone ? PageState.Busy : PageState.Ope;

    /// <summary>Whoever has too little is led to the shop. The server's log hears of the price in any case.</summary>
    private static bool RequirePrice(int assetGroup, int price)
    {
        bool isRuby = assetGroup == ShopProductData.Rubies;
        ServerLogContext.UseType = isRuby ? ServerLogContext.CurrencyType.Ruby : ServerLogContext.CurrencyType.Ticket;
        (ServerLogContext.GameOverRubyUse, ServerLogContext.GameOverTicketUse) = isRuby ? (price, 0) : (0, price);
        return ModalAssetShop.Require(isRuby, price);
    }

    private void OnClickTitleBack()
    {
        if (state is not PageState.Ope)
            return;

        ModalMessage.Show(new()
        {
            [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("KVS14_G01_DLG_9_TITLE"),
            [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N("KVS14_G01_DLG_9_DESC"),
            [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("KVS14_G01_DLG_9_BUTTON_OK"),
            [ModalMessage.PARAM_IS_FAREWELL] = true,
            [ModalMessage.PARAM_CALLBACK_OK] = (Action)(() => StartTask(GiveUp())),
            [ModalMessage.PARAM_CALLBACK_CANCEL] = ModalMessage.JustClose,
        });
    }

    /// <summary>The story begins anew when it is next taken up.</summary>
    private IEnumerator GiveUp()
    {
        state = PageState.Busy;
        yield return AskPartner(CommonWish.GiveUpAfterGameOver);
        if (state is PageState.Ope)
            yield break;

        UserSaveData save = Game.LoadedSaveData!;
        if (Game.IsServed)
            yield return Game.CarryOut(() => ApiManager.Instance.RequestGameOverRestart(Game.GroupScenarioIdentity, PlovraId, save.EpisodeId), StayUnless);

        if (state is PageState.Ope)
            yield break;

        GameManager.ForgetPlace(save);
        Game.BackToHome();
    }

    private void OnClickMenu()
    {
        if (state is PageState.Ope)
            ModalCommonMenu.Show();
    }

    /// <summary>A way on after a game over.</summary>
    /// <param name="CommandId">Where it leads.</param>
    /// <param name="Wish">What two players have to agree on.</param>
    /// <param name="Pay">Tells the server, which takes the price.</param>
    private sealed record WayOn(int CommandId, int Wish, Func<GroupScenarioIdentity?, int, ServerAnswer> Pay)
    {
        /// <summary>It leads past what went wrong.</summary>
        public bool IsPassingOver => Wish == CommonWish.SkipAfterGameOver;
    }
}
