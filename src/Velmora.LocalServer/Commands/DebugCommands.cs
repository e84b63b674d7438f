using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>Tools of developers. Without the server's own setting they change nothing.</summary>
internal static class DebugCommands
{
    private const int Rubies = 5;
    private const int Tickets = 7;
    private const int Points = 9;

    /// <summary>Everything the account has done; the pairs it belongs to lose their play.</summary>
    public static WireValue? ForgetAccount(Call call) => ForDevelopers(call, () =>
    {
        int id = call.Account.Id;
        call.Database.Run($"delete from records where play in (select id from plays where first = {id} or second = {id})");
        call.Database.Run($"delete from plays where first = {id} or second = {id}");
        call.Database.Run($"delete from slot_saves where account = {id}");
        call.Database.Run($"delete from nicknames where account = {id}");
        call.Database.Run($"delete from owned where account = {id}");
        call.Database.Run($"delete from answered where account = {id}");
        call.Database.Run($"delete from bonuses where account = {id}");
        call.Account.Language = 0;
        ResetBalances(call);
    });

    public static WireValue? ResetBalances(Call call) => ForDevelopers(call, () =>
    {
        StartBalance start = call.Session.Library.Players.Start;
        call.Account.Rubies = start.Rubies;
        call.Account.Tickets = start.Tickets;
        call.Account.Points = start.Points;
        call.Account.Videos = start.Videos;
        call.Account.NextTicket = 0;
        call.Account.NextVideo = 0;
        call.Session.Accounts.Save(call.Account);
    });

    public static WireValue? Grant(Call call) => ForDevelopers(call, () =>
    {
        int number = call.Number("asset_num");
        switch (call.Number("asset_id"))
        {
            case Rubies:
                call.Account.Rubies = Account.Add(call.Account.Rubies, number);
                break;
            case Tickets:
                call.Account.Tickets = Account.Add(call.Account.Tickets, number);
                break;
            case Points:
                call.Account.Points = Account.Add(call.Account.Points, number);
                break;
        }

        call.Session.Accounts.Save(call.Account);
    });

    public static WireValue? AllPackages(Call call) =>
        WireValue.List(call.Session.IsDeveloper ? call.Session.Library.Stories.Select(story => story.Package) : []);

    public static WireValue? MoveToChapter(Call call) => ForDevelopers(call, () =>
        call.ChangeRecord(record => record.Begin(call.EpisodeId, call.ChapterId, call.Story?.Serial ?? 1)));

    public static WireValue? CloseEndings(Call call) => ForDevelopers(call, () => call.ChangeRecord(record =>
    {
        record.OpenEndings.Clear();
        record.IsEndingNew = false;
    }));

    public static WireValue? OpenEndings(Call call) => ForDevelopers(call, () => call.ChangeRecord(record =>
        record.OpenEndings = [.. record.OpenEndings.Union(call.Numbers("ending_ids"))]));

    public static WireValue? ClearStory(Call call) => ForDevelopers(call, () => call.ChangeRecord(record =>
    {
        record.IsFinished = true;
        record.IsCleared = true;
    }));

    public static WireValue? ForgetAnswers(Call call) => ForDevelopers(call, () =>
        call.Database.Run($"delete from answered where account = {call.Account.Id}"));

    private static WireValue? ForDevelopers(Call call, Action work)
    {
        if (call.Session.IsDeveloper)
            work();

        return null;
    }
}
