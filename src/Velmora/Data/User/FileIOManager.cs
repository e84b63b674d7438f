namespace Velmora.Data.User;

/// <summary>
/// Reads and writes the game's files. A failure is logged and answered with false; a file that could not be written
/// keeps its old content.
/// </summary>
public static class FileIOManager
{
    /// <summary>Files that could not be opened. They may be readable at the next start, so this run must not replace them.</summary>
    private static readonly HashSet<string> Unopened = new(StringComparer.Ordinal);

    /// <summary>Files that should be gone, but could not be deleted. They count as missing until something new is written there.</summary>
    private static readonly HashSet<string> Undeleted = new(StringComparer.Ordinal);

    /// <summary>The first four bytes of every save.</summary>
    public static readonly int SaveMagic = ToMagicID('Q', 'x', 'S', 'a');

    /// <summary>Holds the player's progress and settings.</summary>
    public static string PersistentDataPath => Path.Combine(AppPaths.Data, "app");

    /// <summary>Holds what can be downloaded again.</summary>
    public static string TemporaryCachePath => Path.Combine(AppPaths.Cache, "app");

    /// <summary>The number that reads as these four characters in a file.</summary>
    public static int ToMagicID(char a, char b, char c, char d) => a | (b << 8) | (c << 16) | (d << 24);

    public static bool Exists(string? path) => File.Exists(path) && !Undeleted.Contains(path);

    /// <summary>Deletes a file; a missing one is fine, and one that could not be read stays.</summary>
    public static void Delete(string path)
    {
        if (!Exists(path) || Unopened.Contains(path))
            return;

        try
        {
            SafeFile.Delete(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Undeleted.Add(path);
            Log.Warning($"{path} cannot be deleted, and counts as missing: {error.Message}");
        }
    }

    public static byte[] FileReadAllBytes(string path) => SafeFile.Read(path);

    /// <summary>Writes a whole file, with its folders.</summary>
    public static bool Write(string path, ReadOnlySpan<byte> bytes)
    {
        if (Unopened.Contains(path))
        {
            Log.Error($"{path} was not written, since nobody knows what it holds.");
            return false;
        }

        try
        {
            SafeFile.Write(path, bytes);
            Undeleted.Remove(path);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"{path} could not be written: {error.Message}");
            return false;
        }
    }

    public static bool WriteBinary(IBinaryRecord record) => WriteBinary(record.Path, record.Write);

    /// <summary>Writes a file only once all of its content is there.</summary>
    public static bool WriteBinary(string path, Action<BinaryWriter> write)
    {
        using var buffer = new MemoryStream();

        try
        {
            using var writer = new BinaryWriter(buffer);
            write(writer);
        }
        catch (Exception error)
        {
            Log.Error($"{path} was not written: {error.Message}");
            return false;
        }

        return Write(path, buffer.ToArray());
    }

    public static bool ReadBinary(IBinaryRecord record) => ReadBinary(record.Path, record.Read);

    /// <summary>Reads a record; fields read before a damaged place keep their new values.</summary>
    public static bool ReadBinary(string path, Action<BinaryReader> read) => Read(path, bytes =>
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        read(reader);
    });

    /// <summary>
    /// Reads a whole file. False when there is none, or when it cannot be read: one with a wrong content is kept aside,
    /// since a new one will follow.
    /// </summary>
    public static bool Read(string path, Action<byte[]> read) => Read(path, read, damage => SafeFile.PutAside(path, damage));

    /// <summary>Reads a file that can be downloaded again: one with a wrong content goes, and counts as missing.</summary>
    public static bool ReadCached(string path, Action<byte[]> read) => Read(path, read, damage =>
    {
        Log.Warning($"{path} is damaged and must be loaded anew: {damage.Message}");
        Delete(path);
    });

    private static bool Read(string path, Action<byte[]> read, Action<Exception> onDamage)
    {
        if (!Exists(path) || Open(path) is not { } bytes)
            return false;

        try
        {
            read(bytes);
            return true;
        }
        catch (Exception error)
        {
            onDamage(error);
            return false;
        }
    }

    private static byte[]? Open(string path)
    {
        try
        {
            byte[] bytes = SafeFile.Read(path);
            Unopened.Remove(path);
            return bytes;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Unopened.Add(path);
            Log.Error($"{path} cannot be opened: {error.Message}");
            return null;
        }
    }
}
