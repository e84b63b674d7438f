using Velmora.Audio;
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Keys;
using Velmora.Minigames;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Running;
using Velmora.Services;
using Velmora.Shop;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Widgets.Paging;
using Velmora.UI.Game.Hud;

namespace Velmora.UI.Game.Choice;

/// <summary>
/// Shows the options of a choice, and says what the player takes. Whoever opened the page decides what comes of it, and hides it.
/// </summary>
public class ChoiceSelectPageWindow : StoryPageWindow, IKeyHandler
{
    public const string PARAM_CHOICE = "ChoiceStartCommand";
    public const string PARAM_ANSWER_TYPE = "AnswerType";
    public const string PARAM_IS_FIRST_TIME = "IsFirstTime";
    public const string PARAM_CURRENT_LIFE = "CurrentLife";

    /// <summary>Where the options lead that were taken before: to the command behind each.</summary>
    public const string PARAM_SELECTED_IDS = "SelectedChoiceCommandIdList";

    /// <summary>What fits on a page: an option with a picture takes two units, any other one.</summary>
    private const int PageUnits = 8;

    /// <summary>Room below the options for the way to the other pages.</summary>
    private const float PageItemHeight = 96;

    private readonly List<ChoicePageItem> pages = [];
    private ChoiceStartCommand? choice;
    private PlayType answerType;
    private bool isHelpPending;
    private ChoiceBtnItem? taken;
    private bool isCounting;
    private bool isTimeUp;

    /// <summary>
    /// Hears the id of the option that the player takes, <see cref="ChoiceStep.Abort"/> when the time is up, and
    /// <see cref="ChoiceStep.ReadOn"/> from whoever reads on without any.
    /// </summary>
    public Action<int>? OnAnswer { get; set; }

    public CryptoLifeGaugeItem? LifeGauge { get; set; }

    public CryptoTimeIsUpItem? TimeIsUpBanner { get; set; }

    /// <summary>Shown when an option costs something.</summary>
    public AssetInfo? AssetInfo { get; set; }

    /// <summary>Dims the story behind the options.</summary>
    public SceneObject? Shade { get; set; }

    /// <summary>Takes its place where the choice leaves the story in sight.</summary>
    public SceneObject? ChoiceBackgroundImage { get; set; }

    public ScrollRectSnap? PageScroller { get; set; }

    /// <summary>The strip of pages.</summary>
    public SceneObject? AnswersContent { get; set; }

    /// <summary>Shown when there are several pages.</summary>
    public SceneObject? PageItemRoot { get; set; }

    public Label? PageNumText { get; set; }

    private List<int> TakenBefore => GetParameter<List<int>>(PARAM_SELECTED_IDS) ?? [];

    public override void Open()
    {
        base.Open();
        choice = GetParameter<ChoiceStartCommand>(PARAM_CHOICE) ?? throw new InvalidOperationException($"{this} needs a choice.");
        answerType = GetParameter<PlayType>(PARAM_ANSWER_TYPE);
        ServerLogContext.ChoicePlayType = answerType;

        Shade!.IsActive = !choice.UseBackground;
        ChoiceBackgroundImage!.IsActive = choice.UseBackground;
        AddOptions();
        SetupPages();
        SetupLifeGauge();
        if (GameManager.Instance.IsSolo || answerType is PlayType.SoloNoSync)
            StartCountdown();

        InterfaceSound.Play("Choice");
    }

    public override void OnFinal()
    {
        base.OnFinal();
        GameUIManager.FindInstance()?.GameEventTimer.Alive()?.Timer?.OnTimeIsUp.Remove(OnTimeIsUp);
    }

    /// <summary>Lets the time run, once. A choice that is shown again goes on with what is left.</summary>
    public void StartCountdown()
    {
        if (choice is not { TimeLimit: > 0 } || isCounting)
            return;

        isCounting = true;
        ServerLogContext.ChoiceTimeLimit = 1;
        ServerLogContext.TargetTime = choice.TimeLimit;
        if (GameUIManager.Instance.GameEventTimer.Alive() is { } timer)
            timer.Join(choice.TimeLimit, timer.ChoiceSelectRoot, OnTimeIsUp);
    }

    /// <summary>Shows the option that the partner took for both.</summary>
    public virtual void OnChoiceByPartner(int choiceCommandId)
    {
        foreach ((int index, ChoicePageItem page) in pages.Index())
        {
            if (page.ChoiceBtnList.Find(button => button.CommandId == choiceCommandId) is not { } button)
                continue;

            PageScroller!.ScrollTo(index);
            button.OnChoiceByPartner();
            return;
        }
    }

    /// <summary>
    /// Digits take the options in their order; one that cannot be taken keeps its number. What leads on comes too early before the first
    /// option is there, and turns no page of the story either.
    /// </summary>
    public bool OnKey(Key key)
    {
        List<ChoiceBtnItem> options = pages[PageScroller!.HIndex].ChoiceBtnList;
        if (key is Key.Space or Key.Enter)
            return !options.Exists(option => option.IsFinishAnim);

        if (key is < Key.Digit1 or > Key.Digit9)
            return false;

        // A key that is held was meant for the choice before.
        if (Input.WasKeyPressed(key))
            options.ElementAtOrDefault(key - Key.Digit1)?.ChoiceBtn?.Tap();

        return true;
    }

    /// <summary>What the player took came to nothing. There is another try, unless the time ran out meanwhile.</summary>
    public virtual void AskAgain()
    {
        taken.Alive()?.EndPulse();
        taken = null;
        pages.ForEach(page => page.SetInteractable(true));
        if (isTimeUp)
            OnTimeIsUp();
    }

    public void OnDidChangePage() => PageNumText.SetText($"{PageScroller!.HIndex + 1}/{pages.Count}");

    protected override void OnFrame()
    {
        if (!isHelpPending || !pages[0].IsFinishAnim)
            return;

        isHelpPending = false;
        ShowPresentHelp(startDelay: 0);
    }

    internal static void ShowPresentHelp(float startDelay)
    {
        UserDataManager user = UserDataManager.Instance;
        if (user.UserLocal.IsViewedBallonHelpPresent)
            return;

        user.UserLocal.IsViewedBallonHelpPresent = true;
        user.SaveUserLocalData();
        ModalBalloonHelp.Show(ModalBalloonHelp.HELPTYPE_PRESENT, startDelay);
    }

    /// <summary>The template of an option's button.</summary>
    private static string ChooseTemplate(ChoiceCommand option, bool usesBackground)
    {
        if (ChoicePayment.MustBeBought(option))
            return "ChoicePremiumBtnItem";

        if (ChoicePayment.HasCondition(option))
            return "ChoiceFlagBtnItem";

        if (option.AssetName.Length > 0)
            return "ChoiceImageBtnItem";

        return usesBackground ? "ChoiceHalfBtnItem" : "ChoiceNormalBtnItem";
    }

    private void AddOptions()
    {
        int units = PageUnits;
        foreach ((int index, ChoiceCommand option) in choice!.Options.Index())
        {
            int size = option.AssetName.Length > 0 ? 2 : 1;
            units += size;
            if (units > PageUnits)
            {
                AddPage();
                units = size;
            }

            ChoiceBtnItem? button = pages[^1].AddButton(ChooseTemplate(option, choice.UseBackground), new()
            {
                ChoiceCommand = option,
                AnswerType = answerType,
                Delay = 0.1f * (index + 1),
                IsSelected = TakenBefore.Contains(option.Id + 1),
                OnTapped = Choose,
            });
            (button as ChoiceFlagBtnItem)?.OnClickFlag.Add(() => ModalChoiceFlagTutorial.Show());
        }
    }

    private void AddPage()
    {
        string template = choice!.Options.Count == 3 && choice.Options.TrueForAll(option => option.AssetName.Length > 0)
            ? "ChoiceThreePiecePageItem"
            : choice.UseBackground ? "ChoiceVerticalTwoRowPageItem" : "ChoiceVerticalOneRowPageItem";
        var page = (ChoicePageItem)HXUIManager.LoadUIBase("Items/ChoiceSelect/Page/" + template, AnswersContent!)!;
        page.GuideText.SetText(MasterDataManager.I18N(answerType switch
        {
            PlayType.Group => "KVS10_B03_NEXT_ACTION_GUIDE",
            PlayType.Viewer => "KVS09_B01_NEXT_ACTION_GUIDE_02",
            _ => "KVS09_B01_NEXT_ACTION_GUIDE_01",
        }));
        if (choice.UseBackground)
            page.ShowLine(GetParameter<bool>(PARAM_IS_FIRST_TIME) ? null : FindQuestion());

        pages.Add(page);
    }

    /// <summary>When a choice comes again, the newest line tells what came of the last answer, not what is asked.</summary>
    private string? FindQuestion() =>
        GameManager.Instance.GetHistoryLog(withoutLastHistory: false)?.FindLast(line => line.Id < choice!.Id) is { } question
            ? GameManager.ReplaceTextTags(question.Text).TrimStart(' ')
            : null;

    private void SetupPages()
    {
        bool hasPages = pages.Count > 1;
        PageItemRoot!.IsActive = hasPages;
        PageScroller!.Horizontal = hasPages;
        PageScroller.Layout.OffsetMin = PageScroller.Layout.OffsetMin with { Y = hasPages ? PageItemHeight : 0 };
        PageScroller.ChangePageNum(pages.Count, 0);

        LocalProductData[] offers = [.. choice!.Options.Select(ChoicePayment.FindOffer).OfType<LocalProductData>()];
        AssetInfo!.SceneObject.IsActive = offers.Length > 0;
        AssetInfo.SetRubyFlag(Array.Exists(offers, product => product.IsForRubies));
        isHelpPending = offers.Length > 0 && !GameManager.Instance.IsSolo;
    }

    private void SetupLifeGauge()
    {
        LifeGauge!.SceneObject.IsActive = choice!.LifeNum > 0;
        LifeGauge.SetLile(GetParameter<int>(PARAM_CURRENT_LIFE), choice.LifeNum);
    }

    /// <summary>Where the time runs, it ends the choice also for whoever can pay for nothing.</summary>
    private void Choose(ChoiceBtnItem button)
    {
        if (choice!.TimeLimit < 1 && !ChoicePayment.CanPayForAny(choice, TakenBefore))
            StartTask(TooDearQuestion.Ask(choice, TakenBefore, answerType, onReadOn: () => Answer(ChoiceStep.ReadOn)));
        else if (ChoicePayment.Prepare(button.Option))
            Take(button);
    }

    private void Take(ChoiceBtnItem button)
    {
        taken = button;
        button.Pulse();
        Answer(button.CommandId);
    }

    /// <summary>Whoever has answered has done so: no option reacts any more, and the time cannot run out.</summary>
    private void Answer(int answer)
    {
        pages.ForEach(page => page.SetInteractable(false));
        OnAnswer?.Invoke(answer);
    }

    private void OnTimeIsUp()
    {
        isTimeUp = true;
        if (taken is not null)
            return;

        // Whoever leaves now comes back too late.
        GameManager.Instance.SaveOpenEvents();

        // A partner would have to wait for what the player has open.
        if (PartnerLink.IsPair)
            GlobalSceneManager.CallPlayerBack();

        pages.ForEach(page => page.DisableButtonAll());
        TimeIsUpBanner!.Open(2, "", () => OnAnswer?.Invoke(ChoiceStep.Abort));
    }
}
