using System.Diagnostics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Velmora.Engine.Backends.Desktop.Graphics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Platform;
using Velmora.Engine.Platform.Notices;
using Velmora.Engine.Sound;
using Velmora.Engine.Text;
using Color = Velmora.Engine.Drawing.Color;
using Texture = Velmora.Engine.Drawing.Texture;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>Runs the game in a window of the desktop.</summary>
public sealed unsafe class DesktopBackend : IBackend
{
    private readonly DesktopWindow window;
    private readonly DesktopInput input;
    private readonly FramePainter painter;
    private readonly Stopwatch time = Stopwatch.StartNew();
    private double nextFrame;
    private Action<Texture>? pictureWanted;
    private bool isNew;
    private bool isWindowOld = true;

    /// <summary>Opens the window; without a size it fits the display. As long as the game shows nothing, it has one colour.</summary>
    public DesktopBackend(string title, (int Width, int Height)? size = null, Color? background = null)
    {
        NativeHeap.ReturnLargeBlocks();

        // To open a window takes long enough to have the fonts ready after it.
        _ = Task.Run(() => FontFamily.Default);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&WriteLog);
        window = new DesktopWindow(title, size);
        input = new DesktopInput(window);
        painter = new FramePainter(background ?? Color.Black);
        Draw(new DrawList());
        EndFrame();

        // A clipboard that holds no text, such as a picture, or nothing, answers with none.
        Clipboard.Connect(() => Raylib.GetClipboardText_() ?? "", Raylib.SetClipboardText);
        Browser.Opener = Browser.OpenOutside;
        DesktopNotices.Presenter = ShowNotice;
    }

    public (int Width, int Height) WindowSize => window.Size;

    public bool IsCloseRequested => Raylib.WindowShouldClose();

    public bool IsPaused => DesktopWindow.IsHidden;

    /// <summary>How many frames the window has shown; those that look like the one before are left out.</summary>
    public int ShownFrames { get; private set; }

    /// <summary>Hands over what the next frame shows in the whole window.</summary>
    public void TakePicture(Action<Texture> whenTaken) => pictureWanted += whenTaken;

    public IAudioOutput OpenSound(Mixer mixer) => DeviceOutput.Open(mixer);

    /// <summary>For whoever has much to begin before the window opens.</summary>
    /// <exception cref="StartException">There is nothing to open a window on.</exception>
    public static void CheckDisplay() => DesktopWindow.CheckDisplay();

    /// <summary>For whoever opens a window with sound next: the sound device is then ready with it.</summary>
    public static void OpenSoundAhead() => DeviceOutput.OpenAhead();

    public void BeginFrame()
    {
        window.FollowGame();
        WaitForTurn();
        Raylib.PollInputEvents();
        window.Measure();
    }

    public void ReadInput(InputFrame frame) => input.Read(frame);

    public void Draw(DrawList list)
    {
        // A hidden window loses what it showed, and so does an uncovered one where nothing else keeps it.
        isWindowOld |= IsPaused || X11Display.TakeMove();
        isNew = !IsPaused && painter.Paint(list, WindowSize, Screen.AreaIn(WindowSize), isNeeded: isWindowOld || pictureWanted is not null);
    }

    public void EndFrame()
    {
        if (!isNew)
            return;

        if (pictureWanted is { } whenTaken)
        {
            pictureWanted = null;
            whenTaken(ReadWindow());
        }

        Raylib.SwapScreenBuffer();
        isWindowOld = false;
        ShownFrames++;
    }

    public void Dispose()
    {
        Clipboard.Reset();
        Browser.Reset();
        DesktopNotices.Reset();
        TrayIcon.Remove((nint)Raylib.GetWindowHandle());
        Raylib.CloseWindow();
    }

    private static void ShowNotice(Notice notice)
    {
        if (notice.IsForPlayerInFront || !Raylib.IsWindowFocused())
            DesktopNotices.ShowOutside(notice, (nint)Raylib.GetWindowHandle());
    }

    private Texture ReadWindow()
    {
        (int width, int height) = window.Size;
        byte* rows = Rlgl.ReadScreenPixels(width, height);
        byte[] pixels = new ReadOnlySpan<byte>(rows, width * height * 4).ToArray();
        Raylib.MemFree(rows);
        Texture.FlipRows(pixels, width * 4);
        return Texture.FromPixels("Window", width, height, pixels)!;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(System.Runtime.CompilerServices.CallConvCdecl)])]
    private static void WriteLog(int level, sbyte* format, sbyte* arguments)
    {
        const string NoOpenGL = "Error: 65542";
        const string OldOpenGL = "Error: 65543";
        const string NoOpenGLOnWindows = "Error: 65544 Description: WGL";
        const string NoSuchFormat = "Error: 65545";
        string message = Logging.GetLogMessage((nint)format, (nint)arguments);
        bool isOpen = Raylib.IsWindowReady();

        // An empty clipboard is nothing to speak of.
        if (isOpen && message.Contains(NoSuchFormat, StringComparison.Ordinal))
            return;

        // The library would go on with a window that is none, and take the process down without a word.
        string[] obstacles = isOpen ? [NoOpenGL, OldOpenGL] : [NoOpenGL, OldOpenGL, NoOpenGLOnWindows, NoSuchFormat];
        if (Array.Exists(obstacles, obstacle => message.Contains(obstacle, StringComparison.Ordinal)))
        {
            Log.Warning(message);
            ConsoleWindow.TellProblem("No window can be opened: the graphics card, or its driver, lacks OpenGL 3.3.");
            Environment.Exit(1);
        }

        if (level >= (int)TraceLogLevel.Error)
            Log.Error(message);
        else
            Log.Warning(message);
    }

    /// <summary>
    /// The display itself keeps the pace where it can; this holds back only what runs ahead, and never catches up on lost frames.
    /// </summary>
    private void WaitForTurn()
    {
        const double TooShort = 0.001;
        double left = nextFrame - time.Elapsed.TotalSeconds;
        if (left > TooShort)
            Raylib.WaitTime(left);

        nextFrame = Math.Max(nextFrame, time.Elapsed.TotalSeconds - TooShort) + (1.0 / Math.Max(1, Clock.TargetFrameRate));
    }
}
