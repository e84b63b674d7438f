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
using Velmora.Scenario.Running;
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

    private const float FadeSeconds = 1;

    /// <summary>Seconds in which somebody sees that there is a price now.</summary>
    private const float SurpriseSeconds = 0.5f;

    private static readonly GameOverEntryResponse NoPrices = new(0, 0, 0, 0);

    /// <summary>What the server has said of this game over; nothing before that.</summary>
    private GameOverEntryResponse? prices;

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

    /// <summary>For the server, a game over that was paid for is closed; it would open another one.</summary>
    private bool MustAskForPrices => prices is null && Game.IsServed && !Game.IsGameOverPaid;

    private static int PlovraId => Game.LoadedPlovraData?.PlovraId ?? 0;

    public override void ExecuteAfterOneFrame()
    {
        prices = null;
        Panel!.IsActive = false;
        Reason.SetText(GameManager.ReplaceTextTags(GetParameter<string>(GameUIManager.PARAM_REASON) ?? ""));
        SkipButton!.IsActive = GetParameter<int>(PARAM_SKIP_COMMANDID) > 0;
        GameUIManager.Instance.TextBoxHidden = true;
        StartTask(Appear());
    }

    /// <summary>A server that comes back says now what it costs to go on. Nobody should pay that unread, or not at all.</summary>
    protected override void OnFrame()
    {
        if (state is PageState.Ope && MustAskForPrices)
            StartTask(AskAgain());

        IEnumerator AskAgain()
        {
            state = PageState.Busy;
            yield return AskForPrices();
            yield return Wait.Seconds(SurpriseSeconds);
            state = PageState.Ope;
        }
    }

    private IEnumerator AskForPrices()
    {
        if (MustAskForPrices)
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

    private void OnClickContinue() => GoOn(
        PARAM_CONTINUE_COMMANDID, CommonWish.ContinueAfterGameOver, Costs.ContinueAssetGroupId, Costs.ContinueAssetNum, ApiManager.Instance.RequestGameOverContinue);

    private void OnClickSkip() => GoOn(
        PARAM_SKIP_COMMANDID, CommonWish.SkipAfterGameOver, Costs.SkipAssetGroupId, Costs.SkipAssetNum, ApiManager.Instance.RequestGameOverSkip, Game.ForgetLostWay);

    private void GoOn(
        string place, int wish, int assetGroup, int price, Func<GroupScenarioIdentity?, int, ServerAnswer> pay, Action? onPaid = null)
    {
        if (state is not PageState.Ope || !CanPay(assetGroup, price))
            return;

        state = PageState.Busy;
        StartTask(Restart(Math.Max(1, GetParameter<int>(place)), wish, pay, onPaid));
    }

    private IEnumerator Restart(int commandId, int wish, Func<GroupScenarioIdentity?, int, ServerAnswer> pay, Action? onPaid)
    {
        yield return AskPartner(wish);
        if (state is PageState.Ope)
            yield break;

        if (IsForSale)
            yield return Game.CarryOut(() => pay(Game.GroupScenarioIdentity, PlovraId), StayUnless);

        if (state is PageState.Ope)
            yield break;

        UserSaveData save = Game.LoadedSaveData!;
        if (!Game.IsSolo)
            Game.KeepReceipt(save);

        onPaid?.Invoke();
        save.CommandId = commandId;
        save.OpenEvents.Clear();
        Game.RestoreHistoryLog(commandId);
        GameManager.WriteData(save);
        if (!Game.IsSolo)
            Game.CopyToCommonPoint(save);

        // The place is sent with the next save, should the server not hear of it now.
        GroupSaveType type = PartnerLink.IsPair && PartnerLink.IsMaster ? GroupSaveType.GameOverHost : GroupSaveType.GameOver;
        if (Game.IsServed)
            yield return PageRequest.Wait(ApiManager.Instance.RequestGroupEpisodeSave(Game.GroupScenarioIdentity, type, save));

        Game.ResumeGame(commandId);
    }

    /// <summary>Two have to want the same. When they don't, the player can choose again.</summary>
    private IEnumerator AskPartner(int wish) => Game.AskPartner(wish, StayUnless);

    /// <summary>The player can choose again when it comes to nothing.</summary>
    private void StayUnless(bool isDone) => state = isDone ? PageState.Busy : PageState.Ope;

    private static bool CanPay(int assetGroup, int price)
    {
        UserStatus status = UserDataManager.Instance.UserStatus;
        bool isRuby = assetGroup == ShopProductData.Rubies;
        ServerLogContext.UseType = isRuby ? ServerLogContext.CurrencyType.Ruby : ServerLogContext.CurrencyType.Ticket;
        (ServerLogContext.GameOverRubyUse, ServerLogContext.GameOverTicketUse) = isRuby ? (price, 0) : (0, price);
        if (price <= (isRuby ? status.Ruby : status.Ticket))
            return true;

        GlobalSceneManager.ShowShop(ModalAssetShop.Open(isRuby, isNotEnough: true), showHeader: true);
        return false;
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
            [ModalMessage.PARAM_CALLBACK_CANCEL] = (Action)(() => { }),
        });
    }

    /// <summary>The story begins anew when it is next taken up.</summary>
    private IEnumerator GiveUp()
    {
        state = PageState.Busy;
        yield return AskPartner(CommonWish.NewGame);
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
}
