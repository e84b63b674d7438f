using Raylib_cs;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>
/// Brings a large picture to the graphics card in slices, one a frame, so that the game does not falter. A small copy stands in
/// for it meanwhile.
/// </summary>
/// <param name="target">The texture that is filled.</param>
/// <param name="standIn">What shows until then.</param>
/// <param name="pixels">The picture, perhaps still being made on another thread.</param>
internal sealed unsafe class SlicedUpload(Surface target, Surface standIn, Task<PixelMemory> pixels)
{
    private const int PixelsOfSlice = 512 * 1024;

    private int rowsDone;
    private long lastFrame = Clock.FrameCount;

    public Surface StandIn => standIn;

    /// <summary>Pictures that are worth the trouble.</summary>
    public static bool IsFor(int width, int height) => width * height > 2 * PixelsOfSlice;

    /// <summary>Brings the next slice, once a frame; true when that was the last one.</summary>
    public bool GoOn()
    {
        if (lastFrame == Clock.FrameCount || !pixels.IsCompleted)
            return false;

        lastFrame = Clock.FrameCount;
        Bring(Math.Min(PixelsOfSlice / target.Width, target.Height - rowsDone));
        return rowsDone == target.Height;
    }

    /// <summary>Brings all that is left.</summary>
    public void Finish() => Bring(target.Height - rowsDone);

    private void Bring(int rows)
    {
        PixelMemory memory = pixels.Result;
        fixed (uint* start = memory.Pixels[(rowsDone * target.Width)..])
            Rlgl.UpdateTexture(target.Texture, 0, rowsDone, target.Width, rows, PixelFormat.UncompressedR8G8B8A8, start);

        rowsDone += rows;
        if (rowsDone == target.Height)
            memory.Dispose();
    }
}
