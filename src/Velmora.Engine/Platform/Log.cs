using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;

namespace Velmora.Engine.Platform;

/// <summary>How serious a log entry is.</summary>
public enum LogKind
{
    Info,
    Warning,
    Error,
    Exception,
}

/// <summary>One entry of the log; <see cref="Stack"/> is empty for information and authors' mistakes.</summary>
public readonly record struct LogEntry(LogKind Kind, string Message, string Stack);

/// <summary>The engine's log. Any thread may write; listeners hear of it on the main thread.</summary>
public static class Log
{
    private static readonly ConcurrentQueue<LogEntry> Undelivered = new();
    private static LogFile? file;

    /// <summary>Raised on the main thread, at the start of the next frame, for every entry written since the last one.</summary>
    public static event Action<LogEntry>? Written;

    public static void Info(string message) => Write(new LogEntry(LogKind.Info, message, ""));

    public static void Warning(string message) => Write(new LogEntry(LogKind.Warning, message, CallerStack(hasLines: false)));

    /// <summary>Tells an author of a mistake. The message names its place, and thousands come at once: to record the stack of each takes seconds.</summary>
    public static void Mistake(string message) => Write(new LogEntry(LogKind.Warning, message, ""));

    public static void Error(string message) => Write(new LogEntry(LogKind.Error, message, CallerStack(hasLines: true)));

    /// <summary>Logs a caught exception with its own stack.</summary>
    public static void Exception(Exception exception) =>
        Write(new LogEntry(LogKind.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.ToString()));

    /// <summary>Writes a copy of everything to a file from now on; the file of the run before stays beside it.</summary>
    public static void WriteTo(string path)
    {
        file?.Dispose();
        file = LogFile.Open(path);
    }

    /// <summary>Tells the listeners what was written since the last frame; what they write themselves waits for the next one.</summary>
    internal static void Pump()
    {
        for (int left = Undelivered.Count; left > 0 && Undelivered.TryDequeue(out LogEntry entry); left--)
        {
            try
            {
                Written?.Invoke(entry);
            }
            catch (Exception exception)
            {
                // Telling the listeners of their own failure would go on for ever.
                Print(new LogEntry(LogKind.Exception, $"A log listener failed: {exception.Message}", exception.ToString()));
            }
        }
    }

    internal static void Reset()
    {
        Written = null;
        Undelivered.Clear();
        file?.Dispose();
        file = null;
    }

    private static void Write(LogEntry entry)
    {
        Print(entry);
        if (Written is not null)
            Undelivered.Enqueue(entry);
    }

    private static void Print(LogEntry entry)
    {
        TextWriter console = entry.Kind is LogKind.Info ? Console.Out : Console.Error;
        console.WriteLine($"[{entry.Kind}] {(entry.Kind is LogKind.Exception ? entry.Stack : entry.Message)}");
        string stack = entry.Stack.Length > 0 ? Environment.NewLine + entry.Stack.TrimEnd() : "";
        file?.Write(string.Create(CultureInfo.InvariantCulture, $"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss.fff} [{entry.Kind}] {entry.Message}{stack}"));
    }

    /// <summary>To find the lines takes longer than a frame, the first time.</summary>
    private static string CallerStack(bool hasLines) => new StackTrace(2, hasLines).ToString();
}
