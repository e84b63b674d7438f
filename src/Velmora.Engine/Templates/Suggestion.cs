namespace Velmora.Engine.Templates;

/// <summary>Guesses what an author meant by a name that does not exist.</summary>
public static class Suggestion
{
    /// <summary>A question to put behind an error message, or nothing when no name comes near.</summary>
    public static string For(string wrong, IEnumerable<string> names)
    {
        string? nearest = names.Distinct().MinBy(name => Distance(wrong, name));
        return nearest is not null && Distance(wrong, nearest) <= Math.Max(2, wrong.Length / 3)
            ? $" Did you mean '{nearest}'?"
            : "";
    }

    /// <summary>How many letters must be added, taken out or changed to get from one name to the other, whatever their case.</summary>
    private static int Distance(string from, string to)
    {
        int[] row = [.. Enumerable.Range(0, to.Length + 1)];
        for (int i = 1; i <= from.Length; i++)
        {
            int diagonal = row[0];
            row[0] = i;
            for (int j = 1; j <= to.Length; j++)
            {
                int change = diagonal + (char.ToLowerInvariant(from[i - 1]) == char.ToLowerInvariant(to[j - 1]) ? 0 : 1);
                diagonal = row[j];
                row[j] = Math.Min(change, Math.Min(row[j], row[j - 1]) + 1);
            }
        }

        return row[to.Length];
    }
}
