using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Raylib_cs;
using Velmora.Engine.Drawing;
using TextureFilter = Velmora.Engine.Drawing.TextureFilter;
using TextureWrap = Velmora.Engine.Drawing.TextureWrap;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>What a shader takes a texture for.</summary>
internal enum TextureUse
{
    /// <summary>To be seen: its colours are multiplied by its alpha, so that what is transparent never shows at its edges.</summary>
    Picture,

    /// <summary>To be read, with every channel as it is.</summary>
    Data,
}

/// <summary>
/// What the graphics card holds of a texture. It goes when the texture is destroyed or collected; the card itself
/// is only told on the main thread.
/// </summary>
internal sealed unsafe class GpuTexture : IDisposable
{
    private const int PixelSize = 4;
    private const PixelFormat Format = PixelFormat.UncompressedR8G8B8A8;

    /// <summary>Holds pixels on their way to the card.</summary>
    private static uint[] multiplied = [];

    private readonly TextureUse use;
    private readonly ConcurrentQueue<Surface> released;
    private readonly bool hasLevels;
    private Surface surface;
    private bool isReleased;
    private (TextureWrap U, TextureWrap V, TextureFilter Filter, bool HasLevels)? look;

    private GpuTexture(Texture texture, TextureUse use, ConcurrentQueue<Surface> released)
    {
        this.use = use;
        this.released = released;
        int levels = texture.LevelCount;
        fixed (uint* pixels = Prepare(texture.Pixels))
            Id = Rlgl.LoadTexture(pixels, texture.Width, texture.Height, Format, levels);

        if (levels == 1 && !texture.IsChanging && texture.Filter is TextureFilter.Smooth)
            Rlgl.GenTextureMipmaps(Id, texture.Width, texture.Height, Format, &levels);

        hasLevels = levels > 1;
        surface = new Surface(0, Id, new PixelArea(0, 0, texture.Width, texture.Height));
    }

    ~GpuTexture() => Release();

    public uint Id { get; }

    /// <summary>The texture as the card knows it, up to date.</summary>
    public static GpuTexture Of(Texture texture, TextureUse use, ConcurrentQueue<Surface> released)
    {
        if (texture.Changes is { } area)
        {
            foreach (IDisposable? native in texture.Natives)
            {
                if (native is GpuTexture known && known.released == released)
                    known.Update(texture, area);
            }

            texture.ForgetChanges();
        }

        // One that belongs to an earlier window is of no use any more.
        if (texture.Natives[(int)use] is not GpuTexture own || own.released != released)
            texture.Natives[(int)use] = own = new GpuTexture(texture, use, released);

        own.ApplyLook(texture);
        return own;
    }

    public Surface OpenSurface()
    {
        if (surface.Framebuffer == 0)
            surface = Surface.Open(Id, surface.Width, surface.Height);

        return surface;
    }

    public void Dispose()
    {
        Release();
        GC.SuppressFinalize(this);
    }

    /// <summary>Whole rows, since those lie together in memory.</summary>
    private void Update(Texture texture, PixelArea area)
    {
        int row = texture.Width * PixelSize;
        fixed (uint* pixels = Prepare(texture.Pixels.AsSpan(area.Bottom * row, area.Height * row)))
            Rlgl.UpdateTexture(Id, 0, area.Bottom, texture.Width, area.Height, Format, pixels);
    }

    /// <summary>Brings pixels into the form that the card keeps.</summary>
    private ReadOnlySpan<uint> Prepare(ReadOnlySpan<byte> bytes)
    {
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(bytes);
        if (use is TextureUse.Data)
            return pixels;

        if (multiplied.Length < pixels.Length)
            multiplied = new uint[pixels.Length];

        for (int i = 0; i < pixels.Length; i++)
            multiplied[i] = MultiplyByAlpha(pixels[i]);

        return multiplied.AsSpan(0, pixels.Length);
    }

    /// <summary>Red and blue in one go, then green; each rounded as a division by 255 would.</summary>
    private static uint MultiplyByAlpha(uint pixel)
    {
        uint alpha = pixel >> 24;
        if (alpha == 255)
            return pixel;

        uint redAndBlue = ((pixel & 0xFF00FF) * alpha) + 0x800080;
        uint green = (((pixel >> 8) & 0xFF) * alpha) + 0x80;
        redAndBlue = ((redAndBlue + ((redAndBlue >> 8) & 0xFF00FF)) >> 8) & 0xFF00FF;
        green = (green + (green >> 8)) & 0xFF00;
        return redAndBlue | green | (alpha << 24);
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
            released.Enqueue(surface);

        isReleased = true;
    }
}
