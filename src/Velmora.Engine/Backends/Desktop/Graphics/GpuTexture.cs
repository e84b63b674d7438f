using System.Collections.Concurrent;
using Raylib_cs;
using Velmora.Engine.Drawing;
using TextureFilter = Velmora.Engine.Drawing.TextureFilter;
using TextureWrap = Velmora.Engine.Drawing.TextureWrap;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>
/// What the graphics card holds of a texture. It goes when the texture is destroyed or collected; the card itself
/// is only told on the main thread.
/// </summary>
internal sealed unsafe class GpuTexture : IDisposable
{
    private readonly ConcurrentQueue<Surface> released;
    private readonly bool hasLevels;
    private bool isReleased;
    private (TextureWrap U, TextureWrap V, TextureFilter Filter, bool HasLevels)? look;

    private GpuTexture(Texture texture, ConcurrentQueue<Surface> released)
    {
        this.released = released;
        fixed (byte* pixels = texture.Pixels)
            Id = Rlgl.LoadTexture(pixels, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, texture.LevelCount);

        int levels = texture.LevelCount;
        if (levels == 1 && !texture.IsChanging && texture.Filter is TextureFilter.Smooth)
            Rlgl.GenTextureMipmaps(Id, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, &levels);

        hasLevels = levels > 1;
        Surface = new Surface(0, Id, new PixelArea(0, 0, texture.Width, texture.Height));
    }

    ~GpuTexture() => Release();

    public uint Id { get; }

    /// <summary>Lets the texture be drawn on.</summary>
    public Surface Surface { get; private set; }

    /// <summary>The texture as the card knows it, up to date.</summary>
    public static GpuTexture Of(Texture texture, ConcurrentQueue<Surface> released)
    {
        if (texture.Native is not GpuTexture native || native.released != released)
            texture.Native = native = new GpuTexture(texture, released);
        else if (texture.Changes is { } area)
            native.Update(texture, area);

        texture.ForgetChanges();
        native.ApplyLook(texture);
        return native;
    }

    public Surface OpenSurface()
    {
        if (Surface.Framebuffer == 0)
            Surface = Surface.Open(Id, Surface.Width, Surface.Height);

        return Surface;
    }

    public void Dispose()
    {
        Release();
        GC.SuppressFinalize(this);
    }

    /// <summary>Whole rows, since those lie together in memory.</summary>
    private void Update(Texture texture, PixelArea area)
    {
        int row = texture.Width * 4;
        fixed (byte* pixels = &texture.Pixels[area.Bottom * row])
            Rlgl.UpdateTexture(Id, 0, area.Bottom, texture.Width, area.Height, PixelFormat.UncompressedR8G8B8A8, pixels);
    }

    private void ApplyLook(Texture texture)
    {
        // Smaller levels do not follow what is written to the picture.
        var wanted = (texture.WrapU, texture.WrapV, texture.Filter, hasLevels && !texture.IsChanging);
        if (look == wanted)
            return;

        look = wanted;
        int near = texture.Filter is TextureFilter.Smooth ? Rlgl.TEXTURE_FILTER_LINEAR : Rlgl.TEXTURE_FILTER_NEAREST;
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_MAG_FILTER, near);
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_MIN_FILTER, wanted.Item4 ? Rlgl.TEXTURE_FILTER_MIP_LINEAR : near);
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_WRAP_S, Wrap(texture.WrapU));
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_WRAP_T, Wrap(texture.WrapV));

        static int Wrap(TextureWrap wrap) => wrap is TextureWrap.Repeat ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP;
    }

    private void Release()
    {
        if (!isReleased)
            released.Enqueue(Surface);

        isReleased = true;
    }
}
