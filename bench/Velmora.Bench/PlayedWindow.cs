using System.Numerics;
using Velmora.Engine.Backends.Desktop;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Sound;

namespace Velmora.Bench;

/// <summary>The window as a player sees it, but with a pointer that the run moves.</summary>
internal sealed class PlayedWindow : IBackend
{
    private readonly DesktopBackend window = new("Velmora");

    public Vector2 Finger { get; set; }

    public bool IsDown { get; set; }

    public (int Width, int Height) WindowSize => window.WindowSize;

    public bool IsCloseRequested => window.IsCloseRequested;

    public bool IsPaused => window.IsPaused;

    public IAudioOutput OpenSound(Mixer mixer) => new SilentOutput(mixer);

    public void BeginFrame() => window.BeginFrame();

    public void ReadInput(InputFrame frame)
    {
        frame.Pointer = Finger;
        frame.Buttons[0] = IsDown;
    }

    public void Draw(DrawList list) => window.Draw(list);

    public void EndFrame() => window.EndFrame();

    public void Dispose() => window.Dispose();
}
