using Velmora.Engine.Platform;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>
/// A place on the display for each window of the game, so that two players see both of theirs: the first in the middle, the second
/// to the right of it, the third to the left.
/// </summary>
internal static class WindowSeat
{
    private const int Distance = 16;

    private static readonly int[] Sides = [0, 1, -1];

    /// <summary>Belongs to this run as long as that lives, whatever becomes of it.</summary>
    private static Mutex? mark;

    /// <summary>How many windows to the right of the middle one this is.</summary>
    private static int side;

    /// <summary>The left edge of a window on a display.</summary>
    public static int Find(int displayWidth, int windowWidth)
    {
        if (mark is null)
            Take();

        int middle = (displayWidth - windowWidth) / 2;
        return Math.Clamp(middle + (side * (windowWidth + Distance)), 0, Math.Max(0, displayWidth - windowWidth));
    }

    private static void Take()
    {
        // The second player may well sit at another terminal.
        var ofPlayer = new NamedWaitHandleOptions { CurrentUserOnly = true, CurrentSessionOnly = false };
        try
        {
            foreach (int free in Sides)
            {
                side = free;
                mark = new Mutex(initiallyOwned: false, $"velmora-window-{free + 1}", ofPlayer, out bool isFirst);
                if (isFirst)
                    return;

                mark.Dispose();
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or WaitHandleCannotBeOpenedException)
        {
            // A window that lies over another one can be moved.
            Log.Warning($"Nobody knows where other windows of the game are: {exception.Message}");
        }
    }
}
