using Microsoft.Data.Sqlite;

namespace Velmora.LocalServer.State;

/// <summary>
/// The one SQLite file. Statements are written as interpolated texts, whose values become parameters:
/// <c>Run($"update accounts set rubies = {rubies} where id = {id}")</c>. Who uses it holds <see cref="Gate"/>.
/// </summary>
internal sealed class Database : IDisposable
{
    private readonly SqliteConnection connection;
    private readonly Dictionary<string, SqliteCommand> prepared = [];

    private Database(SqliteConnection connection) => this.connection = connection;

    public Lock Gate { get; } = new();

    /// <summary>Opens the file, or makes it. One that is damaged is set aside, so that players can go on with a new one.</summary>
    public static Database Open(string path, ServerLog log)
    {
        try
        {
            return OpenFile(path);
        }
        catch (SqliteException error) when (error.SqliteErrorCode is SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB)
        {
            string aside = $"{path}.damaged-{DateTime.Now:yyyyMMdd-HHmmss}";
            log.Write($"The data cannot be read and begins anew; the old file is {aside}. {error.Message}");
            File.Move(path, aside);
            File.Delete($"{path}-wal");
            File.Delete($"{path}-shm");
            return OpenFile(path);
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

    private static Database OpenFile(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        var database = new Database(connection);
        try
        {
            connection.Open();
            // What was answered must be there after a crash, of the machine too.
            database.Run($"pragma journal_mode = wal");
            database.Run($"pragma synchronous = full");
            Schema.Update(database);
            return database;
        }
        catch
        {
            database.Dispose();
            throw;
        }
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
