using System.Numerics;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Sound;

namespace Velmora.WindowTests;

/// <summary>
/// A window whose player has no hands: the test says what the mouse does. Where tests have no display of their own, the real one belongs
/// to whoever sits there.
/// </summary>
internal sealed class PretendedMouse(IBackend window) : IBackend, IMouse
{
    private readonly HeadlessBackend player = new();

    public (int Width, int Height) WindowSize => window.WindowSize;

    public bool IsCloseRequested => window.IsCloseRequested;

    public bool IsPaused => window.IsPaused;

    public void MoveTo(Vector2 point) => player.Next.Pointer = point;

    public void Press(bool isDown) => player.Next.Buttons[0] = isDown;

    public IAudioOutput OpenSound(Mixer mixer) => window.OpenSound(mixer);

    public void BeginFrame() => window.BeginFrame();

    public void ReadInput(InputFrame frame) => player.ReadInput(frame);

    public void Draw(DrawList list) => window.Draw(list);

    public void EndFrame() => window.EndFrame();

    public void Dispose() => window.Dispose();
}
