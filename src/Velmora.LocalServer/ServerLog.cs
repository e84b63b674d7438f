using System.Globalization;
using Velmora.Engine.Platform;

namespace Velmora.LocalServer;

/// <summary>Writes one line for each thing that happens.</summary>
internal sealed class ServerLog(string path, bool showsOnConsole) : IDisposable
{
    /// <summary>Much of what stands here was said by others, who may not fill the disk with it.</summary>
    private const int LongestEntry = 8000;

    private readonly LogFile file = LogFile.Open(path);

    public void Write(string line)
    {
        if (line.Length > LongestEntry)
            line = string.Create(CultureInfo.InvariantCulture, $"{line.AsSpan(0, LongestEntry)} … and {line.Length - LongestEntry} more letters");

        string entry = string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss.fff}  {line.ReplaceLineEndings("\n    ")}");
        file.Write(entry);
        if (showsOnConsole)
            Show(entry);
    }

    public void Dispose() => file.Dispose();

    /// <summary>A closed console takes what it would show, not the players' work.</summary>
    private static void Show(string entry)
    {
        try
        {
            Console.Out.WriteLine(entry);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
        }
    }
}
