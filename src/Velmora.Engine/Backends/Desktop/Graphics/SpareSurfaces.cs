using Raylib_cs;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>Textures for pictures that are treated before they are shown; there are none while no effect is on.</summary>
internal sealed unsafe class SpareSurfaces
{
    private readonly List<Surface> free = [];
    private readonly List<Surface> used = [];

    /// <summary>A surface for the rest of this frame; it still shows something old.</summary>
    public Surface Take(int width, int height)
    {
        int index = free.FindIndex(surface => surface.Width == width && surface.Height == height);
        Surface surface = index < 0 ? Make(width, height) : free[index];
        if (index >= 0)
            free.RemoveAt(index);

        used.Add(surface);
        return surface;
    }

    /// <summary>Keeps for the next frame what this one used, and gives up the rest.</summary>
    public void EndFrame()
    {
        foreach (Surface surface in free)
            surface.Unload();

        free.Clear();
        free.AddRange(used);
        used.Clear();
    }

    private static Surface Make(int width, int height)
    {
        uint texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
        return Surface.Open(texture, width, height);
    }
}
