using System.Text;

namespace Velmora.Core.Util.Tables;

/// <summary>Reads rows of fields that commas part. Quotes may hold commas and line ends; a doubled quote in them is one.</summary>
public static class CsvParser
{
    /// <summary>Hears of a row, counted from 0. The list belongs to the parser, which fills it anew afterwards.</summary>
    public delegate void RowCallback(int row, List<string> fields);

    public static void Parse(string text, RowCallback onRow)
    {
        var field = new StringBuilder();
        List<string> fields = [];
        int row = 0;
        bool isQuoted = false;
        bool isInRow = false;
        text = text.Replace("\r", "", StringComparison.Ordinal);
        for (int i = 0; i < text.Length; i++)
        {
            char letter = text[i];
            isInRow = true;
            if (letter == '"' && isQuoted && i + 1 < text.Length && text[i + 1] == '"')
            {
                field.Append(text[++i]);
            }
            else if (letter == '"')
            {
                isQuoted = !isQuoted;
            }
            else if (letter is not (',' or '\n') || isQuoted)
            {
                field.Append(letter);
            }
            else
            {
                EndField();

                // A comma at the very end opens no further field.
                if (letter == '\n' || i + 1 == text.Length)
                    EndRow();
            }
        }

        if (!isInRow)
            return;

        EndField();
        EndRow();

        void EndField()
        {
            fields.Add(field.ToString());
            field.Clear();
        }

        void EndRow()
        {
            onRow(row++, fields);
            fields.Clear();
            isInRow = false;
        }
    }
}
