namespace Velmora.Engine.Platform;

/// <summary>Writes files that are whole at every moment: a crash leaves either the old content or the new one.</summary>
public static class SafeFile
{
    private const UnixFileMode OnlyUser = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Replaces the file's content, making its folder if needed; a private file is readable by this user only.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content, bool isPrivate = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        string draft = path + ".new";
        File.Delete(draft);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };

        // On Windows the user's profile folder already keeps others out.
        if (isPrivate && !OperatingSystem.IsWindows())
            options.UnixCreateMode = OnlyUser;

        try
        {
            using (var stream = new FileStream(draft, options))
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
}
