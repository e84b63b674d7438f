using System.Numerics;
using Raylib_cs;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>The window of the game: upright or lying as the game is played, and as large as the display allows.</summary>
internal sealed unsafe class DesktopWindow
{
    /// <summary>How much of the display's height, or width, the window takes.</summary>
    private const float PartOfDisplay = 0.85f;

    private const int ShortestSide = 270;

    private bool isLying;

    public DesktopWindow(string title, (int Width, int Height)? size)
    {
        CheckDisplay();
        Task<Image[]> icons = Task.Run(ReadIcons);

        ConfigFlags flags = ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow;

        // Elsewhere a window is counted in pixels anyway.
        if (OperatingSystem.IsMacOS())
            flags |= ConfigFlags.HighDpiWindow;

        Raylib.SetConfigFlags(flags | ConfigFlags.HiddenWindow);
        Raylib.InitWindow(size?.Width ?? ShortestSide, size?.Height ?? (ShortestSide * 2), title);
        if (size is null)
            FitDisplay();
        else
            Place(size.Value.Width, size.Value.Height);

        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(ShortestSide, ShortestSide);
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        ShowIcons(icons.Result);
        Measure();
    }

    /// <summary>The pixels that can be drawn on.</summary>
    public (int Width, int Height) Size { get; private set; } = (1, 1);

    public static bool IsHidden => Raylib.IsWindowMinimized() || Raylib.IsWindowHidden();

    /// <exception cref="StartException">There is nothing to open a window on.</exception>
    public static void CheckDisplay()
    {
        if (X11Display.FindProblem() is { } problem)
            throw new StartException($"No window can be opened. {problem}");
    }

    /// <summary>Takes the size over from the system, which counts a minimised window as empty.</summary>
    public void Measure()
    {
        if (Raylib.GetRenderWidth() is > 0 and var width && Raylib.GetRenderHeight() is > 0 and var height)
            Size = (width, height);
    }

    /// <summary>Turns the window when the game turns; one that the player made as large as the display stays.</summary>
    public void FollowGame()
    {
        if (isLying == Screen.IsLying)
            return;

        isLying = Screen.IsLying;
        if (!Raylib.IsWindowMaximized() && !Raylib.IsWindowFullscreen())
            FitDisplay();
    }

    private static Image[] ReadIcons()
    {
        // On macOS a window has none.
        string folder = Path.Combine(Resources.Folder, "Pictures", "Icon");
        if (OperatingSystem.IsMacOS() || !Directory.Exists(folder))
            return [];

        // On Windows the library opens no file whose path has letters of another language than the system's.
        Image[] icons = [.. Directory.GetFiles(folder, "*.png").Select(file => Raylib.LoadImageFromMemory(".png", File.ReadAllBytes(file)))];
        foreach (ref Image icon in icons.AsSpan())
            Raylib.ImageFormat(ref icon, PixelFormat.UncompressedR8G8B8A8);

        return icons;
    }

    private static void ShowIcons(Image[] icons)
    {
        if (icons.Length == 0)
            return;

        fixed (Image* start = icons)
            Raylib.SetWindowIcons(start, icons.Length);

        foreach (Image icon in icons)
            Raylib.UnloadImage(icon);
    }

    private void FitDisplay()
    {
        const float Long = 1472;
        const float Short = 828;
        int monitor = Raylib.GetCurrentMonitor();
        (float width, float height) = isLying ? (Long, Short) : (Short, Long);
        float scale = PartOfDisplay * Math.Min(Raylib.GetMonitorWidth(monitor) / width, Raylib.GetMonitorHeight(monitor) / height);
        (int newWidth, int newHeight) = ((int)(width * scale), (int)(height * scale));

        Raylib.SetWindowSize(newWidth, newHeight);
        Place(newWidth, newHeight);

        // The system answers a little later; nothing should be laid out for the old size meanwhile.
        for (int i = 0; i < 50 && Raylib.GetRenderWidth() != newWidth; i++)
        {
            Raylib.WaitTime(0.002);
            Raylib.PollInputEvents();
        }

        // Some drivers measure the window only here; the next frame would still have the old size.
        Raylib.SwapScreenBuffer();
    }

    private static void Place(int width, int height)
    {
        int monitor = Raylib.GetCurrentMonitor();
        Vector2 corner = Raylib.GetMonitorPosition(monitor);
        Raylib.SetWindowPosition(
            (int)corner.X + WindowSeat.Find(Raylib.GetMonitorWidth(monitor), width),
            (int)corner.Y + Math.Max(0, (Raylib.GetMonitorHeight(monitor) - height) / 2));
    }
}
