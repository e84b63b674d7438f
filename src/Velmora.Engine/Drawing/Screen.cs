using System.Numerics;
using Velmora.Engine.UI;

namespace Velmora.Engine.Drawing;

/// <summary>
/// The view of the game inside its window. Whatever asks for the screen gets this view. Where the window has another shape
/// than the game can fill, the scene goes on beside the view, blurred and dimmed.
/// </summary>
public static class Screen
{
    private const float Broadest = 3f / 4;
    private const float Slimmest = 9 / 19.5f;

    static Screen() => GameLoop.Resetting += () => IsLying = false;

    /// <summary>True while the game is played across rather than upright.</summary>
    public static bool IsLying
    {
        get;
        set
        {
            field = value;
            Canvas.FitAll();
        }
    }

    public static int Width => Area.Width;

    public static int Height => Area.Height;

    public static Vector2 Size => new(Width, Height);

    /// <summary>The part of the view that nothing covers; on a desktop all of it.</summary>
    public static Rect SafeArea => new(Vector2.Zero, Size);

    /// <summary>True while the window has room beside the view.</summary>
    internal static bool HasSides => (Width, Height) != GameLoop.Backend.WindowSize;

    /// <summary>Where the view lies in the window, in its pixels from the bottom-left.</summary>
    internal static PixelArea Area => AreaIn(GameLoop.Backend.WindowSize);

    /// <summary>Where the view lies in a window of some size.</summary>
    internal static PixelArea AreaIn((int Width, int Height) window)
    {
        (int width, int height) = window;
        (float slimmest, float broadest) = IsLying ? (1 / Broadest, 1 / Slimmest) : (Slimmest, Broadest);
        int viewWidth = Math.Min(width, (int)MathF.Round(height * broadest));
        int viewHeight = Math.Min(height, (int)MathF.Round(width / slimmest));
        int left = (width - viewWidth) / 2;
        int bottom = (height - viewHeight) / 2;
        return new PixelArea(left, bottom, left + viewWidth, bottom + viewHeight);
    }
}
