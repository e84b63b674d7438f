namespace Velmora.Engine.Platform;

/// <summary>
/// Loses no file: a crash leaves either the old content or the new one, and what is damaged stays for somebody to look at. Another
/// program that holds the file is waited for, as long as that lasts a moment only.
/// </summary>
public static class SafeFile
{
    private static readonly FileStreamOptions NewFile = new() { Mode = FileMode.Create, Access = FileAccess.Write };

    public static byte[] Read(string path) => BusyFile.Retry(() => File.ReadAllBytes(path));

    /// <summary>Replaces the file's content, making its folder if needed; a private file is readable by this user only.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content, bool isPrivate = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        string draft = path + ".new";
        Delete(draft);
        try
        {
            using (FileStream stream = BusyFile.Retry(() => new FileStream(draft, isPrivate ? PrivateFile.Options(FileMode.Create) : NewFile)))
            {
                stream.Write(content);
                stream.Flush(flushToDisk: true);
            }

            Replace(path, draft);
        }
        catch
        {
            Delete(draft);
            throw;
        }
    }

    /// <summary>Lets a finished draft take the file's place.</summary>
    public static void Replace(string path, string draft) => BusyFile.Retry(() => File.Move(draft, path, overwrite: true));

    public static void Delete(string path) => BusyFile.Retry(() => File.Delete(path));

    /// <summary>Makes room for a new file where one cannot be read, which becomes "name.broken" or "name.broken2"; false when it has to stay where it is.</summary>
    public static bool PutAside(string path, Exception damage)
    {
        string kept = path + ".broken";
        for (int number = 2; File.Exists(kept); number++)
            kept = $"{path}.broken{number}";

        try
        {
            BusyFile.Retry(() => File.Move(path, kept));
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
