using Microsoft.Data.Sqlite;

namespace Velmora.LocalServer.State;

/// <summary>Reads the columns of a row by their names.</summary>
internal static class Rows
{
    public static int Int(this SqliteDataReader row, string column) => row.GetInt32(row.GetOrdinal(column));

    public static long Long(this SqliteDataReader row, string column) => row.GetInt64(row.GetOrdinal(column));

    public static bool Flag(this SqliteDataReader row, string column) => row.Int(column) != 0;

    public static string Text(this SqliteDataReader row, string column) => row.GetString(row.GetOrdinal(column));
}
