using System.Collections;
using Velmora.Core.Constants;

namespace Velmora.Multiplayer.Steps;

/// <summary>
/// A choice that two players make together, that one of them makes for both, or that each makes alone. What was answered holds for
/// good, so both come to the same end even if the time runs out meanwhile.
/// </summary>
/// <param name="steps">Those of the two players; none for somebody who plays alone.</param>
/// <param name="playType">Who answers.</param>
public sealed class ChoiceStep(CommonSteps? steps, PlayType playType)
{
    /// <summary>The answer of a player whose time was up.</summary>
    public const int Abort = -1;

    /// <summary>The answer of a player for whom no option is open.</summary>
    public const int NoWay = -2;

    /// <summary>The answer of a player who can pay for none of the open options, and reads on without them. Of two, both do.</summary>
    public const int ReadOn = -3;

    private int answer;

    /// <summary>Both see the choice: from now on the time runs, where there is a limit. Called anew when the player is asked again.</summary>
    public required Action OnMet { get; init; }

    /// <summary>Whether the player has what an option costs. Of two who take it together, neither pays where the other one cannot.</summary>
    public required Func<int, bool> CanPay { get; init; }

    /// <summary>Pays for an option where that is due, and says whether the player has it now.</summary>
    public required Func<int, Action<bool>, IEnumerator> Pay { get; init; }

    /// <summary>Shows the option that the partner has taken for both, or tells that both read on without any.</summary>
    public required Func<int, IEnumerator> ShowPartnerAnswer { get; init; }

    /// <summary>
    /// The choice came to nothing because somebody could not pay: the player has to answer once more. It hears for which option, and
    /// whether that was only the partner.
    /// </summary>
    public required Action<int, bool> AskAgain { get; init; }

    /// <summary>The option with which this player goes on, or one of the answers above; 0 while it is open.</summary>
    public int Taken { get; private set; }

    /// <summary>Both have taken the same option.</summary>
    public bool IsMatch { get; private set; } = true;

    /// <summary>The player has answered, and waits for the partner.</summary>
    public bool IsAnswered => answer != 0;

    /// <summary>Takes an option. Only the first answer counts.</summary>
    public void Answer(int option) => answer = answer == 0 ? option : answer;

    public IEnumerator Run()
    {
        while (Taken == 0)
        {
            yield return (steps is null ? PlayType.SoloNoSync : playType) switch
            {
                PlayType.Group => ChooseTogether(),
                PlayType.Viewer => Watch(),
                PlayType.Solo => ChooseForBoth(),
                _ => Choose(),
            };
        }
    }

    private IEnumerator ChooseTogether()
    {
        CommonStep step = steps!.Next();
        yield return step.Meet(StepPhase.Start);
        OnMet();
        while (answer == 0 && step.Partner is not { Phase: StepPhase.Answered, Answer: Abort or ReadOn })
            yield return null;

        int own = answer;
        step.Show(StepPhase.Answered, own);
        yield return step.Until(StepPhase.Answered);
        answer = Settle(own, step.Seen.Answer);
        IsMatch = answer == Settle(step.Seen.Answer, own);
        if (answer == ReadOn && own != ReadOn)
            yield return ShowPartnerAnswer(ReadOn);

        bool isBought = IsMatch && answer > 0;
        bool isOwnFine = !isBought || CanPay(answer);
        bool isPartnerFine = false;
        yield return Judge(StepPhase.Judged);
        if (isBought && isOwnFine && isPartnerFine)
        {
            yield return Pay(answer, paid => isOwnFine = paid);
            yield return Judge(StepPhase.Paid);
        }

        yield return step.Meet(StepPhase.ReadyExecute);
        if (isOwnFine && isPartnerFine)
            Taken = answer;
        else
            Repeat(isUpToPartner: isOwnFine);

        IEnumerator Judge(StepPhase phase)
        {
            step.Show(phase, answer, detail: isOwnFine ? 1 : 0);
            yield return step.Until(phase);
            isPartnerFine = step.Seen.Detail == 1;
        }
    }

    /// <summary>What becomes of a player's answer beside the other one's: each of the two can end the choice for both.</summary>
    private static int Settle(int answer, int other) =>
        answer == Abort || other == Abort ? Abort
        : answer == ReadOn || other == ReadOn ? ReadOn
        : answer;

    private IEnumerator ChooseForBoth()
    {
        CommonStep step = steps!.Next();
        yield return step.Meet(StepPhase.Start);
        OnMet();
        yield return Choose();
        step.Show(StepPhase.Answered, Taken);
        yield return step.Until(StepPhase.Answered);
        yield return step.Meet(StepPhase.ReadyExecute);
    }

    private IEnumerator Watch()
    {
        CommonStep step = steps!.Next();
        yield return step.Meet(StepPhase.Start);
        OnMet();
        yield return step.Until(StepPhase.Answered);

        // Whoever lets the player wait for an answer and gives none has let the time run out.
        int taken = step.Seen.Answer == 0 ? Abort : step.Seen.Answer;
        step.Show(StepPhase.Answered, taken);
        if (taken is > 0 or ReadOn)
            yield return ShowPartnerAnswer(taken);

        yield return step.Meet(StepPhase.ReadyExecute);
        Taken = taken;
    }

    private IEnumerator Choose()
    {
        while (Taken == 0)
        {
            while (answer == 0)
                yield return null;

            bool isPaid = true;
            if (answer > 0)
                yield return Pay(answer, paid => isPaid = paid);

            if (isPaid)
            {
                Taken = answer;
                yield break;
            }

            Repeat(isUpToPartner: false);
        }
    }

    private void Repeat(bool isUpToPartner)
    {
        int refused = answer;
        answer = 0;
        AskAgain(refused, isUpToPartner);
    }
}
