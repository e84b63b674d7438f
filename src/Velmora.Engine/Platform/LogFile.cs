using System.Globalization;

namespace Velmora.Engine.Platform;

/// <summary>
/// The log on disk. When it grows too long it starts again, and the part before stays as "name.previous". While it cannot be
/// written, as on a full disk, the game goes on without it.
/// </summary>
internal sealed class LogFile : IDisposable
{
    internal const long LongestFile = 8 * 1024 * 1024;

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

    public void Write(LogEntry entry) => Try(() =>
    {
        if (writer is null || writer.BaseStream.Length > LongestFile)
            Begin();

        string time = DateTime.UtcNow.ToString("yyyy-MM-dd HH:mm:ss.fff", CultureInfo.InvariantCulture);
        writer!.WriteLine($"{time} [{entry.Kind}] {entry.Message}");
        if (entry.Stack.Length > 0)
            writer.WriteLine(entry.Stack.TrimEnd());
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
        if (File.Exists(path))
            File.Move(path, path + ".previous", overwrite: true);

        // It tells a host what lets a friend in.
        writer = new StreamWriter(path, SafeFile.NewFile(isPrivate: true)) { AutoFlush = true };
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
