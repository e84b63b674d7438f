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
        PlayRecord record = call.Plays.Record(play, call.Account.Id);
        // Who has read a story to its end goes on when it has got another chapter.
        if (record.IsFinished && call.Story is { } story && story.LastChapter(record.Episode) > record.Chapter)
            record.Begin(record.Episode, record.Chapter + 1, story.Serial);

        call.Plays.Save(record);

        List<(string, WireValue)> answer =
            [("player_data", Progress(play, record)), ("is_exist_scenario_save_data", record.HasPlace)];
        if (partner is null && call.NamesThemselves())
            answer.Add(("error", WireValue.Map(("same_user", SamePlayer))));
        else if (FindOldGame(call) is { } whose)
            answer.Add(("error", WireValue.Map(("version_check", WireValue.Map(("error_type", whose))))));

        return WireValue.Map(answer);
    }

    public static WireValue? ShowProgress(Call call)
    {
        Play play = call.FindPlay();
        return Progress(play, call.Plays.Record(play, call.Account.Id));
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
        int chapter = Math.Max(1, call.ChapterId);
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
        int episode = Math.Max(1, call.EpisodeId);
        Ending? ending = call.FindEnding(call.Number("ending_id"));
        PlayRecord record = call.Plays.Record(play, call.Account.Id);
        if (!record.IsEndingPaid)
            call.Pay(call.Story?.Rules.ChapterPrice);

        int chapter = ending is { Chapter: > 0 } ? ending.Chapter : call.Story?.LastChapter(episode) ?? 1;
        record.Begin(episode, chapter, call.Story?.Serial ?? 1);
        record.IsEndingPaid = true;
        call.Plays.Save(record);
        call.Plays.SaveEndFlags(play, ending is { Flags.Count: > 0 } ? JsonSerializer.Serialize(ending.Flags, DataFiles.Default.DictionaryStringDouble) : "");
        return null;
    }

    /// <summary>
    /// Whatever the game says holds, in another chapter too: after a loss of data it is further on than the server, and it has paid for that.
    /// </summary>
    public static WireValue? KeepPlace(Call call) => call.ChangeRecord(record =>
    {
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
        call.Plays.SaveEndFlags(call.FindPlay(), call.TextToKeep("end_flags"));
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

    public static WireValue? SetBack(Call call) => call.ChangeRecord(record => record.SetBack());

    public static WireValue? BeginAnew(Call call)
    {
        call.Plays.SaveEndFlags(call.FindPlay(), "");
        return SetBack(call);
    }

    public static WireValue? NoPenalty(Call call) => WireValue.Map(("penalty_num", 0));

    /// <summary>Two games of different versions can't play together. 1 when the player's own is the older one, 2 when the partner's is.</summary>
    private static int? FindOldGame(Call call) =>
        Version.TryParse(call.Text("app_version"), out Version? own) && Version.TryParse(call.Text("partner_app_version"), out Version? others)
        && own != others
            ? own < others ? 1 : 2
            : null;

    private static WireValue Progress(Play play, PlayRecord record) => WireValue.Map(
        ("player_id", play.Id),
        ("end_flags", play.EndFlags),
        ("chapter_flags", record.ChapterFlags),
        ("is_clear", record.IsCleared ? 1 : 0),
        ("is_ending_new", record.IsEndingNew ? 1 : 0),
        ("open_ending_ids", WireValue.List(record.OpenEndings)));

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
