using Raylib_cs;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>
/// Brings a large picture to the graphics card in slices, one a frame, so that the game does not falter. A small copy stands in
/// for it meanwhile.
/// </summary>
/// <param name="target">The texture that is filled.</param>
/// <param name="standIn">What shows until then.</param>
/// <param name="memory">The picture, which is given back at the end.</param>
/// <param name="level">The level of it that is brought.</param>
internal sealed unsafe class SlicedUpload(Surface target, Surface standIn, PixelMemory memory, int level)
{
    private const int PixelsOfSlice = 512 * 1024;

    private int rowsDone;
    private long lastFrame = Clock.FrameCount;

    public Surface StandIn => standIn;

    /// <summary>Pictures that are worth the trouble.</summary>
    public static bool IsFor(int width, int height) => width * height > 4 * PixelsOfSlice;

    /// <summary>Brings the next slice, once a frame; true when that was the last one.</summary>
    public bool GoOn()
    {
        if (lastFrame == Clock.FrameCount)
            return false;

        lastFrame = Clock.FrameCount;
        Bring(Math.Min(PixelsOfSlice / target.Width, target.Height - rowsDone));
        return rowsDone == target.Height;
    }

    /// <summary>Brings all that is left.</summary>
    public void Finish() => Bring(target.Height - rowsDone);

    private void Bring(int rows)
    {
        fixed (uint* start = memory.From(level)[(rowsDone * target.Width)..])
            Rlgl.UpdateTexture(target.Texture, 0, rowsDone, target.Width, rows, PixelFormat.UncompressedR8G8B8A8, start);

        rowsDone += rows;
        if (rowsDone == target.Height)
            memory.Dispose();
    }
}
