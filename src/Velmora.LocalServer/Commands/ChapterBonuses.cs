using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>What the end of a chapter brings, to each player once.</summary>
internal static class ChapterBonuses
{
    private const string Played = "chapter";
    private const string VideoOffered = "video";
    private const string VideoWatched = "watched";

    /// <summary>Gives a player the chapter's bonus; none when there is none, or it was given before.</summary>
    public static WireValue? Give(Call call, int account)
    {
        bool isChapter = call.ChapterId >= 1 && call.ChapterId <= call.Story?.LastChapter(call.EpisodeId);
        Price bonus = isChapter ? call.Story!.Rules.ChapterBonus : Price.Nothing;
        if (bonus.Number == 0 || !Note(call, account, Played))
            return null;

        Account player = account == call.Account.Id ? call.Account : call.Session.Accounts.Find(account)!;
        player.Receive(bonus);
        call.Session.Accounts.Save(player);
        return Describe(player, bonus);
    }

    /// <summary>Offers tickets for a video, where players need tickets and videos give some.</summary>
    public static WireValue? OfferVideo(Call call, int account)
    {
        PlayerRules rules = call.Session.Library.Players;
        if (!rules.HasVideos || call.Story?.Rules.Prices is null || Has(call, account, VideoWatched))
            return null;

        Note(call, account, VideoOffered);
        return Describe(call.Session.Accounts.Find(account)!, new Price(Tickets: rules.Video.Tickets));
    }

    public static WireValue? RewardVideo(Call call)
    {
        if (!Has(call, call.Account.Id, VideoOffered) || !Note(call, call.Account.Id, VideoWatched))
            return null;

        int tickets = call.Session.Library.Players.Video.Tickets;
        call.Account.Receive(new Price(Tickets: tickets));
        call.Session.Accounts.Save(call.Account);
        return WireValue.Map(("asset_group_id", Price.TicketGroup), ("asset_num", tickets));
    }

    private static WireValue Describe(Account player, Price bonus) => WireValue.Map(
        ("matching_identifier", player.Identifier), ("asset_group_id", bonus.Group), ("asset_num", bonus.Number));

    private static bool Has(Call call, int account, string kind) => call.Database.Has($"""
        select 1 from bonuses where account = {account} and story = {call.StoryId}
        and episode = {call.EpisodeId} and chapter = {call.ChapterId} and kind = {kind}
        """);

    /// <summary>False when it was noted before.</summary>
    private static bool Note(Call call, int account, string kind) => call.Database.Run($"""
        insert or ignore into bonuses (account, story, episode, chapter, kind)
        values ({account}, {call.StoryId}, {call.EpisodeId}, {call.ChapterId}, {kind})
        """) > 0;
}
