using System.Runtime.InteropServices;

namespace Velmora.Engine.Platform;

/// <summary>The window that Windows opens beside a game that nobody has started from a terminal.</summary>
public static unsafe partial class ConsoleWindow
{
    /// <summary>Input, output and errors, as Windows numbers them.</summary>
    private static readonly int[] Streams = [-10, -11, -12];

    /// <summary>False where what the game writes is for nobody: after a double click, or a shortcut, on Windows.</summary>
    public static bool HasReader => Console.OpenStandardError() != Stream.Null;

    /// <summary>Closes it, unless somebody else uses it, too. Nothing may have been written yet.</summary>
    public static void LetGo()
    {
        uint user;
        if (!OperatingSystem.IsWindows() || GetConsoleProcessList(&user, 1) != 1)
            return;

        // Windows goes on to name what it closes here. The next file that is opened can get such a number, and would hold what the game tells.
        int[] closing = [.. Streams.Where(stream => GetConsoleMode(GetStdHandle(stream), out _) != 0)];
        _ = FreeConsole();
        foreach (int stream in closing)
            _ = SetStdHandle(stream, 0);
    }

    /// <summary>Tells what no window of the game can show: in the console, and where nobody reads that, in a window of the system.</summary>
    public static void TellProblem(string problem)
    {
        const uint Error = 0x10;
        Log.Error(problem);
        if (OperatingSystem.IsWindows() && !HasReader)
            _ = MessageBoxW(0, problem, AppDomain.CurrentDomain.FriendlyName, Error);
    }

    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);

    [LibraryImport("kernel32")]
    private static partial uint GetConsoleProcessList(uint* processes, uint count);

    [LibraryImport("kernel32")]
    private static partial int GetConsoleMode(nint stream, out uint mode);

    [LibraryImport("kernel32")]
    private static partial nint GetStdHandle(int stream);

    [LibraryImport("kernel32")]
    private static partial int SetStdHandle(int stream, nint value);

    [LibraryImport("kernel32")]
    private static partial int FreeConsole();
}
