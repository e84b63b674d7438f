namespace Velmora.Engine.Templates;

/// <summary>Guesses what an author meant by a name that does not exist.</summary>
public static class Suggestion
{
    /// <summary>
    /// A question to put behind an error message, or nothing when no name comes near. A word of a longer name means that one, as
    /// "camera" does "camera_move".
    /// </summary>
    public static string For(string wrong, IEnumerable<string> names)
    {
        string[] all = [.. names.Distinct()];
        string? nearest = all.MinBy(name => Distance(wrong, name));
        int distance = nearest is null ? int.MaxValue : Distance(wrong, nearest);
        if (distance > 1 && wrong.Length > 2 && Array.Find(all, name => name.StartsWith($"{wrong}_", StringComparison.Ordinal) || name.EndsWith($"_{wrong}", StringComparison.Ordinal)) is { } longer)
            return $" Did you mean '{longer}'?";

        return distance <= Math.Max(2, wrong.Length / 3) && distance <= wrong.Length / 2 ? $" Did you mean '{nearest}'?" : "";
    }

    /// <summary>How many letters must be added, taken out, changed or swapped to get from one name to the other, whatever their case.</summary>
    private static int Distance(string from, string to)
    {
        int[,] steps = new int[from.Length + 1, to.Length + 1];
        for (int i = 0; i <= from.Length; i++)
        {
            for (int j = 0; j <= to.Length; j++)
            {
                if (i == 0 || j == 0)
                {
                    steps[i, j] = i + j;
                    continue;
                }

                int change = steps[i - 1, j - 1] + (IsSame(i, j) ? 0 : 1);
                steps[i, j] = Math.Min(change, Math.Min(steps[i - 1, j], steps[i, j - 1]) + 1);
                if (i > 1 && j > 1 && IsSame(i, j - 1) && IsSame(i - 1, j))
                    steps[i, j] = Math.Min(steps[i, j], steps[i - 2, j - 2] + 1);
            }
        }

        return steps[from.Length, to.Length];

        bool IsSame(int i, int j) => char.ToLowerInvariant(from[i - 1]) == char.ToLowerInvariant(to[j - 1]);
    }
}
