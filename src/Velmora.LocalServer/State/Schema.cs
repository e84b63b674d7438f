namespace Velmora.LocalServer.State;

/// <summary>The tables. A change is one more step at the end, so that the data of every older server can follow.</summary>
internal static class Schema
{
    private static readonly string[] Steps =
    [
        """
        create table accounts (
            id integer primary key, name text not null unique, salt blob not null, password blob not null,
            identifier text not null unique, language integer not null default 0,
            rubies integer not null, tickets integer not null, points integer not null,
            next_ticket integer not null default 0, next_video integer not null default 0, videos integer not null);
        create table tokens (id integer primary key, hash blob not null unique, account integer not null references accounts);
        create table plays (
            id integer primary key autoincrement, story integer not null,
            first integer not null references accounts, second integer not null default 0, end_flags text not null default '');
        create index plays_of_first on plays (first, story);
        create index plays_of_second on plays (second, story);
        create table records (
            play integer not null references plays, account integer not null references accounts,
            name text not null default '', figure text not null default '',
            episode integer not null default 0, chapter integer not null default 0,
            command integer not null default 0, sync_command integer not null default 0, serial integer not null default 0,
            chapter_flags text not null default '', is_finished integer not null default 0, is_cleared integer not null default 0,
            open_endings text not null default '', is_ending_new integer not null default 0,
            is_game_over integer not null default 0, is_ending_paid integer not null default 0, used integer not null default 0,
            primary key (play, account)) without rowid;
        create table slot_saves (
            account integer not null references accounts, story integer not null, episode integer not null, slot integer not null,
            chapter integer not null, command integer not null, point integer not null default 0, serial integer not null,
            version text not null, language integer not null, played_at text not null, flags text not null default '',
            primary key (account, story, episode, slot)) without rowid;
        create table nicknames (account integer not null references accounts, story integer not null, name text not null,
            primary key (account, story)) without rowid;
        create table owned (account integer not null references accounts, story integer not null, episode integer not null,
            product text not null, primary key (account, story, episode, product)) without rowid;
        create table answered (account integer not null references accounts, questionnaire integer not null, answers text not null,
            primary key (account, questionnaire)) without rowid;
        create table bonuses (account integer not null references accounts, story integer not null, episode integer not null,
            chapter integer not null, kind text not null, primary key (account, story, episode, chapter, kind)) without rowid;
        """,
        """
        alter table records add column round integer not null default 0;
        alter table records add column ending integer not null default 0;
        """,
        "create table stories (number integer primary key, package text not null unique);",
    ];

    private static readonly Lazy<List<string>> Names = new(() =>
    {
        using Database made = Database.OpenInMemory();
        Update(made);
        return ReadNames(made);
    });

    public static void Update(Database database)
    {
        int known = ReadVersion(database);
        if (known >= Steps.Length)
            return;

        database.InTransaction(() =>
        {
            foreach (string step in Steps.Skip(known))
                database.RunScript(step);

            database.RunScript($"pragma user_version = {Steps.Length}");
        });
    }

    /// <summary>
    /// Whether all tables and columns have their names and kinds, also where others refer to them. These stand in the file as texts, in
    /// which SQLite's own check sees no wrong letter. A later edition may have others, and whoever looks into the file with a tool may
    /// leave tables there.
    /// </summary>
    public static bool Fits(Database database) =>
        ReadVersion(database) != Steps.Length || !Names.Value.Except(ReadNames(database)).Any();

    private static int ReadVersion(Database database) => database.Find($"pragma user_version", row => row.GetInt32(0));

    private static List<string> ReadNames(Database database) => database.Read(
        $"""
        select tables.name || ' ' || tables.tbl_name || '.' || columns.name || ' ' || columns.type as name
        from sqlite_schema as tables, pragma_table_info(tables.name) as columns where tables.type = 'table'
        union all
        select tables.name || '.' || owners."from" || ' of ' || owners."table"
        from sqlite_schema as tables, pragma_foreign_key_list(tables.name) as owners where tables.type = 'table'
        """,
        row => row.Text("name"));
}
