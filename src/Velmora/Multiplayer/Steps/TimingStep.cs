using System.Collections;

namespace Velmora.Multiplayer.Steps;

/// <summary>A challenge that each player tries alone at the same time. Both win only when both have won.</summary>
public sealed class TimingStep(CommonSteps steps)
{
    private readonly CommonStep step = steps.Next();

    /// <summary>Waits until both can begin.</summary>
    public IEnumerator Begin()
    {
        yield return step.Meet(StepPhase.Init);
        step.Show(StepPhase.Play);
    }

    /// <summary>Tells how this player did, and hears how the partner did.</summary>
    public IEnumerator Decide(bool hasWon, Action<bool> onPartner)
    {
        step.Show(StepPhase.Result, hasWon ? 1 : 0);
        yield return step.Until(StepPhase.Result);
        onPartner(step.Seen.Answer == 1);
        yield return step.Meet(StepPhase.End);
    }
}
