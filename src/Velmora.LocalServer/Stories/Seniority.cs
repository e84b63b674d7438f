namespace Velmora.LocalServer.Stories;

/// <summary>Which of several stories was there first, as far as their data files can tell.</summary>
internal static class Seniority
{
    /// <summary>Whoever copies a data file begins with one of these. Time stamps say little of them: to unpack both makes them equal.</summary>
    private static readonly string[] Samples = ["story.velmora.lastlamp", "story.velmora.crossedlines"];

    public static IEnumerable<T> OldestFirst<T>(IEnumerable<T> stories, Func<T, string> dataFileOf) => stories
        .OrderBy(story => !Samples.Contains(Path.GetFileNameWithoutExtension(dataFileOf(story))))
        .ThenBy(story => File.GetLastWriteTimeUtc(dataFileOf(story)))
        .ThenBy(dataFileOf, StringComparer.Ordinal);
}
