using System.Globalization;

namespace Velmora.Engine.Platform;

/// <summary>The log on disk. When it grows too long it starts again, and the part before stays as "name.previous".</summary>
internal sealed class LogFile : IDisposable
{
    internal const long LongestFile = 8 * 1024 * 1024;

    private readonly Lock gate = new();
    private readonly string path;
    private StreamWriter? writer;

    private LogFile(string path) => this.path = path;

    /// <summary>Begins a new file; when that fails the log goes on without one.</summary>
    public static LogFile Open(string path)
    {
        var file = new LogFile(path);
        file.Begin();
        return file;
    }

    public void Write(LogEntry entry)
    {
        lock (gate)
        {
            if (writer is null)
                return;

            try
            {
                string time = DateTime.UtcNow.ToString("yyyy-MM-dd HH:mm:ss.fff", CultureInfo.InvariantCulture);
                writer.WriteLine($"{time} [{entry.Kind}] {entry.Message}");
                if (entry.Stack.Length > 0)
                    writer.WriteLine(entry.Stack.TrimEnd());

                if (writer.BaseStream.Length > LongestFile)
                    Begin();
            }
            catch (IOException exception)
            {
                GiveUp(exception);
            }
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            writer?.Dispose();
            writer = null;
        }
    }

    private void Begin()
    {
        writer?.Dispose();
        writer = null;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            if (File.Exists(path))
                File.Move(path, path + ".previous", overwrite: true);

            writer = new StreamWriter(path) { AutoFlush = true };
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            GiveUp(exception);
        }
    }

    private void GiveUp(Exception reason)
    {
        writer = null;
        Console.Error.WriteLine($"The log file {path} cannot be written: {reason.Message}");
    }
}
