/*
 * Passes messages on to the engine's log at the level that each method names, turning objects into
 * text by interpolation and templates by string.Format. The silent pair has empty bodies, so a
 * call can be muted by changing its name alone, though its arguments are still evaluated.
 */
using EngineLog = Velmora.Engine.Platform.Log;

namespace Velmora.Core.Util;

/// <summary>Writes objects of any kind to the log, or keeps silent where a message is switched off.</summary>
public static class LogWrapper
{
    public static void Log(object message) => EngineLog.Info($"{Need(message)}");

    public static void LogFormat(string format, params object?[] arguments) => EngineLog.Info(string.Format(format, arguments));

    public static void LogWarning(object message) => EngineLog.Warning($"{Need(message)}");

    public static void LogWarningFormat(string format, params object?[] arguments) => EngineLog.Warning(string.Format(format, arguments));

    public static void LogError(object message) => EngineLog.Error($"{Need(message)}");

    public static void LogErrorFormat(string format, params object?[] arguments) => EngineLog.Error(string.Format(format, arguments));

    public static void LogException(Exception error) => EngineLog.Exception(error);

    public static void LogSilent(object message)
    {
    }

    public static void LogSilentFormat(string format, params object?[] arguments)
    {
    }

    /// <summary>
    /// Interpolation would turn a null into empty text; this throws before the engine's log is
    /// reached.
    /// </summary>
    private static object Need(object message) => message ?? throw new ArgumentNullException(nameof(message));
}
