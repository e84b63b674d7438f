using System.Numerics;

namespace Velmora.Engine.Drawing;

/// <summary>The view of the game inside its window. Whatever asks for the screen gets this view.</summary>
public static class Screen
{
    public static int Width => GameLoop.Backend.WindowSize.Width;

    public static int Height => GameLoop.Backend.WindowSize.Height;

    public static Vector2 Size => new(Width, Height);

    /// <summary>The part of the view that nothing covers; on a desktop all of it.</summary>
    public static Rect SafeArea => new(Vector2.Zero, Size);
}
