using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Sound;

namespace Velmora.Engine;

/// <summary>What the loop needs of the outside: a place to draw on, and what the player does.</summary>
public interface IBackend : IDisposable
{
    /// <summary>The drawing area of the window in pixels.</summary>
    (int Width, int Height) WindowSize { get; }

    /// <summary>True once the player closed the window.</summary>
    bool IsCloseRequested { get; }

    /// <summary>True while the window is hidden or minimised.</summary>
    bool IsPaused { get; }

    /// <summary>Opens what makes the mixer's sound heard; the mixer closes it when the game ends.</summary>
    IAudioOutput OpenSound(Mixer mixer);

    /// <summary>Waits for the frame's turn and gathers events.</summary>
    void BeginFrame();

    /// <summary>Writes what the player did since the last frame.</summary>
    void ReadInput(InputFrame frame);

    /// <summary>Draws one frame's list.</summary>
    void Draw(DrawList list);

    /// <summary>Shows the frame.</summary>
    void EndFrame();
}
