using System.Collections;
using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Data.User.Answers;
using Velmora.Engine.Tasks;

namespace Velmora.Data.User;

// The free ticket that comes with time, and what comes with a login or the end of a story.
public sealed partial class UserDataManager
{
    /// <summary>Seconds between two looks at the clock, and at least between two requests for a ticket.</summary>
    private const float CountdownStep = 0.5f;

    /// <summary>Seconds until the player asks again for a ticket that the server has not got yet: its clock may be behind.</summary>
    private const float TicketPatience = 60;

    private FrameTask? ticketCountdown;

    /// <summary>The ticket that a notice will tell of, or has told of, by its time.</summary>
    private int expected;

    /// <summary>The ticket that was asked for last, by its time, and when that was.</summary>
    private (int TimeStamp, double AskedAt)? asked;

    /// <summary>Hears of what the player is to be told.</summary>
    public event Action<News>? OnNews;

    /// <summary>Hears that a free ticket is on its way, for a notice when it comes.</summary>
    public event Action? OnTicketExpected;

    /// <summary>Hears that the time of the next free ticket has come.</summary>
    public event Action? OnTicketDue;

    public bool IsRefillingTicket => UserStatus.FreeTicketTimeStamp > 0;

    public bool HasEpisodeBonus => !EpisodeBonus.IsEmpty;

    public bool HasLoginBonus => !LoginBonus.IsEmpty;

    /// <summary>Seconds until the next free ticket; below 0 when its time has passed.</summary>
    public long GetTimeTillRefillTicekt() => UserStatus.FreeTicketTimeStamp - (long)DateTimeUtility.NowUnixSeconds();

    /// <summary>Seconds until the next video with a reward.</summary>
    public long GetTimeTillVideoBonus() => UserStatus.VideoBonusTimeStamp - (long)DateTimeUtility.NowUnixSeconds();

    public void ActivateAllTimer() => ActivateTicketRefillTimer();

    /// <summary>Counts down to the next free ticket and asks for it then. A countdown that was under way gives way to the new one.</summary>
    public void ActivateTicketRefillTimer()
    {
        ticketCountdown?.Stop();
        ticketCountdown = StartTask(CountDownToTicket());
    }

    /// <summary>Tells of what the end of a story has brought, and then makes the call.</summary>
    public void AnnounceEpisodeBonus(Action? onClosed)
    {
        Announce(EpisodeBonus, "CHAPTER_COMPLETE_BONUS", onClosed);
        EpisodeBonus = default;
    }

    /// <summary>Tells of what the login has brought, and then makes the call.</summary>
    public void AnnounceLoginBonus(Action? onClosed)
    {
        Announce(LoginBonus, "LOGIN_BONUS", onClosed);
        LoginBonus = default;
    }

    /// <summary>Tickets alone are not announced; the counters show them.</summary>
    private void Announce(EpisodeBonus bonus, string key, Action? onClosed)
    {
        if (bonus.Rubies < 1 || OnNews is null)
        {
            onClosed?.Invoke();
            return;
        }

        string message = bonus.Rubies == 1
            ? MasterDataManager.I18N(key + "_RUBY_MESSAGE")
            : string.Format(MasterDataManager.I18N(key + "_RUBIES_MESSAGE"), bonus.Rubies);
        OnNews(new News(MasterDataManager.I18N(key + "_TITLE"), message, onClosed));
    }

    private IEnumerator CountDownToTicket()
    {
        do
        {
            yield return Wait.RealSeconds(CountdownStep);
            if (IsRefillingTicket && UserStatus.FreeTicketTimeStamp != expected)
            {
                expected = UserStatus.FreeTicketTimeStamp;
                OnTicketExpected?.Invoke();
            }
        }
        while (!IsRefillingTicket || GetTimeTillRefillTicekt() > 0 || WasAskedLately());

        asked = (UserStatus.FreeTicketTimeStamp, Clock.RealTime);
        OnTicketDue?.Invoke();

        bool WasAskedLately() => asked is var (ticket, time) && ticket == UserStatus.FreeTicketTimeStamp && Clock.RealTime - time < TicketPatience;
    }

    /// <summary>A message, and what follows when the player has read it.</summary>
    public sealed record News(string Title, string Message, Action? OnRead);
}
