using Microsoft.Data.Sqlite;
using Velmora.Engine.Platform;

namespace Velmora.LocalServer.State;

/// <summary>
/// The one SQLite file. Statements are written as interpolated texts, whose values become parameters:
/// <c>Run($"update accounts set rubies = {rubies} where id = {id}")</c>. Who uses it holds <see cref="Gate"/>.
/// </summary>
internal sealed class Database : IDisposable
{
    private readonly SqliteConnection connection;
    private readonly Dictionary<string, SqliteCommand> prepared = [];

    private readonly string path;
    private readonly Lock copying = new();
    private int copiedChanges = -1;

    private Database(SqliteConnection connection, string path)
    {
        this.connection = connection;
        this.path = path;
    }

    public Lock Gate { get; } = new();

    /// <summary>
    /// Opens the file, or makes it. Where one is damaged or gone the last good copy takes its place, and players go on with what that
    /// holds. A damaged one stays aside.
    /// </summary>
    public static Database Open(string path, ServerLog log)
    {
        // A crash of the machine can leave a file without content.
        if (new FileInfo(path) is not { Exists: true, Length: > 0 })
            TakeCopy(path, "There is no data.", log);

        try
        {
            return OpenFile(path);
        }
        // One wrong byte at its start makes SQLite take the file for one of a later edition, or the tables for missing.
        catch (SqliteException error) when (IsDamage(error) || error.SqliteErrorCode == SQLitePCL.raw.SQLITE_ERROR)
        {
            string aside = SetAside(path);
            TakeCopy(path, $"The data cannot be read; the old file is {aside}. {error.Message}", log);
        }

        try
        {
            return OpenFile(path);
        }
        catch (SqliteException error) when (IsDamage(error))
        {
            log.Write($"The copy cannot be read either, and is {SetAside(path)} now. The data begins anew. {error.Message}");
            return OpenFile(path);
        }
    }

    /// <summary>Holds nothing yet, and nothing of it lasts.</summary>
    public static Database OpenInMemory()
    {
        const string Memory = ":memory:";
        var connection = new SqliteConnection($"Data Source={Memory}");
        connection.Open();
        return new Database(connection, Memory);
    }

    /// <summary>True for a failure that no other attempt can mend.</summary>
    public static bool IsDamage(Exception error) =>
        error is SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB };

    /// <summary>Makes the copy anew, unless nothing has changed since. Whoever needs the data meanwhile has to wait for a moment only.</summary>
    public void Copy()
    {
        lock (copying)
        {
            string copy = CopyOf(path);
            int changes;
            lock (Gate)
            {
                changes = SQLitePCL.raw.sqlite3_total_changes(connection.Handle);
                if (changes == copiedChanges && File.Exists(copy))
                    return;

                // Until then all that is new lies in a file beside the data, of which one wrong byte takes the rest.
                RunScript("pragma wal_checkpoint(truncate)");
            }

            string draft = $"{copy}.new";
            BusyFile.Retry(() => File.Delete(draft));
            // Another connection sees the data as they are now, whatever is written from here on.
            using (var reader = new Database(new SqliteConnection(connection.ConnectionString), path))
            {
                reader.connection.Open();
                reader.Check();
                reader.Run($"vacuum into {draft}");
            }

            // A crash leaves the old copy or the new one, of the machine too.
            using (FileStream written = BusyFile.Retry(() => File.OpenWrite(draft)))
                written.Flush(flushToDisk: true);

            BusyFile.Retry(() => File.Move(draft, copy, overwrite: true));
            copiedChanges = changes;
        }
    }

    /// <summary>Runs a statement and tells how many rows it changed.</summary>
    public int Run(FormattableString sql) => Prepare(sql).ExecuteNonQuery();

    /// <summary>Runs statements of the server's own, which take no values.</summary>
    public void RunScript(string script)
    {
        using SqliteCommand command = connection.CreateCommand();
        command.CommandText = script;
        command.ExecuteNonQuery();
    }

    public List<T> Read<T>(FormattableString sql, Func<SqliteDataReader, T> read)
    {
        using SqliteDataReader reader = Prepare(sql).ExecuteReader();
        List<T> rows = [];
        while (reader.Read())
            rows.Add(read(reader));

        return rows;
    }

    /// <summary>The first row; none when there is none.</summary>
    public T? Find<T>(FormattableString sql, Func<SqliteDataReader, T> read) => Read(sql, read).FirstOrDefault();

    public bool Has(FormattableString sql) => Read(sql, _ => true).Count > 0;

    /// <summary>All of the work counts, or nothing when it throws.</summary>
    public void InTransaction(Action work)
    {
        Run($"begin immediate");
        try
        {
            work();
            Run($"commit");
        }
        catch
        {
            // After some failures, such as a full disk, SQLite has done it already.
            if (SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0)
                Run($"rollback");

            throw;
        }
    }

    public void Dispose()
    {
        foreach (SqliteCommand command in prepared.Values)
            command.Dispose();

        connection.Dispose();
    }

    private static string CopyOf(string path) => $"{path}.copy";

    private static string SetAside(string path)
    {
        string aside = $"{path}.damaged-{DateTime.Now:yyyyMMdd-HHmmss-fff}";
        BusyFile.Retry(() => File.Move(path, aside));
        return aside;
    }

    private static void TakeCopy(string path, string reason, ServerLog log)
    {
        // These belong to the lost file.
        BusyFile.Retry(() => File.Delete($"{path}-wal"));
        BusyFile.Retry(() => File.Delete($"{path}-shm"));
        if (File.Exists(CopyOf(path)))
        {
            log.Write($"{reason} The copy of {File.GetLastWriteTime(CopyOf(path)):yyyy-MM-dd HH:mm} takes its place.");
            BusyFile.Retry(() => File.Copy(CopyOf(path), path, overwrite: true));
        }
    }

    private static Database OpenFile(string path)
    {
        // A file that the system protects is no damaged one.
        BusyFile.Retry(() => File.Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite)).Dispose();

        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        var database = new Database(connection, path);
        try
        {
            connection.Open();
            // What was answered must be there after a crash, of the machine too.
            database.Run($"pragma journal_mode = wal");
            database.Run($"pragma synchronous = full");
            Schema.Update(database);
            database.Check();
            return database;
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

    /// <exception cref="SqliteException">The file is damaged, if only where nobody has looked yet.</exception>
    private void Check()
    {
        string state = Find($"pragma integrity_check(1)", row => row.GetString(0)) ?? "";
        if (state == "ok" && !Schema.Fits(this))
            state = "A table or a column has another name.";

        if (state == "ok" && SQLitePCL.raw.sqlite3_db_readonly(connection.Handle, "main") != 0)
            state = "SQLite would only read it.";

        if (state != "ok")
            throw new SqliteException(state, SQLitePCL.raw.SQLITE_CORRUPT);
    }

    private SqliteCommand Prepare(FormattableString sql)
    {
        if (!prepared.TryGetValue(sql.Format, out SqliteCommand? command))
        {
            object[] names = [.. Enumerable.Range(0, sql.ArgumentCount).Select(index => $"$value{index}")];
            command = connection.CreateCommand();
            command.CommandText = string.Format(null, sql.Format, names);
            foreach (string name in names.Cast<string>())
                command.Parameters.Add(new SqliteParameter { ParameterName = name });

            prepared.Add(sql.Format, command);
        }

        for (int i = 0; i < sql.ArgumentCount; i++)
            command.Parameters[i].Value = sql.GetArgument(i) ?? DBNull.Value;

        return command;
    }
}
