using System.Collections;

namespace Velmora.Multiplayer.Steps;

/// <summary>A dial lock: one player turns the dials, the other one watches, and both take the same result.</summary>
public sealed class LockStep(CommonSteps steps)
{
    private readonly CommonStep step = steps.Next();

    /// <summary>What the partner has on the dials.</summary>
    public string PartnerInput => step.Partner.Text;

    /// <summary>How many seconds of the common time have passed for the partner.</summary>
    public int PartnerSeconds => step.Partner.Detail;

    /// <summary>Waits until both see the lock.</summary>
    public IEnumerator Open()
    {
        yield return step.Meet(StepPhase.Open);
        step.Show(StepPhase.Input);
    }

    /// <summary>Lets the partner see the dials move, and the time pass.</summary>
    public void Turn(string input, int seconds) => step.Show(StepPhase.Input, answer: 0, seconds, input);

    /// <summary>Whoever turned the dials tells how it ended.</summary>
    public IEnumerator Solve(int result, string input)
    {
        step.Show(StepPhase.Solved, result, text: input);
        return step.Until(StepPhase.Solved);
    }

    /// <summary>Waits for that.</summary>
    public IEnumerator Watch(Action<int, string> onSolved)
    {
        yield return step.Until(StepPhase.Solved);
        onSolved(step.Seen.Answer, step.Seen.Text);
        step.Show(StepPhase.Solved);
    }

    /// <summary>Waits until both have seen the result.</summary>
    public IEnumerator Close() => step.Meet(StepPhase.Close);
}
