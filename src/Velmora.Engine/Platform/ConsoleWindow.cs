using System.Runtime.InteropServices;

namespace Velmora.Engine.Platform;

/// <summary>The window that Windows opens beside a game that nobody has started from a terminal.</summary>
public static unsafe partial class ConsoleWindow
{
    /// <summary>Closes it, unless somebody else uses it, too. Nothing may have been written yet.</summary>
    public static void LetGo()
    {
        uint user;
        if (OperatingSystem.IsWindows() && GetConsoleProcessList(&user, 1) == 1)
            FreeConsole();
    }

    [LibraryImport("kernel32")]
    private static partial uint GetConsoleProcessList(uint* processes, uint count);

    [LibraryImport("kernel32")]
    private static partial int FreeConsole();
}
