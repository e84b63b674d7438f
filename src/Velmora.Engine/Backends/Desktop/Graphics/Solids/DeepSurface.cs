using Raylib_cs;

namespace Velmora.Engine.Backends.Desktop.Graphics.Solids;

/// <summary>A picture that remembers how far away each of its points is.</summary>
internal sealed unsafe class DeepSurface : IDisposable
{
    public DeepSurface(int width, int height)
    {
        uint texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Picture = Surface.Open(texture, width, height);

        // It leaves with the framebuffer.
        uint depths = Rlgl.LoadTextureDepth(width, height, useRenderBuffer: true);
        Rlgl.FramebufferAttach(Picture.Framebuffer, depths, FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
    }

    public Surface Picture { get; }

    public void Dispose() => Picture.Unload();
}
