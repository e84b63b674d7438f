namespace Velmora.Engine.Content;

/// <summary>Where the game's own files lie, beside a published program or above one that was only built.</summary>
internal static class ContentRoot
{
    /// <summary>
    /// The nearest folder <c>content/</c> with fonts, which the game always has, from the program's own folder upwards. On Windows and
    /// macOS, where case does not count, a folder <c>Content</c> of sources may lie before it.
    /// </summary>
    public static string Find()
    {
        for (DirectoryInfo? place = new(AppContext.BaseDirectory); place is not null; place = place.Parent)
        {
            string folder = Path.Combine(place.FullName, "content");
            if (Directory.Exists(Path.Combine(folder, "Fonts")))
                return folder;
        }

        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}
