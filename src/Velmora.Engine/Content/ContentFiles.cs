namespace Velmora.Engine.Content;

/// <summary>Finds the files behind the names of resources.</summary>
internal static class ContentFiles
{
    /// <summary>The file of a resource, or none; only other kinds of files under this name are an error.</summary>
    public static string? Find(ResourceKind kind, string path)
    {
        if (!IsInside(path))
            return null;

        string[] places = [Path.Combine(Resources.Folder, path), Path.Combine(Resources.Folder, kind.Folder, path)];
        foreach (string place in places)
        {
            foreach (string ending in kind.Endings)
            {
                if (File.Exists(place + ending))
                    return place + ending;
            }
        }

        string? other = places.Select(FindAny).FirstOrDefault(file => file is not null);
        return other is null
            ? null
            : throw new InvalidDataException($"'{path}' is no {kind.Name}: there is only {Path.GetFileName(other)}.");
    }

    /// <summary>The path of a content file for messages, from <c>content/</c> on.</summary>
    public static string NameForMessages(string file) => Path.GetRelativePath(Resources.Folder, file).Replace('\\', '/');

    /// <summary>Names also come from scripts and servers: none of them may lead out of the folder.</summary>
    private static bool IsInside(string path) =>
        path.Length > 0 && !Path.IsPathRooted(path) && !path.Split('/', '\\').Contains("..") && !path.Contains('\0');

    private static string? FindAny(string place)
    {
        string? folder = Path.GetDirectoryName(place);
        return Directory.Exists(folder)
            ? Directory.EnumerateFiles(folder).FirstOrDefault(file => Path.GetFileNameWithoutExtension(file) == Path.GetFileName(place))
            : null;
    }
}
