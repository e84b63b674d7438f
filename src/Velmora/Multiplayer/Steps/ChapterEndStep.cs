using System.Collections;

namespace Velmora.Multiplayer.Steps;

/// <summary>
/// The end of a chapter: both save it, one tells the server for both, and both wish to go on. When the one who speaks to the
/// server changes meanwhile, the new one sends what nobody has confirmed.
/// </summary>
public sealed class ChapterEndStep(CommonSteps steps)
{
    private readonly CommonStep step = steps.Next();

    public required Func<IEnumerator> Save { get; init; }

    /// <summary>Tells the server that the chapter is over, and hands on its answer.</summary>
    public required Func<Action<string>, IEnumerator> Clear { get; init; }

    /// <summary>Whether this player speaks to the server for both, at this moment.</summary>
    public required Func<bool> IsSpeaker { get; init; }

    /// <summary>What the server has answered to this player, and to the partner. At least one of them has asked.</summary>
    public (string Own, string Partner) Answers { get; private set; } = ("", "");

    /// <summary>The partner wishes to go on, or has done so. That wish stays, so nobody has to choose at the same time.</summary>
    public bool HasPartnerChosen => step.IsPassed || step.Partner.Phase is StepPhase.SelectedScenario;

    public IEnumerator Run()
    {
        yield return step.Meet(StepPhase.Ready);
        yield return Save();
        yield return step.Meet(StepPhase.Saved);

        string own = "";
        while (own.Length == 0 && step.Partner.Phase < StepPhase.SendClearAPI)
        {
            if (IsSpeaker())
                yield return Clear(answer => own = answer);
            else
                yield return null;
        }

        step.Show(StepPhase.SendClearAPI, answer: 0, text: own);
        yield return step.Until(StepPhase.SendClearAPI);
        Answers = (own, step.Seen.Text);
    }

    /// <summary>Tells the partner that this player wishes to go on.</summary>
    public void Choose() => step.Show(StepPhase.SelectedScenario);
}
