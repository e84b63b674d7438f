using System.Collections;

namespace Velmora.Multiplayer.Steps;

/// <summary>
/// A place where two players meet. Each shows how far they are and waits until the partner has come as far. Whoever waits for
/// the last phase may find the partner in a later step, so only the phases before it carry an answer.
/// </summary>
public sealed class CommonStep
{
    private readonly IPair pair;
    private bool hasFlags;

    internal CommonStep(IPair pair, int number)
    {
        this.pair = pair;
        Number = number;
        (string chapter, string end) = pair.Flags;
        pair.Own = new StepValue { Number = number, ChapterFlags = chapter, EndFlags = end };
    }

    public int Number { get; }

    /// <summary>What the partner showed when the last wait was over.</summary>
    public StepValue Seen { get; private set; } = StepValue.None;

    /// <summary>What the partner shows now; nothing while they are in another step.</summary>
    public StepValue Partner => pair.Partner.Number == Number ? pair.Partner : StepValue.None;

    /// <summary>The partner is in a later step already.</summary>
    public bool IsLeft => pair.Partner.Number > Number;

    /// <summary>The partner has gone on from here, and does not begin the story anew.</summary>
    public bool IsPassed => IsLeft && CommonSteps.IsSameStart(pair.Partner.Number, Number);

    /// <summary>The partner begins the story anew without having come here, and takes the player along.</summary>
    private bool HasTurnedAway => Seen.Number < Number && !CommonSteps.IsSameStart(pair.Partner.Number, Number);

    public void Show(StepPhase phase) => pair.Own = pair.Own with { Phase = phase };

    public void Show(StepPhase phase, int answer, int detail = 0, string text = "") =>
        pair.Own = pair.Own with { Phase = phase, Answer = answer, Detail = detail, Text = text };

    public IEnumerator Until(StepPhase phase)
    {
        while (!pair.Partner.HasReached(Number, phase) || HasTurnedAway)
            yield return null;

        Seen = pair.Partner;
        if (hasFlags || Seen.Number != Number)
            yield break;

        hasFlags = true;
        pair.TakePartnerFlags(Seen.ChapterFlags, Seen.EndFlags);
    }

    /// <summary>Shows a phase, and waits until the partner has reached it.</summary>
    public IEnumerator Meet(StepPhase phase)
    {
        Show(phase);
        return Until(phase);
    }
}
