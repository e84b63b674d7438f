using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Velmora;

/// <summary>Waits for what takes its own time: another process, the network, another thread.</summary>
public static class Patience
{
    /// <summary>Nothing that a test waits for takes more than a second or two, but a busy machine may be many times as slow.</summary>
    public static readonly TimeSpan Limit = TimeSpan.FromMinutes(2);

    /// <summary>Waits until something is the case. Who waits in vain says for what.</summary>
    /// <param name="isThere">Whether it is.</param>
    /// <param name="meanwhile">What goes on between two looks.</param>
    /// <param name="condition">The first argument as it is written.</param>
    public static void WaitUntil(Func<bool> isThere, Action? meanwhile = null, [CallerArgumentExpression(nameof(isThere))] string condition = "")
    {
        for (long start = Stopwatch.GetTimestamp(); !isThere(); Thread.Sleep(1))
        {
            if (Stopwatch.GetElapsedTime(start) > Limit)
                throw new TimeoutException($"This did not come in {Limit.TotalMinutes} minutes: {condition}");

            meanwhile?.Invoke();
        }
    }

    /// <summary>Deletes a folder that a server may still use: one that a game has started ends by itself, a little later than the game.</summary>
    public static void Delete(DirectoryInfo folder) => WaitUntil(() => IsDeleted(folder));

    private static bool IsDeleted(DirectoryInfo folder)
    {
        try
        {
            folder.Delete(recursive: true);
            return true;
        }
        catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
