using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Velmora.LocalServer.State;

/// <summary>Who plays what with whom, and where each of them is.</summary>
internal sealed class Plays(Database database)
{
    public Play? Find(int id) => database.Find($"select * from plays where id = {id}", ReadPlay);

    /// <summary>The play of one account, or of two in either order; a partner of 0 means solo play.</summary>
    public Play? Find(int story, int account, int partner) => database.Find(
        $"""
        select * from plays where first = {account} and second = {partner} and story = {story}
        union all select * from plays where first = {partner} and second = {account} and story = {story}
        """, ReadPlay);

    public Play FindOrMake(int story, int account, int partner)
    {
        if (Find(story, account, partner) is { } known)
            return known;

        database.Run($"insert into plays (story, first, second) values ({story}, {account}, {partner})");
        return Find(story, account, partner)!;
    }

    /// <summary>The play that an account used last in a story.</summary>
    public Play? FindLast(int story, int account) => database.Find(
        $"""
        select plays.* from plays join records on records.play = plays.id
        where plays.story = {story} and records.account = {account} order by records.used desc limit 1
        """, ReadPlay);

    public void SaveEndFlags(Play play, string flags) => database.Run($"update plays set end_flags = {flags} where id = {play.Id}");

    /// <summary>A player's place in a play; a new one before anything is begun.</summary>
    public PlayRecord Record(Play play, int account) =>
        database.Find($"select * from records where play = {play.Id} and account = {account}", ReadRecord)
        ?? new PlayRecord { Play = play.Id, Account = account };

    /// <summary>The place of whoever has begun the latest round of a play.</summary>
    public PlayRecord FindLeader(Play play) => play.Accounts.Select(account => Record(play, account)).MaxBy(record => record.Round)!;

    /// <param name="record">The place to save.</param>
    /// <param name="isUse">False when the partner has changed it: the player may be in another play by now.</param>
    public void Save(PlayRecord record, bool isUse = true) => database.Run($"""
        replace into records (play, account, name, figure, episode, chapter, command, sync_command, serial, chapter_flags,
            is_finished, is_cleared, open_endings, is_ending_new, is_game_over, is_ending_paid, round, ending, used)
        values ({record.Play}, {record.Account}, {record.Name}, {record.Figure}, {record.Episode}, {record.Chapter}, {record.Command},
            {record.SyncCommand}, {record.Serial}, {record.ChapterFlags}, {record.IsFinished}, {record.IsCleared},
            {string.Join(' ', record.OpenEndings)}, {record.IsEndingNew}, {record.IsGameOver}, {record.IsEndingPaid},
            {record.Round}, {record.Ending},
            case when {isUse} then (select coalesce(max(used), 0) + 1 from records) else {record.Used} end)
        """);

    private static Play ReadPlay(SqliteDataReader row) =>
        new(row.Int("id"), row.Int("story"), row.Int("first"), row.Int("second"), row.Text("end_flags"));

    private static PlayRecord ReadRecord(SqliteDataReader row) => new()
    {
        Play = row.Int("play"),
        Account = row.Int("account"),
        Name = row.Text("name"),
        Figure = row.Text("figure"),
        Episode = row.Int("episode"),
        Chapter = row.Int("chapter"),
        Command = row.Int("command"),
        SyncCommand = row.Int("sync_command"),
        Serial = row.Int("serial"),
        ChapterFlags = row.Text("chapter_flags"),
        IsFinished = row.Flag("is_finished"),
        IsCleared = row.Flag("is_cleared"),
        OpenEndings =
        [
            .. row.Text("open_endings").Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(ending => int.Parse(ending, CultureInfo.InvariantCulture)),
        ],
        IsEndingNew = row.Flag("is_ending_new"),
        IsGameOver = row.Flag("is_game_over"),
        IsEndingPaid = row.Flag("is_ending_paid"),
        Round = row.Int("round"),
        Ending = row.Int("ending"),
        Used = row.Int("used"),
    };
}
