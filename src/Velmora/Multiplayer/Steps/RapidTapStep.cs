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

    /// <summary>How often each has tapped, as both are told in the end; none when the line broke too often.</summary>
    public (int Own, int Partner)? Counts { get; private set; }

    /// <summary>Taps that both need together.</summary>
    public required int Target { get; init; }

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
        Counts = Count(step.Seen.Detail);
        yield return step.Meet(StepPhase.Result);
        onDecided();
    }

    /// <summary>Together they have won with as many as they needed. Taps that were still on their way to the last word don't count.</summary>
    private (int Own, int Partner) Count(int partnerTaps) => (HasWon, pair.HasLastWord) switch
    {
        (false, _) => (Taps, partnerTaps),
        (true, true) => (Taps, Math.Max(0, Target - Taps)),
        (true, false) => (Math.Max(0, Target - partnerTaps), partnerTaps),
    };
}
