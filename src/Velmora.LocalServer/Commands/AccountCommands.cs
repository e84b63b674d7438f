using System.Text.Json;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>What a player has, whatever the story.</summary>
internal static class AccountCommands
{
    private const int FirstStart = 1;

    // How a question is answered, as games know it.
    private const int SingleChoice = 2;
    private const int MultipleChoice = 3;
    private const int FreeText = 4;

    public static WireValue? Greeting(Call call)
    {
        // Who has begun a story once keeps its episode in the record, also after a new game.
        bool isFinished = call.Database.Has($"select 1 from answered where account = {call.Account.Id} and questionnaire = {FirstStart}")
            || call.Database.Has($"select 1 from records where account = {call.Account.Id} and episode > 0");
        return WireValue.Map(
            ("bonus", WireValue.Map(("ticket", 0), ("ruby", 0))),
            ("is_finish_tutorial", isFinished ? 1 : 0),
            ("is_exist_player", 1));
    }

    public static WireValue? Status(Call call)
    {
        Account account = call.Account;
        PlayerRules rules = call.Session.Library.Players;
        long ticket = TimeIn(call, rules.FreeTicket.Minutes);
        long video = TimeIn(call, rules.Video.Minutes);

        // A clock that was wrong for a while does not make the player wait for years.
        bool isTicketDue = account.NextTicket > ticket || (account.NextTicket == 0 && account.Tickets < rules.FreeTicket.UpTo);
        if (isTicketDue || account.NextVideo > video)
        {
            account.NextTicket = isTicketDue ? ticket : account.NextTicket;
            account.NextVideo = Math.Min(account.NextVideo, video);
            call.Session.Accounts.Save(account);
        }

        return WireValue.Map(
            ("user_id", account.Id),
            ("point", account.Points),
            ("ticket", account.Tickets),
            ("ruby", account.Rubies),
            ("lang", call.Session.Languages.Find(account.Language).Id),
            ("free_ticket_time_stamp", account.NextTicket),
            ("video_bonus_time_stamp", account.NextVideo),
            ("email", ""),
            ("identifier", ""),
            ("matching_identifier", account.Identifier));
    }

    public static WireValue? ChooseLanguage(Call call)
    {
        call.Account.Language = call.Session.Languages.Find(call.Number("language_id")).Id;
        call.Session.Accounts.Save(call.Account);
        return null;
    }

    /// <summary>Whoever was away finds as many as came due, up to the most.</summary>
    public static WireValue? TakeFreeTicket(Call call)
    {
        Account account = call.Account;
        FreeTicket rule = call.Session.Library.Players.FreeTicket;
        long late = call.Session.Now.ToUnixTimeSeconds() - account.NextTicket;
        if (account.NextTicket == 0 || late < 0)
            return null;

        long interval = rule.Minutes * 60L;
        int missing = Math.Max(1, rule.UpTo - account.Tickets);
        long due = interval > 0 ? 1 + (late / interval) : missing;
        account.Receive(new Price(Tickets: (int)Math.Min(due, missing)));

        // Without a time the next status plans one.
        account.NextTicket = due < missing ? account.NextTicket + (due * interval) : 0;
        call.Session.Accounts.Save(account);
        return null;
    }

    public static WireValue? VideosLeft(Call call) => WireValue.Map(("bonus", call.Account.Videos));

    public static WireValue? RewardVideo(Call call)
    {
        VideoRule rule = call.Session.Library.Players.Video;
        Account account = call.Account;
        if (account.Videos == 0 || account.NextVideo > call.Session.Now.ToUnixTimeSeconds())
            return null;

        account.Videos--;
        account.NextVideo = TimeIn(call, rule.Minutes);
        account.Receive(new Price(Tickets: rule.Tickets));
        call.Session.Accounts.Save(account);
        return WireValue.Map(("asset_group_id", Price.TicketGroup), ("asset_num", rule.Tickets));
    }

    public static WireValue? GivePresent(Call call)
    {
        if (call.FindPartner() is not { } partner)
            return null;

        int wanted = Math.Max(0, call.Number("present_num"));
        Price present = call.Number("asset_group_id") switch
        {
            Price.RubyGroup => new Price(Rubies: Math.Min(wanted, call.Account.Rubies)),
            Price.TicketGroup => new Price(Tickets: Math.Min(wanted, call.Account.Tickets)),
            _ => Price.Nothing,
        };
        call.Account.Pay(present);
        partner.Receive(present);
        call.Session.Accounts.Save(call.Account);
        call.Session.Accounts.Save(partner);
        return null;
    }

    public static WireValue? AskQuestions(Call call)
    {
        int id = call.Number("question_id");
        if (FindQuestionnaire(call, id) is not { } questionnaire)
            return null;

        bool isAnswered = call.Database.Has($"select 1 from answered where account = {call.Account.Id} and questionnaire = {id}");
        return WireValue.Map(
            ("is_answered", isAnswered),
            ("question_data", WireValue.List(questionnaire.Pages.Select((page, index) => WireValue.Map(
                ("page_no", index + 1),
                ("page_type", page.Options.Length == 0 ? FreeText : page.Most == 1 ? SingleChoice : MultipleChoice),
                ("page_param", page.Most),
                ("is_answer_required", page.IsRequired),
                ("text_key_array", WireValue.List(page.Options.Prepend(page.Question))))))));
    }

    public static WireValue? KeepAnswers(Call call)
    {
        int id = call.Number("question_id");
        if (call.Session.IsGuest && id != FirstStart && FindQuestionnaire(call, id) is null)
            throw new FormatException($"A guest answers questionnaire {id}, which there is not.");

        call.Database.Run($"""
            insert or ignore into answered (account, questionnaire, answers) values ({call.Account.Id}, {id}, {call.TextToKeep("answer_data")})
            """);
        return null;
    }

    public static WireValue? StatisticsId(Call call) => call.Account.Identifier;

    public static WireValue? Points(Call call) => WireValue.Map(("point", call.Account.Points));

    public static WireValue? PointOffers(Call call) => WireValue.Map(("point", call.Account.Points), ("prize", 0), ("ad", 0));

    public static WireValue? NoBonus(Call call) => WireValue.Map(("bonus", WireValue.Map(("ticket", 0), ("ruby", 0))));

    public static WireValue? NoMail(Call call) => WireValue.List([false, "This server sends no mail."]);

    /// <summary>The game forgets its records once the server names them. Here nobody studies them.</summary>
    public static WireValue? TakeAnalysis(Call call)
    {
        try
        {
            using JsonDocument json = JsonDocument.Parse(call.Text("json"));
            return WireValue.List([.. json.RootElement.GetProperty("list").EnumerateArray().Select(record => record.GetProperty("id").ToString())]);
        }
        catch (Exception error) when (error is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            call.Session.Log.Write($"Records for analysis cannot be read. {error.Message}");
            return WireValue.List(Array.Empty<string>());
        }
    }

    public static WireValue? LogReport(Call call)
    {
        string[] parts = [call.Text("type"), call.Text("condition"), call.Text("trace"), call.Text("request"), call.Text("response")];
        call.Session.Log.Write($"The game reports: {string.Join(" | ", parts.Where(part => part.Length > 0))}");
        return null;
    }

    /// <summary>The time in so many minutes, in Unix seconds. Games read 32 bits of it, however long an author lets players wait.</summary>
    private static long TimeIn(Call call, int minutes) => Math.Min(int.MaxValue, call.Session.Now.AddMinutes(minutes).ToUnixTimeSeconds());

    private static Questionnaire? FindQuestionnaire(Call call, int id) =>
        Array.Find(call.Session.Library.Players.Questionnaires, known => known.Id == id);
}
