using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Sound;

namespace Velmora.Engine;

/// <summary>
/// Runs the game without a window: the draw list is kept for reading, the player is played by <see cref="Next"/>.
/// </summary>
public sealed class HeadlessBackend : IBackend
{
    public HeadlessBackend(int width = 828, int height = 1472) => WindowSize = (width, height);

    public (int Width, int Height) WindowSize { get; set; }

    public bool IsCloseRequested { get; set; }

    public bool IsPaused { get; set; }

    /// <summary>What the player does in the next frame; pressed buttons and the pointer stay as they are until changed.</summary>
    public InputFrame Next { get; } = new();

    /// <summary>What the last frame drew.</summary>
    public DrawList? LastFrame { get; private set; }

    public IAudioOutput OpenSound(Mixer mixer) => new SilentOutput(mixer);

    public void BeginFrame()
    {
    }

    public void ReadInput(InputFrame frame)
    {
        bool wasDown = frame.Buttons[0];
        Next.MoveTo(frame);
        if (frame.Buttons[0] && !wasDown)
            frame.Presses = Math.Max(1, frame.Presses);
    }

    public void Draw(DrawList list) => LastFrame = list;

    public void EndFrame()
    {
    }

    public void Dispose()
    {
    }
}
