using System.Collections;

namespace Velmora.Multiplayer.Steps;

/// <summary>
/// Two players tap into one gauge. Whose taps arrive late would see another end, so one of them has the last word. When the line
/// breaks while somebody still taps, both begin anew, and the second time both have lost.
/// </summary>
public sealed class RapidTapStep(CommonSteps steps, IPair pair)
{
    private const int Attempts = 2;

    private CommonStep? step;
    private bool? result;

    public int Taps { get; private set; }

    public int PartnerTaps => step?.Partner.Detail ?? 0;

    /// <summary>Taps count now.</summary>
    public bool IsOpen { get; private set; }

    public bool HasWon { get; private set; }

    /// <summary>Counts down before an attempt.</summary>
    public required Func<IEnumerator> CountDown { get; init; }

    /// <summary>Tells the player that the line was broken, and whether both may try again.</summary>
    public required Func<bool, IEnumerator> TellBreak { get; init; }

    public void Tap()
    {
        if (IsOpen)
            step!.Show(StepPhase.Play, answer: 0, detail: ++Taps);
    }

    /// <summary>The gauge is empty, or the time is up.</summary>
    public void Finish(bool hasWon)
    {
        if (IsOpen)
            result ??= hasWon;
    }

    public IEnumerator Run()
    {
        for (int attempt = 1; attempt <= Attempts; attempt++)
        {
            bool isDecided = false;
            yield return Try(() => isDecided = true);
            if (isDecided)
                yield break;

            yield return TellBreak(attempt < Attempts);
        }

        HasWon = false;
        yield return steps.Next().Meet(StepPhase.Result);
    }

    private IEnumerator Try(Action onDecided)
    {
        step = steps.Next();
        Taps = 0;
        result = null;
        yield return step.Meet(StepPhase.Init);
        int breaks = pair.Breaks;
        step.Show(StepPhase.CountDown);
        yield return CountDown();

        step.Show(StepPhase.Play);
        IsOpen = true;
        while (result is null && pair.Breaks == breaks && !step.IsLeft)
            yield return null;

        IsOpen = false;
        if (result is not { } own)
            yield break;

        // Nobody leaves the step before both have its result, unless they begin anew.
        step.Show(StepPhase.SyncResult, own ? 1 : 0, Taps);
        yield return step.Until(StepPhase.SyncResult);
        if (step.Seen.Number != step.Number)
            yield break;

        HasWon = pair.HasLastWord ? own : step.Seen.Answer == 1;
        yield return step.Meet(StepPhase.Result);
        onDecided();
    }
}
