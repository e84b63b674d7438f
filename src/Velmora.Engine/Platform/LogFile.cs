namespace Velmora.Engine.Platform;

/// <summary>
/// A log on disk, for this user only. When it grows too long it starts again, and the part before stays as "name.previous". While it
/// cannot be written, as on a full disk, its program goes on without it.
/// </summary>
internal sealed class LogFile : IDisposable
{
    private const long LongestFile = 8 * 1024 * 1024;

    private readonly Lock gate = new();
    private readonly string path;
    private StreamWriter? writer;
    private bool isFailing;
    private bool isClosed;

    private LogFile(string path) => this.path = path;

    /// <summary>Begins a new file.</summary>
    public static LogFile Open(string path)
    {
        var file = new LogFile(path);
        file.Try(file.Begin);
        return file;
    }

    public void Write(string entry) => Try(() =>
    {
        if (writer is null || writer.BaseStream.Length > LongestFile)
            Begin();

        writer!.WriteLine(entry);
    });

    public void Dispose() => Try(() =>
    {
        isClosed = true;
        writer?.Dispose();
    });

    private void Begin()
    {
        using (writer)
            writer = null;

        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        writer = new StreamWriter(path, PrivateFile.Options(MakeRoom())) { AutoFlush = true };
    }

    /// <summary>Whoever follows the log keeps Windows from renaming it. Then it goes on where it is, and loses its old part only for its length.</summary>
    private FileMode MakeRoom()
    {
        var old = new FileInfo(path);
        if (!old.Exists)
            return FileMode.Create;

        try
        {
            File.Move(path, path + ".previous", overwrite: true);
            return FileMode.Create;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return old.Length > LongestFile ? FileMode.Create : FileMode.Append;
        }
    }

    /// <summary>Does what may fail, and says so at the first time only.</summary>
    private void Try(Action action)
    {
        lock (gate)
        {
            if (isClosed)
                return;

            try
            {
                action();
                isFailing = false;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                if (!isFailing)
                    Console.Error.WriteLine($"The log file {path} cannot be written: {exception.Message}");

                isFailing = true;
            }
        }
    }
}
