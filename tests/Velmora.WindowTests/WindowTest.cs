using System.Numerics;
using System.Runtime.CompilerServices;
using Velmora.Engine.Backends.Desktop;
using Velmora.Engine.Drawing;

namespace Velmora.WindowTests;

/// <summary>A test on the real window: it runs frames by hand and looks at what they show.</summary>
public abstract class WindowTest : IDisposable
{
    private const string Title = "Velmora test";

    private readonly DesktopBackend backend;

    /// <summary>Takes the place of the display's where that is not for tests.</summary>
    private readonly PretendedMouse? pretendedMouse;

    private DisplayMouse? displayMouse;

    protected WindowTest(int width = 300, int height = 400)
    {
        backend = new DesktopBackend(Title, (width, height));
        pretendedMouse = OperatingSystem.IsLinux() ? null : new PretendedMouse(backend);
        StartAnew();
    }

    /// <summary>Why no test can open a window here, if so.</summary>
    public static string? Problem => OperatingSystem.IsMacOS() ? "macOS opens windows on a program's first thread only, which the tests do not have." : null;

    protected ManualTime Time { get; } = new();

    /// <summary>What the last frame shows; pixels count from the bottom-left of the window.</summary>
    protected Texture Picture { get; private set; } = Texture.White;

    private protected IMouse Mouse => (IMouse?)pretendedMouse ?? (displayMouse ??= new DisplayMouse(Title));

    public void Dispose()
    {
        displayMouse?.Dispose();
        GameLoop.Reset();
        backend.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Starts the game again in the same window. Of the run before, only what is on the disk lasts.</summary>
    protected void StartAnew() => GameLoop.Start((IBackend?)pretendedMouse ?? backend, Time);

    /// <summary>Runs frames that last 1/64 of a second each, and takes a picture of the last one.</summary>
    protected void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            Time.Advance(TimeSpan.FromSeconds(1.0 / 64));
            if (i == frames - 1)
                backend.TakePicture(picture => Picture = picture);

            GameLoop.RunFrame();
        }
    }

    /// <summary>Runs frames until something is the case, however long it takes.</summary>
    protected void StepUntil(Func<bool> isThere, [CallerArgumentExpression(nameof(isThere))] string condition = "") =>
        Patience.WaitUntil(isThere, () => Step(), condition);

    /// <summary>Clicks at a point of the view, counted from its bottom-left corner, and lets time pass after each half of it.</summary>
    protected void Click(Vector2 point, Action pass)
    {
        Mouse.MoveTo(point);
        Mouse.Press(true);
        pass();
        Mouse.Press(false);
        pass();
    }

    /// <summary>How many of so many frames the window showed, since they looked new.</summary>
    protected int CountShown(int frames)
    {
        int before = backend.ShownFrames;
        for (int i = 0; i < frames; i++)
        {
            Time.Advance(TimeSpan.FromSeconds(1.0 / 64));
            GameLoop.RunFrame();
        }

        return backend.ShownFrames - before;
    }

    /// <summary>Writes the last picture beside the tests, for people to look at.</summary>
    protected void Save(string name)
    {
        string folder = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "pictures")).FullName;
        Picture.SavePng(Path.Combine(folder, $"{name}.png"));
    }

    /// <summary>Checks a pixel's colour; drivers may differ by a few steps of a channel.</summary>
    protected void AssertPixel(Color expected, int x, int y)
    {
        const float Tolerance = 4 / 255f;
        Color found = Picture[x, y];
        Vector4 apart = Vector4.Abs(expected.ToVector() - found.ToVector());
        Assert.True(Math.Max(Math.Max(apart.X, apart.Y), apart.Z) <= Tolerance, $"The pixel at {x}, {y} is {found}, not {expected}.");
    }
}
