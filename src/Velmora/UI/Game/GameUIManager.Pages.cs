using Velmora.Core.Constants;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Templates;
using Velmora.Minigames;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Stage;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Framework;
using Velmora.UI.Game.Choice;
using Velmora.UI.Game.Screens;

namespace Velmora.UI.Game;

// The pages that the story opens.
public partial class GameUIManager
{
    /// <summary>For the questions after a story: whether that is over.</summary>
    public const string PARAM_IS_OVER_STORY = "IsOverStory";

    private const string PageFolder = "Windows/";

    private ModalInput? nameDialog;

    // Pages that are kept while they are open.
    public HXUIWindow? GameQuestionnaireUI { get; private set; }

    public HXUIWindow? FirstQuestionnairePageUI { get; private set; }

    public HXUIWindow? EndingRankUI { get; private set; }

    public HXUIWindow? EndingListUI { get; private set; }

    /// <param name="choice">What the page offers.</param>
    /// <param name="answerType">Who answers.</param>
    /// <param name="isFirstTime">False when the player comes back to the choice.</param>
    /// <param name="currentLife">Tries left, if the choice counts them.</param>
    /// <param name="selectedIds">Where the options lead that were taken before.</param>
    public virtual ChoiceSelectPageWindow? OpenChoiceSelect(
        ChoiceStartCommand choice, PlayType answerType, bool isFirstTime, int currentLife, List<int> selectedIds) =>
        ShowWindow(PageFolder + "ChoiceSelectPage", new()
        {
            [ChoiceSelectPageWindow.PARAM_CHOICE] = choice,
            [ChoiceSelectPageWindow.PARAM_ANSWER_TYPE] = answerType,
            [ChoiceSelectPageWindow.PARAM_IS_FIRST_TIME] = isFirstTime,
            [ChoiceSelectPageWindow.PARAM_CURRENT_LIFE] = currentLife,
            [ChoiceSelectPageWindow.PARAM_SELECTED_IDS] = selectedIds,
        }) as ChoiceSelectPageWindow;

    /// <summary>Lets the player choose a thing of the stage with every kind of hand; none where that does not stand there.</summary>
    public virtual ChoiceObjectItem? OfferObject(string name, Action onChosen)
    {
        if (UILayer is null || CanvasManager.FindArea(name) is null)
            return null;

        var button = Resources.Load<Template>("Items/ChoiceSelect/Button/ChoiceObjectItem")!.Instantiate(UILayer).GetComponent<ChoiceObjectItem>()!;
        button.Cover(name);
        button.Click.Add(onChosen);
        return button;
    }

    public virtual QTEPageWindow? OpenQTE(EventCommand command) =>
        ShowWindow(PageFolder + "QTEPage", new() { [QTEPageWindow.PARAM] = command }) as QTEPageWindow;

    public virtual QTEPageWindow? OpenBarrageQTE(EventCommand command) => OpenQTE(command);

    public virtual void OpenCryptograph(CryptographData data, Action<CryptographAnswer> onResult, Action onClosed) => ShowWindow(
        PageFolder + "CryptographPage",
        new() { [CryptographPageWindow.PARAM_DATA] = data, [CryptographPageWindow.PARAM_ON_RESULT] = onResult },
        _ => onClosed());

    /// <summary>Says what went wrong, and offers to go on from either command; 0 stands for none.</summary>
    public virtual void OpenGameOver(int continueCommandId, int skipCommandId, string reason)
    {
        var parameters = new UIParameters
        {
            [GameOverPageWindow.PARAM_CONTINUE_COMMANDID] = continueCommandId,
            [GameOverPageWindow.PARAM_SKIP_COMMANDID] = skipCommandId,
            [GameOverPageWindow.PARAM_REASON] = reason,
        };
        if (ShowWindow(PageFolder + "GameOverPage", parameters) is null)
            AskAfterGameOver(Math.Max(continueCommandId, 1));
    }

    /// <summary>Opens the page between a chapter, or the story, and what follows. There is only one.</summary>
    public void OpenQuestionnaire(bool isOverStory) =>
        GameQuestionnaireUI = GameQuestionnaireUI.Alive() ?? ShowWindow(PageFolder + "GameQuestionnairePage", new() { [PARAM_IS_OVER_STORY] = isOverStory });

    public void OpenFirstQuestionnairePage(UIParameters? parameters, Action<UIParameters>? onResult) =>
        FirstQuestionnairePageUI = ShowAgain(FirstQuestionnairePageUI, "FirstQuestionnairePage", parameters, onResult);

    public void OpenEndingRank(UIParameters? parameters, Action<UIParameters>? onResult) =>
        EndingRankUI = ShowAgain(EndingRankUI, "EndingRankPage", parameters, onResult);

    public void OpenEndingList(Action<UIParameters>? onResult) =>
        EndingListUI = ShowAgain(EndingListUI, "EndingListPage", new() { [EndingListPageWindow.PARAM_IS_UI_MANAGER] = false }, onResult);

    /// <summary>Asks a question in a dialog over the story.</summary>
    public void OpenQuestion(ChoiceStartCommand choice) =>
        ShowModal(EngineV1TemplateTable.QuestionUI, new() { [ChoiceSelectPageWindow.PARAM_CHOICE] = choice });

    /// <summary>Lets the player give the main character another name. While that dialog is open there is no second one.</summary>
    /// <param name="allowHide">False leaves no way out but OK.</param>
    public void OpenInputNickName(bool allowHide)
    {
        if (nameDialog.Alive() is not null)
            return;

        string present = GameManager.Instance.ProposedName;
        nameDialog = ShowModal<ModalInput>(ModalTemplateTable.Input, new()
        {
            [ModalInput.PARAM_ALLOW_HIDE] = allowHide,
            [ModalInput.PARAM_TITLE_TEXT] = MasterDataManager.I18N("SETTING_NAME"),
            [ModalInput.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N("INPUT_NAME"),
            [ModalInput.PARAM_PLACEHOLDER] = MasterDataManager.I18N("NAME"),
            [ModalInput.PARAM_LIMIT] = GameManager.LongestName,
            [ModalInput.PARAM_DEFAULT_VALUE] = present,
            [ModalInput.PARAM_VALIDATE] = (Func<string, bool>)GameManager.IsValidName,
            [ModalInput.PARAM_CALLBACK_OK] = (Action<string>)(name =>
            {
                if (name.Trim() != present)
                    UserDataManager.Instance.SetCharacterName(name.Trim(), isProposed: false);
            }),
        });
    }

    /// <summary>Celebrates the end of a chapter and lets the player choose the next one.</summary>
    public void ShowGameClearUI(ScenarioInfo current, IReadOnlyList<ScenarioInfo> next, Action<ScenarioInfo> onNextChosen)
    {
        if (GameClearUI.Alive() is not { } screen)
        {
            onNextChosen(next.FirstOrDefault());
            return;
        }

        screen.CurrentScenario = current;
        screen.NextScenarios = next;
        screen.Open();
        screen.ClearEventStart(onNextChosen);
    }

    /// <summary>Hands out tickets on the screen that ends a chapter.</summary>
    public void ShowGetTicket(int ticketNum, Action? onFinished)
    {
        if (GameClearUI.Alive() is not { } screen)
            return;

        screen.Open();
        screen.GetTicketEventStart(ticketNum, () =>
        {
            screen.Hide();
            onFinished?.Invoke();
        });
    }

    /// <summary>A page that is there already begins anew with what it is given.</summary>
    private static HXUIWindow? ShowAgain(HXUIWindow? page, string name, UIParameters? parameters, Action<UIParameters>? onResult) =>
        page.Alive() is { } kept ? ShowWindow(kept, parameters, onResult) : ShowWindow(PageFolder + name, parameters, onResult);

    private static void AskAfterGameOver(int continueCommandId) => ModalMessage.Show(new()
    {
        [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("GAME_OVER_TITLE"),
        [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N("GAME_OVER_MESSAGE"),
        [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("GAME_OVER_CONTINUE"),
        [ModalMessage.PARAM_CANCELBTN_TEXT] = MasterDataManager.I18N("MENU_LEAVE"),
        [ModalMessage.PARAM_CALLBACK_OK] = (Action)(() => GameManager.Instance.ResumeGame(continueCommandId)),
        [ModalMessage.PARAM_CALLBACK_CANCEL] = (Action)GameManager.Instance.BackToHome,
    });
}
