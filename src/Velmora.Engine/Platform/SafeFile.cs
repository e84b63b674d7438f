namespace Velmora.Engine.Platform;

/// <summary>Loses no file: a crash leaves either the old content or the new one, and what is damaged stays for somebody to look at.</summary>
public static class SafeFile
{
    private const UnixFileMode OnlyUser = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Replaces the file's content, making its folder if needed; a private file is readable by this user only.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content, bool isPrivate = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        string draft = path + ".new";
        File.Delete(draft);
        try
        {
            using (var stream = new FileStream(draft, NewFile(isPrivate)))
            {
                stream.Write(content);
                stream.Flush(flushToDisk: true);
            }

            File.Move(draft, path, overwrite: true);
        }
        catch
        {
            File.Delete(draft);
            throw;
        }
    }

    /// <summary>How to make a file; a private one is readable by this user only.</summary>
    internal static FileStreamOptions NewFile(bool isPrivate)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };

        // On Windows the user's profile folder already keeps others out.
        if (isPrivate && !OperatingSystem.IsWindows())
            options.UnixCreateMode = OnlyUser;

        return options;
    }

    /// <summary>Makes room for a new file where one cannot be read, which becomes "name.broken" or "name.broken2"; false when it has to stay where it is.</summary>
    public static bool PutAside(string path, Exception damage)
    {
        string kept = path + ".broken";
        for (int number = 2; File.Exists(kept); number++)
            kept = $"{path}.broken{number}";

        try
        {
            File.Move(path, kept);
            Log.Error($"{path} cannot be read and begins anew; the old one stays as {kept}: {damage.Message}");
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be read: {damage.Message} Nor can it be put aside: {exception.Message}");
            return false;
        }
    }
}
