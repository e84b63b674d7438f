using System.Collections;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Running;
using Velmora.UI.Framework;
using Velmora.UI.Game;
using static Velmora.Minigames.CryptographAnswer;

namespace Velmora.Minigames;

// Two players at one lock: one turns the dials, the other one sees another picture, and the dials turn.
public sealed partial class CryptographPageWindow
{
    /// <summary>What two players do at one lock; none where somebody opens it alone.</summary>
    private LockStep? step;

    /// <summary>The partner hears how it ended.</summary>
    private IEnumerator? telling;

    /// <summary>The dials and the seconds as the partner has them.</summary>
    private (string Input, int Seconds) shown;

    private bool isReady;

    /// <summary>Tells that the partner would like to buy a hint, which both have to wish.</summary>
    public SceneObject? HintWish { get; set; }

    protected override void OnFrame()
    {
        if (step is null || !isReady || answer.Result is not AnswerResult.NONE)
            return;

        ShowHintWish();
        if (CryptoData.IsInputPerson)
            ShowPartner();
        else
            FollowPartner();
    }

    /// <summary>Two begin at the same time. One turns the dials, and the other one sees them turn.</summary>
    private IEnumerator Begin()
    {
        if (!CryptoData.IsSoloPlay)
        {
            SetInteractable(false);
            step = new LockStep(PartnerLink.Controller.Steps);
            yield return PartnerLink.WaitForPartner(step.Open());
            SetInteractable(CryptoData.IsInputPerson);
        }

        isReady = true;
        StartCountdown();
        if (step is not null && !CryptoData.IsInputPerson)
            yield return PartnerLink.WaitForPartner(step.Watch(TakeOver), () => PartnerLink.IsPartnerAway);
    }

    /// <summary>The partner has answered for both.</summary>
    private void TakeOver(int result, string input)
    {
        LeaveHints();
        answer.InputData = input;
        if (result is (int)AnswerResult.CORRECT or (int)AnswerResult.INCORRECT)
        {
            End((AnswerResult)result);
            StartTask(ShowAnswer());
        }
        else
        {
            EndByTime(TimeIsUpDispSec, "");
        }
    }

    /// <summary>The hints are of no use any more, also those behind a message.</summary>
    private static void LeaveHints()
    {
        IEnumerable<HXUIModal> dialogs = GameUIManager.Instance.ModalLayer!.GetComponentsBelow<HXUIModal>();
        foreach (HXUIModal hint in dialogs.Where(dialog => dialog is CryptoSelectHintDialogItem or CryptoHintDialogItem).ToArray())
            hint.Hide();
    }

    /// <summary>Both leave the lock together.</summary>
    private IEnumerator Leave()
    {
        if (telling is not null)
            yield return PartnerLink.WaitForPartner(telling);

        if (step is not null)
            yield return PartnerLink.WaitForPartner(step.Close());

        Hide();
    }

    private void ShowHintWish()
    {
        CryptographHintData? wished = CryptoData.HintDataList.Find(hint => hint.IsWished);
        if (HintWish!.IsActive == wished is not null)
            return;

        HintWish.IsActive = wished is not null;
        HintWish.Child<Label>("Text").SetText(PartnerName.Fill(MasterDataManager.I18N("HINT_WISH"), wished?.Title));
    }

    private void ShowPartner()
    {
        (string Input, int Seconds) now = (Input, (int)(EventTimer?.Timer?.SecondsPassed ?? 0));
        if (now == shown)
            return;

        shown = now;
        step!.Turn(now.Input, now.Seconds);
    }

    private void FollowPartner()
    {
        (string Input, int Seconds) now = (step!.PartnerInput, step.PartnerSeconds);
        if (now == shown)
            return;

        shown = now;
        foreach ((CryptoDiallockItem dial, string value) in DiallockItems.Zip(now.Input.Split(',')))
            dial.TurnTo(value);

        EventTimer?.Timer?.CatchUp(now.Seconds);
    }
}
