using System.Collections;
using Velmora.Audio;
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tasks;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Scenario.Running;
using Velmora.Services;
using Velmora.UI.Game;
using Velmora.UI.Game.Hud;
using Velmora.UI.Game.Menu;
using static Velmora.Minigames.CryptographAnswer;

namespace Velmora.Minigames;

/// <summary>
/// One attempt at a dial lock: the locked thing, four dials in front of it, lives, a countdown and hints. The page puts the outcome
/// into the story's flags and hands the answer back.
/// </summary>
public sealed partial class CryptographPageWindow : StoryPageWindow
{
    public const string PARAM_DATA = "cryptograph_data";
    public const string PARAM_ON_RESULT = "on_result";

    private const float TimeIsUpDispSec = 2;
    private const float PenaltyDispSec = 5;

    /// <summary>Seconds in which the player sees what came of the answer.</summary>
    private const float AnswerDispSec = 1.1f;

    private readonly CryptographAnswer answer = new();

    /// <summary>The locked thing. It is made as large as its parent allows.</summary>
    public Image? ImageCryptograph { get; set; }

    /// <summary>Takes the place of the game's own chest when that opens.</summary>
    public Sprite? OpenChest { get; set; }

    /// <summary>Tells who only watches that the partner turns the dials.</summary>
    public Label? ImagePartner { get; set; }

    /// <summary>Holds the dials.</summary>
    public SceneObject? Lock { get; set; }

    public List<CryptoDiallockItem> DiallockItems { get; set; } = [];

    public CryptoLifeGaugeItem? LifeGauge { get; set; }

    public CryptoTimeIsUpItem? TimeIsUpItem { get; set; }

    public SceneObject? HintButton { get; set; }

    public SceneObject? OkButton { get; set; }

    /// <summary>Shines when the lock opens.</summary>
    public SceneObject? Shine { get; set; }

    private string Input => string.Join(',', DiallockItems.Select(dial => dial.Value));

    private static GameEventTimer? EventTimer => GameUIManager.Instance.GameEventTimer.Alive();

    private CryptographData CryptoData => field ??=
        GetParameter<CryptographData>(PARAM_DATA) ?? throw new InvalidOperationException($"{this} needs a lock.");

    public override void Open()
    {
        base.Open();
        OkButton!.IsActive = CryptoData.IsInputPerson;
        ImagePartner!.SceneObject.IsActive = !CryptoData.IsInputPerson;
        ImagePartner.Text = PartnerName.Fill(MasterDataManager.I18N("LOCK_PARTNER"));
        HintButton!.IsActive = CryptoData.HintDataList.Count > 0;
        LifeGauge!.SetLile(CryptoData.LifeCurrent, CryptoData.LifeMax);
        DiallockItems.ForEach(dial => dial.Init(CryptoData.DiallockData));
        ShowPicture();

        // A lock that is shown again takes the place of its page before, which is still fading.
        if (Scenes.FindAll<CryptographPageWindow>().All(page => page == this))
            Tween.Value(SceneObject, 0, 1, 0.25f, alpha => SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = alpha);

        StartTask(Begin());
    }

    public override void OnFinal()
    {
        EventTimer?.Timer?.OnTimeIsUp.Remove(OnTimeIsUp);
        base.OnFinal();
    }

    private void StartCountdown()
    {
        GameUIManager ui = GameUIManager.Instance;
        if (ui.EventPenaltyNum >= GameUIManager.MaxPenalties && CryptoData.IsInputPerson)
        {
            ui.EventPenaltyNum = 0;
            EndByTime(PenaltyDispSec, MasterDataManager.I18N("KVS11_PENALTY"));
        }
        else if (CryptoData.TimeLimitSec > 0)
        {
            EventTimer?.Join(CryptoData.TimeLimitSec, EventTimer.CryptographRoot, OnTimeIsUp);
        }
    }

    private void OnClickMenu() => ModalCommonMenu.Show();

    /// <summary>A lock that is open or lost needs no more hints.</summary>
    private void OnClickHint()
    {
        if (!IsOver())
            CryptoSelectHintDialogItem.Show(CryptoData.HintDataList, isShared: step is not null, IsOver);

        bool IsOver() => answer.Result is not AnswerResult.NONE;
    }

    private void OnClickOk()
    {
        if (answer.Result is not AnswerResult.NONE || !CryptoData.IsInputPerson || !isReady)
            return;

        answer.InputData = string.Concat(DiallockItems.Select(dial => dial.Value));
        End(Input == CryptoData.DiallockCode ? AnswerResult.CORRECT : AnswerResult.INCORRECT);
        StartTask(ShowAnswer());
    }

    /// <summary>The attempt is over. The story and the partner hear of it at once, and nobody is asked for a hint any more.</summary>
    private void End(AnswerResult result)
    {
        answer.Result = result;
        ApplyOutcome();
        GetParameter<Action<CryptographAnswer>>(PARAM_ON_RESULT)?.Invoke(answer);
        if (step is null)
            return;

        PartnerLink.Controller.CancelAsking();
        if (CryptoData.IsInputPerson)
            telling = step.Solve((int)result, answer.InputData);
    }

    private void OnTimeIsUp()
    {
        if (answer.Result is AnswerResult.NONE && CryptoData.IsInputPerson)
            EndByTime(TimeIsUpDispSec, "");
    }

    private void EndByTime(float seconds, string message)
    {
        End(AnswerResult.TIME_IS_UP);
        SetInteractable(false);
        foreach (SceneObject way in new[] { OkButton!, HintButton! })
            way.GetComponent<Button>()!.Interactable = false;

        if (PartnerLink.IsPair)
        {
            LeaveHints();
            GlobalSceneManager.CallPlayerBack();
        }

        StartTask(Tell());

        // What the player has open is not taken away from who reads alone. A partner would have to wait for that.
        IEnumerator Tell()
        {
            while (!PartnerLink.IsPair && !GameUIManager.Instance.IsMenuEnd)
                yield return null;

            TimeIsUpItem!.Open(seconds, message, () => StartTask(Leave()));
        }
    }

    private IEnumerator ShowAnswer()
    {
        SetInteractable(false);
        if (answer.Result is AnswerResult.CORRECT)
        {
            InterfaceSound.Play("Unlock");
            Shine!.IsActive = true;
            if (CryptoData.CryptographImagePath.Length == 0)
                ImageCryptograph!.Sprite = OpenChest;

            Tween.PunchScale(ImageCryptograph!.SceneObject, new(0.05f, 0.05f, 0), 0.6f);
        }
        else
        {
            InterfaceSound.Play("Miss");
            Tween.Shake(Lock!, new(14, 4, 0), 0.35f);
            LifeGauge!.SetLile(CryptoData.LifeCurrent, CryptoData.LifeMax);
        }

        yield return Wait.Seconds(AnswerDispSec);
        yield return Leave();
    }

    /// <summary>Both flags are written each time: the story may have asked another lock before.</summary>
    private void ApplyOutcome()
    {
        if (answer.Result is AnswerResult.INCORRECT)
            CryptoData.LifeCurrent = Math.Max(0, CryptoData.LifeCurrent - 1);

        bool isCorrect = answer.Result is AnswerResult.CORRECT;
        bool isLost = answer.Result is AnswerResult.TIME_IS_UP || (!isCorrect && CryptoData.LifeMax > 0 && CryptoData.LifeCurrent < 1);
        GameManager.Instance.SetSystemScenarioFlag(ScenarioSystemVariableNames.CryptographCorrect, isCorrect);
        GameManager.Instance.SetSystemScenarioFlag(ScenarioSystemVariableNames.CryptographTimeIsUp, isLost);

        if (!isCorrect && !isLost)
            return;

        // An attempt that can be repeated leaves the countdown running.
        if (CryptoData.TimeLimitSec > 0)
            EventTimer?.Hide();

        ServerLogContext.IsCleared = isCorrect ? "1" : "0";
        ServerLogContext.CodeResultPending = true;
        if (isLost)
        {
            ServerLogContext.LastGameOverReason = answer.Result is AnswerResult.TIME_IS_UP
                ? ServerLogContext.GameOverReason.CodeResultTimeUp
                : ServerLogContext.GameOverReason.CodeResultFailed;
        }
    }

    private void SetInteractable(bool isOn) => Lock!.GetOrAddComponent<CanvasGroup>().Interactable = isOn;

    private void ShowPicture()
    {
        if (StoryPicture.Load(CryptoData.CryptographImagePath) is { } picture)
            ImageCryptograph!.Sprite = picture;

        StoryPicture.Fit(ImageCryptograph!, ((LayoutTransform)ImageCryptograph!.Layout.Parent!).Size);
    }
}
