using System.IO.Compression;

namespace Velmora.Core.Util.Files;

/// <summary>Packs files and folders into zip archives, which take the place of older ones.</summary>
public static class ZipUtility
{
    /// <summary>Packs all that lies in a folder.</summary>
    public static void zip(string folder, string archive) => Write(archive, Collect(folder, ""));

    /// <summary>
    /// Packs what lies in a folder and has one of some extensions, such as ".txt", or has none of them. A subfolder by itself has
    /// an empty extension.
    /// </summary>
    public static void zip(string folder, string archive, IReadOnlyCollection<string> extensions, bool exclude) =>
        Write(archive, Collect(folder, "").Where(entry => extensions.Contains(ExtensionOf(entry)) != exclude));

    /// <summary>Packs files under their whole path, and what folders hold under the path of the folder's parent.</summary>
    public static void zip(IEnumerable<string> paths, string archive) => Write(archive, paths.SelectMany(path =>
        File.Exists(path) ? [new Entry(path, NameOf(path))]
        : Directory.Exists(path) ? Collect(path, NameOf(Path.GetDirectoryName(Path.TrimEndingDirectorySeparator(path)) ?? ""))
        : Enumerable.Empty<Entry>()));

    private static string ExtensionOf(Entry entry) => entry.Name.EndsWith('/') ? "" : Path.GetExtension(entry.Name);

    private static IEnumerable<Entry> Collect(string folder, string prefix) =>
        new DirectoryInfo(folder).EnumerateFileSystemInfos("*", SearchOption.AllDirectories).Select(found =>
        {
            string name = NameOf(Path.Combine(prefix, Path.GetRelativePath(folder, found.FullName)));
            return new Entry(found.FullName, found is DirectoryInfo ? $"{name}/" : name);
        });

    /// <summary>A path as archives have it: from no root, and never upwards.</summary>
    private static string NameOf(string path) => string.Join(
        '/',
        path[(Path.GetPathRoot(path)?.Length ?? 0)..].Split(Path.DirectorySeparatorChar, '/').Where(name => name is not ("" or "." or "..")));

    private static void Write(string archive, IEnumerable<Entry> entries)
    {
        // Found before the archive is there, which may lie in the same folder.
        string target = Path.GetFullPath(archive);
        string unfinished = $"{target}.part";
        Entry[] found = [.. entries.Where(entry => Path.GetFullPath(entry.Path) is var path && path != target && path != unfinished)];
        try
        {
            using (var zip = new ZipArchive(File.Create(unfinished), ZipArchiveMode.Create))
            {
                foreach (Entry entry in found)
                {
                    if (entry.Name.EndsWith('/'))
                        zip.CreateEntry(entry.Name);
                    else
                        zip.CreateEntryFromFile(entry.Path, entry.Name);
                }
            }

            SafeFile.Replace(archive, unfinished);
        }
        finally
        {
            File.Delete(unfinished);
        }
    }

    private readonly record struct Entry(string Path, string Name);
}
