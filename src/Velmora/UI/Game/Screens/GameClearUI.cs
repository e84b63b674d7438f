using System.Collections;
using System.Numerics;
using Velmora.Audio;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.User;
using Velmora.Data.User.Answers;
using Velmora.Engine.Sound;
using Velmora.Engine.Tasks;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Keys;
using Velmora.Multiplayer;
using Velmora.Server;
using Velmora.Services;
using Velmora.Shop;
using Velmora.Shop.Reviews;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Game.Screens;

/// <summary>
/// Ends a chapter over its last picture: its name, what it has brought, and the next one. The way on is always the same button.
/// </summary>
public sealed class GameClearUI : HXUIGameComponent, GameClearDisplay
{
    private const int ChapterBeforeStoreReview = 4;

    /// <summary>Seconds that the player has nothing to do but wait for the partner.</summary>
    private const float PartnerSeconds = 30;

    private bool isTapped;

    public ScenarioInfo CurrentScenario { get; set; }

    public IReadOnlyList<ScenarioInfo> NextScenarios { get; set; } = [];

    /// <summary>What the player has, where the bonus flies to.</summary>
    public AssetInfo? Purse { get; set; }

    /// <summary>Says which chapter is meant, above its name.</summary>
    public Label? Caption { get; set; }

    public Label? Title { get; set; }

    public SceneObject? Bonus { get; set; }

    public Label? BonusNum { get; set; }

    /// <summary>Flies to the purse.</summary>
    public SceneObject? BonusRuby { get; set; }

    public SceneObject? BonusTicket { get; set; }

    public Button? WayOn { get; set; }

    /// <summary>What the way on costs.</summary>
    public FrameAssetNumber? Price { get; set; }

    /// <summary>Ends the chapter, whatever it has brought.</summary>
    public AudioClip? ClearSE { get; set; }

    [Transient]
    public Func<bool> IsPartnerWaiting { get; set; } = static () => false;

    [Transient]
    public Action? TellPartner { get; set; }

    /// <summary>True for stories whose chapters cost nothing.</summary>
    private static bool IsFree => GameManager.Instance.LoadedPlovraData is { IsFree: true };

    private static UserStatus Status => UserDataManager.Instance.UserStatus;

    private bool IsPartnerReady => TellPartner is null || IsPartnerWaiting();

    public override void Open()
    {
        base.Open();
        Bonus!.IsActive = WayOn!.SceneObject.IsActive = Price!.SceneObject.IsActive = false;
        Purse!.SceneObject.IsActive = !IsFree;
    }

    public void ClearEventStart(Action<ScenarioInfo> onFinished)
    {
        GameUIManager.Instance.TextBoxHidden = true;
        StartTask(EndChapter(onFinished));
    }

    public void GetTicketEventStart(int ticketNum, Action onFinished) => StartTask(TicketProcess(ticketNum, onFinished));

    private IEnumerator EndChapter(Action<ScenarioInfo> onFinished)
    {
        yield return EpisodeClearProcess();
        int tickets = 0;
        if (CanOfferVideo())
            yield return TicketAdBounusProcess(number => tickets = number);

        yield return TicketProcess(tickets, null);
        yield return NextEpisodeProcess();
        onFinished(NextScenarios.FirstOrDefault());
    }

    /// <summary>Celebrates the chapter, and hands out its rubies.</summary>
    private IEnumerator EpisodeClearProcess()
    {
        if (ClearSE is not null)
            AudioManager.Play(ClearSE, "GameClearSE", AudioManager.PlayMode.ONCE, AudioGroup.GroupType.SFX, 0);

        Show("KVS17_L27_CHAPTER_COMPLETE", CurrentScenario);
        ClearBonus bonus = UserDataManager.Instance.EpisodeClearBonusData;
        if (!string.IsNullOrEmpty(bonus.MatchingIdentifier) && bonus.AssetNum > 0)
            yield return HandOut(isRuby: bonus.AssetGroupId == ShopProductData.Rubies, bonus.AssetNum);
        else
            yield return Wait.Seconds(0.8f);

        // Who looks into the menu meanwhile finds there what was just won.
        FrameTask balance = AskForBalance();
        yield return WaitForTap("COMMON_NEXT_BUTTON");
        yield return balance;
    }

    private FrameTask AskForBalance() =>
        StartTask(ServerRetry.UntilAccepted(ApiManager.Instance.RequestUserStatus, GameManager.Instance.ChapterWayOut));

    private bool CanOfferVideo() =>
        !IsFree && UserDataManager.Instance.EpisodeClearVideoBonusData.AssetNum > 0 && AdManager.Instance.IsRewardedVideoAvailable();

    private static IEnumerator TicketAdBounusProcess(Action<int> onFinished)
    {
        ModalTicketBounusAd? offer = GlobalSceneManager.ShowModal<ModalTicketBounusAd>(ModalTemplateTable.TicketBonusAd);
        if (offer is null)
            yield break;

        offer.TicketNum = UserDataManager.Instance.EpisodeClearVideoBonusData.AssetNum;
        offer.OnFinished = (_, number) => onFinished(number);
        while (offer.Alive() is not null)
            yield return null;
    }

    private IEnumerator TicketProcess(int number, Action? onFinished)
    {
        if (number > 0)
        {
            InterfaceSound.Play("Reward");
            yield return HandOut(isRuby: false, number);
            FrameTask balance = AskForBalance();
            yield return WaitForTap("COMMON_NEXT_BUTTON");
            yield return balance;
        }

        onFinished?.Invoke();
    }

    /// <summary>Shows the next chapter until the player takes it and can pay for it.</summary>
    private IEnumerator NextEpisodeProcess()
    {
        if (CurrentScenario.ChapterId == ChapterBeforeStoreReview && ModalReviewStore.IsOpenPopup())
        {
            ModalReviewStore? question = GlobalSceneManager.ShowModal<ModalReviewStore>(ModalTemplateTable.ReviewStore);
            while (question.Alive() is not null)
                yield return null;
        }

        ScenarioInfo next = NextScenarios.FirstOrDefault();
        Bonus!.IsActive = false;
        Show("CHAPTER_NEXT", next);
        Purse!.SyncTiming = AssetInfo.SyncTimingType.Update;
        if (!IsFree)
            Purse.SetRubyFlag(isRuby: false);

        Price!.SceneObject.IsActive = !IsFree && next.AssetNum > 0;
        Price.SetRubyFlag(next.AssetType == ShopProductData.Rubies);
        Price.SetAssetNum(next.AssetNum);
        yield return TakeChapter(next);
        ServerLogContext.ResetGameOverReason();
        if (IsFree)
            yield break;

        bool isPaid = false;
        Purse.SyncTiming = AssetInfo.SyncTimingType.Manual;
        Purse.SetAssetNum(Math.Max(0, Status.Ticket - next.AssetNum), animate: true, () => isPaid = true);
        while (!isPaid)
            yield return null;
    }

    /// <summary>
    /// Waits until the player takes the next chapter, for which they need what it costs. Of two, both have to take it. The wish of each
    /// stays, so nobody has to press twice, or when the other one does. It also holds for whoever has given the friend that ticket since:
    /// the friend goes on, and the server takes what there is.
    /// </summary>
    private IEnumerator TakeChapter(ScenarioInfo next)
    {
        bool isTaken = false;
        while (!CanGoOn())
        {
            yield return WaitForTap("CHAPTER_BEGIN", isNeedless: CanGoOn);
            if (!isTaken && !IsFree && !ModalAssetShop.Require(isRuby: false, next.AssetNum))
                continue;

            isTaken = true;
            TellPartner?.Invoke();
            yield return WaitForPartner();
            if (IsPartnerReady)
                yield return WaitForPlayer();
            else
                TellThatPartnerIsSilent();
        }

        bool CanGoOn() => isTaken && IsPartnerReady;
    }

    private IEnumerator WaitForPartner()
    {
        if (IsPartnerReady)
            yield break;

        double end = Clock.RealTime + PartnerSeconds;
        ModalWaitingScenario? notice = ModalWaitingScenario.Show(ModalWaitingScenario.Visibility.Invisible, PartnerSeconds);
        while (!IsPartnerReady && Clock.RealTime < end)
            yield return null;

        notice.Alive()?.Hide();
    }

    /// <summary>The player may have opened something while the partner took their time.</summary>
    private static IEnumerator WaitForPlayer()
    {
        GlobalSceneManager.CallPlayerBack();
        while (!GameUIManager.Instance.IsMenuEnd)
            yield return null;
    }

    private static void TellThatPartnerIsSilent() => ModalMessage.Show(
        PartnerAway.Explanation ?? PartnerName.Fill(MasterDataManager.I18N("KVS18_DLG_2_MESSAGE")),
        MasterDataManager.I18N("KVS18_DLG_2_TITLE"),
        onOk: null,
        onCancel: null)?.GivesWay = true;

    private void Show(string caption, ScenarioInfo chapter)
    {
        Caption.SetText(string.Format(MasterDataManager.I18N(caption), chapter.ChapterId));
        Title.SetText(chapter.ChapterName);
        Title!.SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = 0;
        Tween.Alpha(Title.SceneObject, 1, 0.5f);
    }

    /// <summary>Shows what was won, and lets it fly into the purse, which counts it.</summary>
    private IEnumerator HandOut(bool isRuby, int number)
    {
        Purse!.SceneObject.IsActive = true;
        Purse.SetRubyFlag(isRuby);
        Purse.UpdateParam();
        Purse.SyncTiming = AssetInfo.SyncTimingType.Manual;
        BonusRuby!.IsActive = isRuby;
        BonusTicket!.IsActive = !isRuby;
        BonusNum.SetText($"x{number}");
        Bonus!.IsActive = true;
        yield return Wait.Seconds(1);

        Transform prize = (isRuby ? BonusRuby : BonusTicket).Transform;
        Transform purse = (isRuby ? Purse.AssetIconRuby : Purse.AssetIconTicket)!.Transform;
        SceneObject flying = prize.SceneObject.Clone(SceneObject);
        Vector3 start = prize.Position;
        Vector3 end = purse.Position;
        yield return Tween.Value(
            flying,
            0,
            1,
            0.8f,
            part =>
            {
                flying.Transform.Position = Vector3.Lerp(start, end, part);
                flying.Transform.LocalScale = new Vector3(1 - (0.6f * part));
            },
            ease: Ease.InOutQuad);
        flying.Destroy();

        bool isCounted = false;
        Purse.SetAssetNum(Status.Balance(isRuby) + number, animate: true, () => isCounted = true);
        while (!isCounted)
            yield return null;
    }

    /// <param name="label">What the tap does.</param>
    /// <param name="isNeedless">Says when the way is open without a tap.</param>
    private IEnumerator WaitForTap(string label, Func<bool>? isNeedless = null)
    {
        WayOn!.SceneObject.Child<Label>("Label").SetText(MasterDataManager.I18N(label));
        WayOn.SceneObject.IsActive = true;
        // Whoever turns pages with a key must not pay by the way.
        WayOn.Keys = Price!.SceneObject.IsActive ? ControlKeys.Aside : ControlKeys.WayOn;
        isTapped = false;
        while (!isTapped && isNeedless?.Invoke() != true)
            yield return null;

        WayOn.SceneObject.IsActive = false;
    }

    private void OnClickNext() => isTapped = true;

    private void OnInGameMenu() => ModalCommonMenu.Show();
}
