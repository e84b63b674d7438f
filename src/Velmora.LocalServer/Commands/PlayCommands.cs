using System.Text.Json;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>The way through a story: chapters begun, places reached, chapters cleared.</summary>
internal static class PlayCommands
{
    /// <summary>The flag by which a story's last chapter says how it ended.</summary>
    private const string EndingFlag = "CFLG_ending";

    /// <summary>Keys of the language tables for somebody who is both players of a room.</summary>
    private static readonly WireValue SamePlayer = WireValue.Map(
        ("title_i18n_key", "SAME_PLAYER_TITLE"), ("desc_i18n_key", "SAME_PLAYER_MESSAGE"));

    /// <summary>Finds the play of one player or two, and makes it when they never played this story.</summary>
    public static WireValue? Confirm(Call call)
    {
        call.CheckPlace();
        Account? partner = call.FindPartner();
        Play play = call.Plays.FindOrMake(call.StoryId, call.Account.Id, partner?.Id ?? 0);
        GoOnBehindEnd(call, play);
        PlayRecord record = call.Plays.Record(play, call.Account.Id);
        call.Plays.Save(record);

        // Where the partner has begun something that both wanted, there is a place for both.
        bool hasPlace = record.HasPlace || call.Plays.FindLeader(play).Round > record.Round;
        List<(string, WireValue)> answer =
            [("player_data", Progress(call, play, record)), ("is_exist_scenario_save_data", hasPlace)];
        if (partner is null && call.NamesThemselves())
            answer.Add(("error", WireValue.Map(("same_user", SamePlayer))));
        else if (FindOldGame(call) is { } whose)
            answer.Add(("error", WireValue.Map(("version_check", WireValue.Map(("error_type", whose))))));

        return WireValue.Map(answer);
    }

    public static WireValue? ShowProgress(Call call)
    {
        Play play = call.FindPlay();
        return Progress(call, play, call.Plays.Record(play, call.Account.Id));
    }

    public static WireValue? NameFigure(Call call) => call.ChangeRecord(record =>
    {
        record.Name = call.TextToKeep("chara_name");
        record.Figure = call.TextToKeep("chara_resource_id");
    });

    public static WireValue? ShowRecords(Call call)
    {
        Play play = call.FindPlay();
        return WireValue.List(play.Accounts
            .OrderByDescending(account => account == call.Account.Id)
            .Select(account => (Account: call.Session.Accounts.Find(account)!, Record: call.Plays.Record(play, account)))
            .Select(player => WireValue.Map(
                ("matching_identifier", player.Account.Identifier),
                ("chara_name", player.Record.Name),
                ("chara_resource_id", player.Record.Figure),
                ("episode_id", player.Record.Episode),
                ("chapter_id", player.Record.HasPlace ? player.Record.Chapter : 0),
                ("command_id", player.Record.Command),
                ("sync_command_id", player.Record.SyncCommand),
                ("story_id", player.Record.Episode),
                ("serial", player.Record.Serial),
                ("chapter_flags", player.Record.ChapterFlags))));
    }

    /// <summary>Nothing changes for a chapter that the player is in: after a game over the game comes back this way.</summary>
    public static WireValue? BeginChapter(Call call) => call.ChangeRecord(record =>
    {
        int episode = Math.Max(1, call.EpisodeId);

        // Behind the last chapter there is none to pay for.
        int chapter = Math.Clamp(call.ChapterId, 1, call.Story?.LastChapter(episode) ?? int.MaxValue);
        if (record.HasPlace && (record.Episode, record.Chapter) == (episode, chapter))
        {
            // A place before the first command would make the game begin again and again.
            record.Command = Math.Max(1, record.Command);
            return;
        }

        // A story's first chapter is free, and so is going back: who has not heard that the last one is over reads on in it.
        if (chapter > Math.Max(1, record.Chapter))
            call.Pay(call.Story?.Rules.ChapterPrice);

        record.Begin(episode, chapter, call.Story?.Serial ?? 1);
    });

    /// <summary>Begins where the way to an ending starts, with the flags that lead there.</summary>
    public static WireValue? BeginEnding(Call call)
    {
        Play play = call.FindPlay();
        PlayRecord record = call.Plays.Record(play, call.Account.Id);
        if (!record.TryEnterRound(call.Round))
            return null;

        int id = call.Number("ending_id");
        Ending? ending = call.FindEnding(id);

        // Whoever has paid for a way and never heard of it takes this one instead.
        if (!record.IsEndingPaid)
            call.Pay(call.Story?.Rules.ChapterPrice);

        int episode = Math.Max(1, call.EpisodeId > 0 ? call.EpisodeId : record.Episode);
        int chapter = ending is { Chapter: > 0 } ? ending.Chapter : call.Story?.LastChapter(episode) ?? 1;
        record.Begin(episode, chapter, call.Story?.Serial ?? 1);

        // Two who name their round are on the way from now on: whoever is cut off finds it begun. An older game may ask again.
        (record.Ending, record.IsEndingPaid) = (id, !play.IsForTwo || call.Round is null);
        call.Plays.Save(record);
        call.Plays.SaveEndFlags(play, ending is { Flags.Count: > 0 } ? JsonSerializer.Serialize(ending.Flags, DataFiles.Default.DictionaryStringDouble) : "");
        return null;
    }

    /// <summary>
    /// Whatever the game says holds, in another chapter too: after a loss of data it is further on than the server, and it has paid for that.
    /// </summary>
    public static WireValue? KeepPlace(Call call) => call.ChangeRecord(record =>
    {
        // A place that two have left may still come, when the server was away. Whoever plays alone is where they say.
        if (call.Round < record.Round && call.FindPlay().IsForTwo)
            return;

        if (call.Round is { } round && round != record.Round)
            call.ReturnPriceOfWay(record);

        record.Round = Math.Max(record.Round, call.Round ?? 0);
        record.IsFinished &= (record.Episode, record.Chapter) == (call.EpisodeId, call.ChapterId);
        record.Episode = call.EpisodeId;
        record.Chapter = call.ChapterId;
        record.Command = call.Number("command_id");
        record.SyncCommand = call.Number("sync_command_id");
        record.Serial = call.Number("serial");
        record.ChapterFlags = call.TextToKeep("chapter_flags");
        record.IsEndingPaid = false;
    });

    public static WireValue? KeepEndFlags(Call call)
    {
        Play play = call.FindPlay();
        string flags = call.TextToKeep("end_flags");
        if (call.Round < call.Plays.FindLeader(play).Round)
            return null;

        call.Plays.SaveEndFlags(play, flags);
        return null;
    }

    /// <summary>Pays the bonus of a chapter to all who played it. After the last one the story has reached an ending.</summary>
    public static WireValue? ClearChapter(Call call)
    {
        Play play = call.FindPlay();
        bool isLast = call.Story?.IsLastChapter(call.EpisodeId, call.ChapterId) ?? false;
        int ending = isLast ? ReachedEnding(call, call.Plays.Record(play, call.Account.Id)) : 0;
        if (isLast)
        {
            foreach (int account in play.Accounts)
            {
                PlayRecord record = call.Plays.Record(play, account);
                record.Finish(ending);
                call.Plays.Save(record, isUse: account == call.Account.Id);
            }
        }

        return WireValue.Map(
            ("clear_bonuses", WireValue.List([.. play.Accounts.Select(account => ChapterBonuses.Give(call, account)).OfType<WireValue>()])),
            ("video_bonuses", WireValue.List([.. play.Accounts.Select(account => ChapterBonuses.OfferVideo(call, account)).OfType<WireValue>()])),
            ("clear_ending_info", WireValue.Map(("ending_id", ending))));
    }

    public static WireValue? SetBack(Call call) => call.ChangeRecord(record =>
    {
        if (record.TryEnterRound(call.Round))
            call.SetBack(record);
    });

    public static WireValue? BeginAnew(Call call) => call.ChangeRecord(record =>
    {
        if (!record.TryEnterRound(call.Round))
            return;

        call.SetBack(record);
        call.Plays.SaveEndFlags(call.FindPlay(), "");
    });

    public static WireValue? NoPenalty(Call call) => WireValue.Map(("penalty_num", 0));

    /// <summary>Two games of different versions can't play together. 1 when the player's own is the older one, 2 when the partner's is.</summary>
    private static int? FindOldGame(Call call) =>
        Version.TryParse(call.Text("app_version"), out Version? own) && Version.TryParse(call.Text("partner_app_version"), out Version? others)
        && own != others
            ? own < others ? 1 : 2
            : null;

    private static WireValue Progress(Call call, Play play, PlayRecord record)
    {
        PlayRecord leader = call.Plays.FindLeader(play);
        return WireValue.Map(
            ("player_id", play.Id),
            ("end_flags", play.EndFlags),
            ("chapter_flags", record.ChapterFlags),
            ("is_clear", record.IsCleared ? 1 : 0),
            ("is_ending_new", record.IsEndingNew ? 1 : 0),
            ("open_ending_ids", WireValue.List(record.OpenEndings)),
            ("round", record.Round),
            ("latest_round", leader.Round),
            ("latest_ending_id", leader.Ending));
    }

    /// <summary>
    /// Who has read a story to its end goes on when it has got another chapter. No page has named a price, so nobody pays, and of two neither.
    /// </summary>
    private static void GoOnBehindEnd(Call call, Play play)
    {
        if (call.Story is not { } story)
            return;

        foreach (PlayRecord record in play.Accounts.Select(account => call.Plays.Record(play, account)))
        {
            if (!record.IsFinished || story.LastChapter(record.Episode) <= record.Chapter)
                continue;

            record.Begin(record.Episode, record.Chapter + 1, story.Serial);
            call.Plays.Save(record, isUse: false);
        }
    }

    /// <summary>The last chapter's script says which ending it is; a story with one ending need not.</summary>
    private static int ReachedEnding(Call call, PlayRecord record)
    {
        try
        {
            using JsonDocument flags = JsonDocument.Parse(record.ChapterFlags is "" ? "{}" : record.ChapterFlags);
            return flags.RootElement.TryGetProperty(EndingFlag, out JsonElement flag) && call.FindEnding((int)flag.GetDouble()) is { } ending
                ? ending.Id
                : 1;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException)
        {
            call.Session.Log.Write($"The chapter's flags cannot be read, so it has ending 1. {error.Message}");
            return 1;
        }
    }
}
