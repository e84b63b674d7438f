namespace Velmora.Engine.Platform;

/// <summary>How serious a log entry is.</summary>
public enum LogKind
{
    Info,
    Warning,
    Error,
    Exception,
}

/// <summary>One entry of the log; <see cref="Stack"/> is empty for information.</summary>
public readonly record struct LogEntry(LogKind Kind, string Message, string Stack);

/// <summary>The engine's log.</summary>
public static class Log
{
    /// <summary>Raised for every entry.</summary>
    public static event Action<LogEntry>? Written;

    public static void Info(string message) => Write(new LogEntry(LogKind.Info, message, ""));

    public static void Warning(string message) => Write(new LogEntry(LogKind.Warning, message, Environment.StackTrace));

    public static void Error(string message) => Write(new LogEntry(LogKind.Error, message, Environment.StackTrace));

    /// <summary>Logs a caught exception with its own stack.</summary>
    public static void Exception(Exception exception) =>
        Write(new LogEntry(LogKind.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.ToString()));

    private static void Write(LogEntry entry)
    {
        Console.WriteLine($"[{entry.Kind}] {entry.Message}");
        Written?.Invoke(entry);
    }
}
