using System.Globalization;

namespace Velmora.LocalServer;

/// <summary>Writes one line for each thing that happens. The log of the run before stays beside it.</summary>
internal sealed class ServerLog : IDisposable
{
    private readonly Lock gate = new();
    private readonly TextWriter[] writers;

    public ServerLog(string path, bool showsOnConsole)
    {
        if (File.Exists(path))
            File.Move(path, $"{path}.previous", overwrite: true);

        var file = new StreamWriter(path) { AutoFlush = true };
        writers = showsOnConsole ? [file, Console.Out] : [file];
    }

    public void Write(string line)
    {
        string entry = string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss.fff}  {line.ReplaceLineEndings("\n    ")}");
        lock (gate)
        {
            foreach (TextWriter writer in writers)
            {
                try
                {
                    writer.WriteLine(entry);
                }
                catch (IOException)
                {
                    // A full disk or a closed console takes the log, not the players' work.
                }
            }
        }
    }

    public void Dispose() => writers[0].Dispose();
}
