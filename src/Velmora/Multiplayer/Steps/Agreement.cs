using System.Collections;

namespace Velmora.Multiplayer.Steps;

/// <summary>
/// Asks the partner to do something together outside the script. Both have to wish the same at the same time. It has no number,
/// since one may ask while the other does not.
/// </summary>
public sealed class Agreement(IPair pair, Func<double> clock)
{
    /// <summary>Seconds that the partner has for the same wish.</summary>
    public const float Patience = 10;

    /// <summary>Seconds since the player asked.</summary>
    private double elapsed;
    private bool isCancelled;

    /// <summary>How asking the partner can end.</summary>
    public enum Outcome
    {
        Agreed,

        /// <summary>The partner wishes something else.</summary>
        NotMatch,

        TimeIsUp,

        Cancel,
    }

    /// <summary>Takes the wish back, unless the partner has agreed already.</summary>
    public void Cancel() => isCancelled = true;

    public IEnumerator Ask(int wish, Action<Outcome> onEnd)
    {
        double start = clock();
        AskValue before = pair.PartnerAsk;
        int settled = pair.OwnAsk.Accepted;

        // Whoever has started the game again must not find an old agreement.
        int attempt = Math.Max(pair.OwnAsk.Attempt, before.Accepted) + 1;
        pair.OwnAsk = pair.OwnAsk with { Attempt = attempt, Wish = wish, IsOpen = true };

        Outcome? end;
        try
        {
            while ((end = Look(before.Attempt, settled, attempt)) is null)
            {
                yield return null;
                elapsed = clock() - start;
            }
        }
        finally
        {
            // Also when the page goes on which the player asked.
            pair.OwnAsk = pair.OwnAsk with { IsOpen = false };
        }

        onEnd(end.Value);
    }

    private Outcome? Look(int before, int settled, int attempt)
    {
        AskValue partner = pair.PartnerAsk;
        int wish = pair.OwnAsk.Wish;
        if (partner.Accepted == attempt)
        {
            pair.OwnAsk = pair.OwnAsk with { Accepted = partner.AcceptedIn, AcceptedIn = attempt };
            return Outcome.Agreed;
        }

        // The partner has yet to see that the last wish has come true.
        if (partner.Attempt == settled)
            return GiveUp();

        // Only the partner can still give up, who may have seen that this player agrees.
        if (partner.IsOpen && (pair.OwnAsk.Accepted, pair.OwnAsk.AcceptedIn) == (partner.Attempt, attempt))
            return null;

        if (!pair.IsTogether)
            return GiveUp();

        if (partner.IsOpen && partner.Wish == wish)
        {
            pair.OwnAsk = pair.OwnAsk with { Accepted = partner.Attempt, AcceptedIn = attempt };
            return null;
        }

        if (partner.Wish != wish && (partner.IsOpen || partner.Attempt > before))
            return Outcome.NotMatch;

        return GiveUp();
    }

    private Outcome? GiveUp() => isCancelled ? Outcome.Cancel : elapsed >= Patience ? Outcome.TimeIsUp : null;
}
