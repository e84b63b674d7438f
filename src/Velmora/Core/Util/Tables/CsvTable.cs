namespace Velmora.Core.Util.Tables;

/// <summary>Rows of texts, which may differ in length. Places count from 0; -1 is the last one.</summary>
public sealed class CsvTable
{
    public CsvTable(string text) => load(text);

    public List<List<string?>> Rows { get; } = [];

    public static CsvTable Load(string path) => new(File.ReadAllText(path));

    /// <summary>Adds the rows of a text.</summary>
    public void load(string text) => CsvParser.Parse(text, (_, fields) => Rows.Add([.. fields]));

    /// <summary>Adds an empty row as long as the one before it.</summary>
    public void AddRow(int index)
    {
        if (index < -1 || index >= Rows.Count)
            return;

        int place = index < 0 ? Rows.Count - 1 : index;
        Rows.Insert(place + 1, [.. Enumerable.Repeat("", Rows[place].Count)]);
    }

    public void RemoveRow(int index)
    {
        if (index >= -1 && index < Rows.Count)
            Rows.RemoveAt(index < 0 ? Rows.Count - 1 : index);
    }

    /// <summary>Adds an empty cell behind one in each row that reaches so far.</summary>
    public void AddColumn(int index)
    {
        foreach (List<string?> row in Rows.Where(row => row.Count > index))
            row.Insert(index < 0 ? row.Count : index + 1, "");
    }

    public void RemoveColumn(int index)
    {
        foreach (List<string?> row in Rows.Where(row => row.Count > index))
            row.RemoveAt(index < 0 ? row.Count - 1 : index);
    }

    /// <summary>The table as text that can be read again.</summary>
    public override string ToString() => string.Concat(
        Rows.Select(row => $"\"{string.Join("\",\"", row.Select(cell => cell?.Replace("\"", "\"\"", StringComparison.Ordinal)))}\"{Environment.NewLine}"));
}
