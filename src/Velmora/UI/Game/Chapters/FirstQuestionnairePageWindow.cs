/*
 * Reads the questionnaire one frame after opening and shows its pages by index, with the greeting
 * as the page before index 0. Every move with next or back first writes what was entered into the
 * questionnaire object, then fills the same controls for the other page. Finishing or skipping
 * sends that object to the server and then fades out. The static coroutines do the sending and
 * fetching, and need no open window.
 */
using System.Collections;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.TextFields;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Framework.Widgets.Lists;
using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.UI.Game.Chapters;

/// <summary>
/// Leads the player through a questionnaire of the server, question by question. One with several begins with a word about them.
/// </summary>
public sealed class FirstQuestionnairePageWindow : HXUIWindow
{
    /// <summary>The questionnaire; until one is given the page waits.</summary>
    public const string PARAM_QUESTIONNAIRE = "QuestionnaireResponse";

    /// <summary>The questionnaire of the first start, which has no button to skip it.</summary>
    private const int FirstStart = 1;

    /// <summary>The page before the first question.</summary>
    private const int Greeting = -1;

    /// <summary>Seconds that the thanks can be read at least.</summary>
    private const float ThanksTime = 1;

    /// <summary>
    /// Null until ExecuteAfterOneFrame has run; Question and CanSkip rely on it being set.
    /// </summary>
    private Questionnaire? questionnaire;
    /// <summary>
    /// Runs from -1, the greeting, to the page count less one.
    /// </summary>
    private int pageIndex;
    /// <summary>
    /// True while a page is ready for taps. Finish clears it, so a second tap cannot send the
    /// answers twice.
    /// </summary>
    private bool isWaiting;

    /// <summary>What is said before the first question, and after the last one.</summary>
    public SceneObject? StartText { get; set; }

    public Label? StartMessage { get; set; }

    public SceneObject? EndText { get; set; }

    public SceneObject? Paper { get; set; }

    public Label? MainText { get; set; }

    public InputField? Field { get; set; }

    public ListManager? ListManager { get; set; }

    public PageManager? PageManager { get; set; }

    public Button? NextButton { get; set; }

    public Button? BackButton { get; set; }

    public Button? SkipButton { get; set; }

    /// <summary>
    /// Throws on the greeting, whose index is -1, so callers check for that first.
    /// </summary>
    private Questionnaire.Page Question => questionnaire!.Pages[pageIndex];

    private bool CanSkip => questionnaire!.QuestionId != FirstStart;

    private CheckGroupItem? CheckGroup => ListManager!.SceneObject.GetComponentBelow<CheckGroupItem>();

    /// <summary>Asks the server for a questionnaire behind a waiting dialog; none when there is no such one, or it cannot be had.</summary>
    public static IEnumerator SendGetQuestionnaire(int questionId, Action<Questionnaire?> callback)
    {
        // The callback runs only after the wait has ended, so the value is read once the request
        // is through.
        ServerAnswer<Questionnaire?> answer = ApiManager.Instance.RequestGetQuestionnaire(questionId);
        yield return PageRequest.Wait(answer);
        callback(answer.Value);
    }

    /// <summary>Sends the answers. Whoever waits goes on even when they do not arrive.</summary>
    public static IEnumerator SendAnswerQuestionnaire(Questionnaire answers) =>
        PageRequest.Wait(ApiManager.Instance.RequestAnswerQuestionnaire(answers));

    public override void Open()
    {
        base.Open();
        UIManager.FindInstance()?.FadeCanvas(true);
    }

    public override void Init()
    {
        ListManager!.Init();
        isWaiting = false;
        HideAll();
    }

    public override void ExecuteAfterOneFrame()
    {
        questionnaire = GetParameter<Questionnaire>(PARAM_QUESTIONNAIRE);
        if (questionnaire is null)
            return;

        // Without pages there is nothing to ask and the window closes. A single page is shown
        // directly as index 0; several start with the greeting.
        if (questionnaire.Pages.Count == 0)
            Leave();
        else
            ShowPage(questionnaire.Pages.Count == 1 ? 0 : Greeting);
    }

    /// <summary>Lets the player go on as soon as the question is answered, if it has to be.</summary>
    private void UpdateChangeToggle() => NextButton!.Interactable = CanProceed();

    private bool CanProceed()
    {
        if (pageIndex == Greeting)
            return true;

        // The first text key is the question and the rest are its options, so four keys make rows
        // 0 to 2. A required single choice needs one of those rows set; free text never holds the
        // player up.
        return Question.Kind switch
        {
            QuestionKind.MultipleChoice => CheckGroup!.UpdateParam(Question.IsAnswerRequired, Question.PageParam),
            QuestionKind.SingleChoice => !Question.IsAnswerRequired
                || Enumerable.Range(0, Question.TextKeys.Count - 1).Any(row => ListManager!.GetFlag(row, Question.Kind)),
            _ => true,
        };
    }

    private void OnClickNext()
    {
        if (!isWaiting)
            return;

        // Has to come before the page changes, because it stores under the present index and the
        // next page refills the controls.
        StoreAnswers();
        if (pageIndex + 1 < questionnaire!.Pages.Count)
            ShowPage(pageIndex + 1);
        else
            StartTask(Finish(isSkip: false, questionnaire.Pages.Count));
    }

    private void OnClickLeft()
    {
        if (!isWaiting || pageIndex == Greeting)
            return;

        StoreAnswers();
        ShowPage(pageIndex - 1);
    }

    private void OnClickRight()
    {
        // The index equals the number of questions already passed: skipping on the third sends 2,
        // and on the greeting 0 instead of -1. What was entered on the present page is not stored.
        if (isWaiting)
            StartTask(Finish(isSkip: true, Math.Max(0, pageIndex)));
    }

    private void ShowPage(int index)
    {
        // Set first, since the question, its controls and the check for going on all read it.
        pageIndex = index;
        int count = questionnaire!.Pages.Count;
        StartText!.IsActive = index == Greeting;
        StartMessage.SetText(MasterDataManager.I18N(CanSkip ? "QUESTIONS_MESSAGE" : "QUESTIONS_MESSAGE_FIRST_START"));
        Paper!.IsActive = index != Greeting;
        if (index != Greeting)
            ShowQuestion();

        PageManager!.SceneObject.IsActive = index >= 0 && count > 1;
        PageManager.SetCount(count);
        PageManager.SetPage(index);
        BackButton!.SceneObject.IsActive = index > 0;
        SkipButton!.SceneObject.IsActive = CanSkip;
        NextButton!.SceneObject.IsActive = true;
        // With three pages the button reads start on the greeting, next on the first two and
        // finish on the last. A single page keeps next.
        NextButton.SceneObject.GetComponentBelow<Label>()!.Text = MasterDataManager.I18N(
            index == Greeting ? "COMMON_START_BUTTON" : index + 1 < count || count == 1 ? "COMMON_NEXT_BUTTON" : "COMMON_FINISH_BUTTON");
        // Comes after the controls are filled, because the check reads the rows of the list.
        UpdateChangeToggle();
        isWaiting = true;
    }

    private void ShowQuestion()
    {
        MainText.SetText(MasterDataManager.I18N(Question.TextKeys.FirstOrDefault() ?? ""));
        Field!.SceneObject.IsActive = Question.Kind is QuestionKind.FreeText;
        Field.Text = Question.AnswerText ?? "";

        ListManager!.SceneObject.IsActive = Question.Kind is QuestionKind.SingleChoice or QuestionKind.MultipleChoice;
        if (!ListManager.SceneObject.IsActive)
            return;

        // One row fewer than keys, as the first key is already the heading. Row 0 thus shows key 1
        // and its stored selection, which brings earlier answers back when the player returns.
        ListManager.SetCount(Question.TextKeys.Count - 1);
        for (int i = 1; i < Question.TextKeys.Count; i++)
            ListManager.SetItem(i - 1, Question.Kind, Question.TextKeys[i], Question.Selected[i]);
    }

    private void StoreAnswers()
    {
        if (pageIndex == Greeting)
            return;

        if (Question.Kind is QuestionKind.FreeText)
            Question.AnswerText = Field!.Text;

        // Selected is indexed like the text keys, so row 0 goes into entry 1 and entry 0 is left
        // alone.
        for (int i = 1; i < Question.TextKeys.Count; i++)
            Question.Selected[i] = ListManager!.GetFlag(i - 1, Question.Kind);
    }

    /// <summary>Says thank you while the answers are on their way.</summary>
    private IEnumerator Finish(bool isSkip, int answeredPages)
    {
        // Closes the page to further taps before the first yield.
        isWaiting = NextButton!.Interactable = false;
        questionnaire!.IsSkip = isSkip;
        questionnaire.AnsweredPageCount = answeredPages;
        bool isLong = questionnaire.Pages.Count > 1;
        if (isLong)
        {
            HideAll();
            EndText!.IsActive = true;
        }

        // Taken before sending, so the time on the way counts: an answer after 0.4 seconds leaves
        // 0.6 to read the thanks. A press ends that rest early, but not the wait for the server. A
        // single page shows no thanks and leaves straight after the answer.
        double start = Clock.RealTime;
        yield return SendAnswerQuestionnaire(questionnaire);
        while (isLong && Clock.RealTime - start < ThanksTime && !Input.IsButtonDown(0))
            yield return null;

        Leave();
    }

    private void Leave()
    {
        // Hide is handed to the fade as its follow-up; without a UI manager there is no fade, and
        // the window hides directly.
        if (UIManager.FindInstance() is { } ui)
            ui.FadeCanvas(false, Hide);
        else
            Hide();
    }

    private void HideAll()
    {
        SceneObject?[] parts =
        [
            StartText, EndText, Paper, PageManager?.SceneObject, NextButton?.SceneObject, BackButton?.SceneObject, SkipButton?.SceneObject,
        ];
        // OfType drops the parts that are not set, so a layout may lack some of them.
        parts.OfType<SceneObject>().ForEach(part => part.IsActive = false);
    }
}
