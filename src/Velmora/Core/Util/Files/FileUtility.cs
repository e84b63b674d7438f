using System.Buffers;
using System.Security.Cryptography;
using System.Text;
using Velmora.Engine.Templates;

namespace Velmora.Core.Util.Files;

/// <summary>Paths, folders and digests.</summary>
public static class FileUtility
{
    private static readonly SearchValues<char> NotInNames = SearchValues.Create("/\\:*?\"<>|");

    /// <summary>Joins the parts that are there; a rooted part replaces what stands before it.</summary>
    public static string? CombinePath(params string?[]? parts) =>
        parts is null ? null : Path.Combine([.. parts.OfType<string>()]);

    /// <summary>
    /// Joins names that came from outside (packages, hashes, player ids) below a folder.
    /// Nothing unless each of them is one plain name, so that no such text leads elsewhere on the disk.
    /// </summary>
    public static string? CombineNames(string folder, params ReadOnlySpan<string?> names)
    {
        string path = folder;

        foreach (string? name in names)
        {
            if (!IsPlainName(name))
                return null;

            path = Path.Combine(path, name!);
        }

        return path;
    }

    /// <summary>True for a text that names a file or folder and nothing else.</summary>
    public static bool IsPlainName(string? name) =>
        !string.IsNullOrWhiteSpace(name)
        && name.Trim('.').Length > 0
        && !name.AsSpan().ContainsAny(NotInNames)
        && !name.Any(char.IsControl);

    /// <summary>True when the path, with every ".." followed, ends somewhere below the folder.</summary>
    public static bool IsBelow(string folder, string path)
    {
        if (path.Contains('\0'))
            return false;

        string root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        return Path.GetFullPath(path).StartsWith(root, StringComparison.Ordinal);
    }

    /// <summary>Creates the folder that will hold the file.</summary>
    public static void CreateParentDirectory(string filePath)
    {
        if (Path.GetDirectoryName(filePath) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
    }

    /// <summary>Deletes a folder with all it holds, write-protected files too; a missing folder is fine. What another program holds stays.</summary>
    public static void DeleteDirectory(string path)
    {
        if (!Directory.Exists(path))
            return;

        var everywhere = new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };
        foreach (string file in Directory.GetFiles(path, "*", everywhere))
        {
            Try(() =>
            {
                File.SetAttributes(file, FileAttributes.Normal);
                File.Delete(file);
            });
        }

        Try(() => Directory.Delete(path, recursive: true));

        static void Try(Action delete)
        {
            try
            {
                delete();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"Not everything can be deleted: {error.Message}");
            }
        }
    }

    /// <summary>
    /// The text before the last slash or backslash. A path without either is taken for a folder, unless a dot marks it as a file.
    /// </summary>
    public static string GetDirectoryPart(string path)
    {
        int separator = path.LastIndexOfAny(['/', '\\']);
        if (separator >= 0)
            return path[..separator];

        return path.Contains('.') ? "" : path;
    }

    /// <summary>The folder of the active scene's file, for tools that change it.</summary>
    public static string CurrentSceneDirectory() => SceneFiles.Folder;

    /// <summary>The text before the last dot, wherever in the path that stands; a leading dot belongs to the name.</summary>
    public static string StripExtension(string path)
    {
        int dot = path.LastIndexOf('.');
        return dot > 0 ? path[..dot] : path;
    }

    /// <summary>All files below the folder whose extension, dot included, is in the list.</summary>
    public static List<string> FindFiles(string? folder, IReadOnlyCollection<string> extensions)
    {
        if (string.IsNullOrEmpty(folder) || !Directory.Exists(folder))
            return [];

        var found = Directory.EnumerateFiles(folder).Where(file => extensions.Contains(Path.GetExtension(file))).ToList();
        found.AddRange(Directory.EnumerateDirectories(folder).SelectMany(inner => FindFiles(inner, extensions)));
        return found;
    }

    public static byte[] Md5OfText(string text) => MD5.HashData(Encoding.UTF8.GetBytes(text));

    public static string Md5HexOfText(string text) => Convert.ToHexStringLower(Md5OfText(text));

    public static string Md5Hex(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    public static string Md5HexOfFile(string path)
    {
        using FileStream file = File.OpenRead(path);
        return Convert.ToHexStringLower(MD5.HashData(file));
    }

    /// <summary>Decodes a text file; the cipher pads with zero bytes, which go.</summary>
    public static string BytesToText(byte[] bytes)
    {
        using var reader = new StreamReader(new MemoryStream(bytes), Encoding.UTF8, detectEncodingFromByteOrderMarks: true);
        return reader.ReadToEnd().TrimEnd('\0');
    }

    /// <summary>Reads a record from a JSON file; nothing when the file is missing.</summary>
    public static T? LoadJson<T>(string path) =>
        File.Exists(path) ? JsonHelper.Parse<T>(File.ReadAllText(path)) : default;

    public static void SaveJson(object value, string path) =>
        SafeFile.Write(path, Encoding.UTF8.GetBytes(JsonHelper.ToJson(value)));
}
