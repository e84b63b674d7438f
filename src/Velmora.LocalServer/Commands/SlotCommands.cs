using System.Globalization;
using Velmora.LocalServer.State;
using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>Saves that a player keeps for each episode, and the name the player has in a story.</summary>
internal static class SlotCommands
{
    public static WireValue? Keep(Call call)
    {
        Write(call, call.ChapterId, call.Number("command_id"), call.Number("point"), call.TextToKeep("data"));
        return null;
    }

    /// <summary>Goes on with the save, or begins the chapter when the save is of another one.</summary>
    public static WireValue? Open(Call call)
    {
        if (FindChapter(call) != call.ChapterId)
            Write(call, call.ChapterId, command: 1);

        call.Session.OpenedSlot = (call.EpisodeId, call.Number("save_slot"));
        return null;
    }

    /// <summary>Command 0 makes the game begin the chapter again. It hears that once, or it would never get on.</summary>
    public static WireValue? Restart(Call call)
    {
        Write(call, call.ChapterId, command: 0);
        call.Session.OpenedSlot = (call.EpisodeId, call.Number("save_slot"));
        return null;
    }

    /// <summary>Only the save that the same batch has opened: the game may have newer ones than the server.</summary>
    public static WireValue? Show(Call call)
    {
        if (call.Session.OpenedSlot is not var (episode, slot))
            return WireValue.List(Array.Empty<WireValue>());

        List<WireValue> saves = call.Database.Read(
            $"""
            select * from slot_saves
            where account = {call.Account.Id} and story = {call.StoryId} and episode = {episode} and slot = {slot}
            """,
            row => WireValue.Map(
                ("plovra_id", row.Int("story")),
                ("episode_id", row.Int("episode")),
                ("story_id", row.Int("episode")),
                ("language_id", row.Int("language")),
                ("chapter_id", row.Int("chapter")),
                ("command_id", row.Int("command")),
                ("save_slot", row.Int("slot")),
                ("point", row.Int("point")),
                ("last_played_at", row.Text("played_at")),
                ("serial", row.Int("serial")),
                ("version", row.Text("version")),
                ("data", row.Text("flags"))));
        call.Database.Run($"""
            update slot_saves set command = 1
            where account = {call.Account.Id} and story = {call.StoryId} and episode = {episode} and slot = {slot} and command = 0
            """);
        return WireValue.List(saves);
    }

    public static WireValue? Delete(Call call)
    {
        call.Database.Run($"""
            delete from slot_saves where account = {call.Account.Id} and story = {call.StoryId}
            and episode = {call.EpisodeId} and slot = {call.Number("save_slot")}
            """);
        if (call.Plays.FindLast(call.StoryId, call.Account.Id) is not { } play)
            return null;

        PlayRecord record = call.Plays.Record(play, call.Account.Id);
        call.SetBack(record);
        call.Plays.Save(record);
        return null;
    }

    public static WireValue? KeepNickname(Call call)
    {
        call.CheckPlace();
        call.Database.Run($"replace into nicknames (account, story, name) values ({call.Account.Id}, {call.StoryId}, {call.TextToKeep("nickname")})");
        return null;
    }

    public static WireValue? ShowNickname(Call call) => WireValue.List(call.Database.Read(
        $"select name from nicknames where account = {call.Account.Id} and story = {call.StoryId}",
        row => WireValue.Map(("plovra_id", call.StoryId), ("nickname", row.Text("name")), ("version", call.Story?.Version ?? ""))));

    private static int? FindChapter(Call call) => call.Database.Read<int?>(
        $"""
        select chapter from slot_saves where account = {call.Account.Id} and story = {call.StoryId}
        and episode = {call.EpisodeId} and slot = {call.Number("save_slot")}
        """,
        row => row.Int("chapter")).FirstOrDefault();

    private static void Write(Call call, int chapter, int command, int point = 0, string flags = "")
    {
        call.CheckPlace();
        call.Database.Run($"""
            replace into slot_saves (account, story, episode, slot, chapter, command, point, serial, version, language, played_at, flags)
            values ({call.Account.Id}, {call.StoryId}, {call.EpisodeId}, {call.Number("save_slot")}, {chapter}, {command}, {point},
                {call.Story?.Serial ?? 1}, {call.Story?.Version ?? ""}, {call.Session.Languages.Find(call.Account.Language).Id},
                {call.Session.Now.UtcDateTime.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)}, {flags})
            """);
    }
}
