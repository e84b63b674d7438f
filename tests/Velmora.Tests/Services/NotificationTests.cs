using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Platform.Notices;
using Velmora.Engine.Tests;
using Velmora.Services.Platform;

namespace Velmora.Tests.Services;

public sealed class NotificationTests : EngineTest
{
    private readonly List<string> shown = [];

    public NotificationTests() => DesktopNotices.Presenter = notice => shown.Add($"{notice.Id} {notice.Title}: {notice.Text}");

    [Fact]
    public void A_notice_comes_at_its_time_though_nobody_looks_at_the_game()
    {
        NotificationManager manager = Make<NotificationManager>();
        manager.Notify("Ticket", "Read on.", 60, 1);
        Backend.IsPaused = true;
        Clock.TimeScale = 0;
        Steps(64 * 59);
        Assert.Empty(shown);

        Steps(64 * 2);
        Assert.Equal(["1 Ticket: Read on."], shown);

        // The machine sleeps: its date goes on, the clock of the game does not.
        manager.Notify("Week", "Come back.", 3600, 2);
        Time.Start += TimeSpan.FromHours(1);
        Steps(64);
        Assert.Equal(["1 Ticket: Read on.", "2 Week: Come back."], shown);
    }

    [Fact]
    public void Each_free_ticket_has_its_notice_though_the_next_one_is_on_its_way_at_once()
    {
        NotificationManager manager = Make<NotificationManager>();
        UserDataManager player = Make<UserDataManager>();
        player.OnTicketExpected += () => manager.Notify("Ticket", "", player.GetTimeTillRefillTicekt(), 1);
        player.OnTicketDue += () =>
        {
            player.UserStatus.FreeTicketTimeStamp += 60;
            player.ActivateTicketRefillTimer();
        };
        player.UserStatus.FreeTicketTimeStamp = (int)DateTimeUtility.NowUnixSeconds() + 60;
        player.ActivateAllTimer();

        // As uneven as real frames are.
        for (int i = 0; i < 181 * 40; i++)
            Step(i % 2 == 0 ? 0.02f : 0.03f);

        Assert.Equal(3, shown.Count);
    }

    [Fact]
    public void The_same_id_stands_for_the_same_notice_until_it_has_come()
    {
        NotificationManager manager = Make<NotificationManager>();
        manager.Notify("Early", "", 1, 1);
        manager.Notify("Late", "", 3, 1);
        manager.Notify("Never", "", 1, 2);
        manager.ClearNotification(2);
        manager.ClearNotification(3);
        Steps(64 * 2);
        Assert.Empty(shown);

        Steps(64 * 2);
        manager.Notify("At once", "", 0, 1);
        Assert.Equal(["1 Late: ", "1 At once: "], shown);
    }

    [Fact]
    public void A_notice_speaks_the_language_that_the_player_has_when_it_comes()
    {
        UserDataManager player = Make<UserDataManager>();
        player.UserLocal.LangCode = "en";
        string asked = MasterDataManager.I18N("TICKET_REFILL_TITLE");
        Make<NotificationManager>().Notify("TICKET_REFILL_TITLE", "Mira", 1, 1);

        player.UserLocal.LangCode = "ja";
        Steps(64 * 2);
        Assert.Equal([$"1 {MasterDataManager.I18N("TICKET_REFILL_TITLE")}: Mira"], shown);
        Assert.DoesNotContain(asked, shown[0], StringComparison.Ordinal);
    }
}
