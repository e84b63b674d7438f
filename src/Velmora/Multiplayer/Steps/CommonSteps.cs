using System.Collections;

namespace Velmora.Multiplayer.Steps;

/// <summary>
/// Counts the steps that two players take together. Whenever the story starts, both agree on a new number first: one of them may
/// have started the game again, or have come less far than the other.
/// </summary>
public sealed class CommonSteps(IPair pair)
{
    /// <summary>The numbers from one start to the next.</summary>
    private const int Span = 100_000;

    /// <summary>Whether two steps belong to the same start of the story.</summary>
    public static bool IsSameStart(int step, int other) => step / Span == other / Span;

    /// <summary>Begins the next step.</summary>
    public CommonStep Next() => new(pair, pair.Own.Number + 1);

    /// <summary>Waits until both players start the story, and tells each where the other one stands.</summary>
    /// <param name="place">Where this player's save stands.</param>
    /// <param name="onMet">Hears the place of the partner.</param>
    public IEnumerator Begin(string place, Action<string> onMet)
    {
        CommonStep step = Open(IsBeginning(pair.Partner) && pair.Partner.Number > pair.Own.Number ? pair.Partner.Number : NextStart());

        // The partner may have given up the start that is seen, and begins the next one.
        string partnerPlace;
        do
        {
            while (!IsSameStart(pair.Partner.Number))
            {
                // The higher number holds. Whoever has it without beginning is still in the story as it was before.
                if (pair.Partner.Number > pair.Own.Number)
                    step = Open(IsBeginning(pair.Partner) ? pair.Partner.Number : NextStart());

                yield return null;
            }

            yield return step.Until(StepPhase.Beginning);
            partnerPlace = step.Seen.Text;
            yield return step.Meet(StepPhase.Begun);
        }
        while (!IsSameStart(pair.Partner.Number));

        onMet(partnerPlace);

        CommonStep Open(int start)
        {
            var opened = new CommonStep(pair, start);
            opened.Show(StepPhase.Beginning, answer: 0, text: place);
            return opened;
        }
    }

    private static bool IsBeginning(StepValue value) => value.Phase is StepPhase.Beginning;

    private bool IsSameStart(int other) => IsSameStart(other, pair.Own.Number);

    /// <summary>A number above all that either player has shown.</summary>
    private int NextStart() => ((Math.Max(pair.Own.Number, pair.Partner.Number) / Span) + 1) * Span;
}
