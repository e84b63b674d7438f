using System.Globalization;

namespace Velmora.LocalServer;

/// <summary>
/// Writes one line for each thing that happens. When the file grows too long it starts again, and the part before stays beside it, as the
/// log of the run before does.
/// </summary>
internal sealed class ServerLog : IDisposable
{
    private const long LongestFile = 8 * 1024 * 1024;

    /// <summary>Much of what stands here was said by others, who may not fill the disk with it.</summary>
    private const int LongestEntry = 8000;

    private readonly Lock gate = new();
    private readonly string path;
    private readonly bool showsOnConsole;
    private StreamWriter? file;

    public ServerLog(string path, bool showsOnConsole)
    {
        this.path = path;
        this.showsOnConsole = showsOnConsole;
        Begin();
    }

    public void Write(string line)
    {
        if (line.Length > LongestEntry)
            line = string.Create(CultureInfo.InvariantCulture, $"{line.AsSpan(0, LongestEntry)} … and {line.Length - LongestEntry} more letters");

        string entry = string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss.fff}  {line.ReplaceLineEndings("\n    ")}");
        lock (gate)
        {
            Try(() =>
            {
                if (file is null || file.BaseStream.Length > LongestFile)
                    Begin();

                file!.WriteLine(entry);
            });
            if (showsOnConsole)
                Try(() => Console.Out.WriteLine(entry));
        }
    }

    public void Dispose() => file?.Dispose();

    private void Begin()
    {
        using (file)
            file = null;

        if (File.Exists(path))
            File.Move(path, $"{path}.previous", overwrite: true);

        file = new StreamWriter(path) { AutoFlush = true };
    }

    /// <summary>A full disk or a closed console takes the log, not the players' work.</summary>
    private static void Try(Action write)
    {
        try
        {
            write();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
        }
    }
}
