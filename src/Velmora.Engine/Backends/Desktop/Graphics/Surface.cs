using Raylib_cs;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>Something to draw on: a part of the window, whose framebuffer is number 0, or a texture.</summary>
internal readonly record struct Surface(uint Framebuffer, uint Texture, PixelArea Area)
{
    public int Width => Area.Width;

    public int Height => Area.Height;

    /// <summary>A framebuffer for a texture.</summary>
    public static Surface Open(uint texture, int width, int height)
    {
        uint framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(framebuffer, texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        return new Surface(framebuffer, texture, new PixelArea(0, 0, width, height));
    }

    public void Unload()
    {
        if (Framebuffer != 0)
            Rlgl.UnloadFramebuffer(Framebuffer);

        Rlgl.UnloadTexture(Texture);
    }
}
