using System.Buffers;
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

    private readonly TextureUse use;
    private readonly ConcurrentQueue<Surface> released;
    private Surface surface;
    private SlicedUpload? upload;
    private bool hasLevels;
    private bool isReleased;
    private bool isAwaited;
    private (TextureWrap U, TextureWrap V, TextureFilter Filter, bool HasLevels)? look;

    private GpuTexture(
        Texture texture, TextureUse use, ConcurrentQueue<Surface> released, bool needsLevels, bool isHalved = false, GpuTexture? former = null)
    {
        this.use = use;
        this.released = released;
        IsHalved = isHalved;
        int level = isHalved ? 1 : 0;
        (int width, int height) = (texture.Width >> level, texture.Height >> level);
        PixelMemory? memory = Take(texture);
        hasLevels = texture.LevelCount > 1;

        // What is still written to has no smaller level that could stand in for it, and slices bring no levels.
        bool isLarger = former is null || (former.IsHalved && !isHalved);
        if (isLarger && memory is { LevelCount: > 1 } && use is TextureUse.Picture && !hasLevels && SlicedUpload.IsFor(width, height))
        {
            surface = Load(null, width, height);
            upload = new SlicedUpload(surface, former?.HandOver() ?? MakeStandIn(memory, texture.Width, texture.Height), memory, level);
            return;
        }

        former?.Dispose();
        int levelCount = texture.LevelCount;
        if ((needsLevels || !HasManyPixels(width, height)) && !hasLevels && memory is { LevelCount: > 1 } && texture.Filter is TextureFilter.Smooth)
        {
            hasLevels = true;
            levelCount = memory.LevelCount - level;
        }

        using (memory)
        {
            fixed (uint* pixels = memory is null ? MemoryMarshal.Cast<byte, uint>(texture.Pixels) : memory.From(level))
                surface = Load(pixels, width, height, levelCount);
        }
    }

    ~GpuTexture() => Release();

    public uint Id => upload?.StandIn.Texture ?? surface.Texture;

    /// <summary>True while the card holds the picture at half its size only.</summary>
    public bool IsHalved { get; }

    /// <summary>True while the card holds less of the picture than is to show, until all of it is there.</summary>
    public bool IsIncomplete => isAwaited || upload is not null;

    /// <summary>The texture as the card knows it, up to date.</summary>
    /// <param name="texture">The texture.</param>
    /// <param name="use">What it is taken for.</param>
    /// <param name="released">Takes up what is to be unloaded.</param>
    /// <param name="needsLevels">Whether it may show smaller than it is; a large one gets no smaller levels before that.</param>
    public static GpuTexture Of(Texture texture, TextureUse use, ConcurrentQueue<Surface> released, bool needsLevels = true)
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
        GpuTexture? own = texture.Natives[(int)use] as GpuTexture;
        if (own?.released != released)
            texture.Natives[(int)use] = own = new GpuTexture(texture, use, released, needsLevels);

        own.isAwaited = false;
        if (own.IsHalved)
            own = own.Renew(texture, needsLevels);

        own.GoOn();
        if (needsLevels && !own.IsHalved)
            own = own.WithLevels(texture);

        own.ApplyLook(texture);
        return own;
    }

    /// <summary>
    /// The same for a picture that shows at a level of its size. One that shows at half of it or less is also held like that,
    /// until it is shown larger.
    /// </summary>
    public static GpuTexture Of(Texture texture, float level, ConcurrentQueue<Surface> released)
    {
        if (level < 1)
            return Of(texture, TextureUse.Picture, released, needsLevels: level > 0);

        GpuTexture? own = texture.Natives[(int)TextureUse.Picture] as GpuTexture;
        if (own?.released != released && CanBeHalved(texture))
            texture.Natives[(int)TextureUse.Picture] = own = new GpuTexture(texture, TextureUse.Picture, released, needsLevels: level > 1, isHalved: true);

        if (own is not { IsHalved: true } || texture.IsChanging)
            return Of(texture, TextureUse.Picture, released);

        own.isAwaited = false;
        own.GoOn();
        if (level > 1)
            own = own.WithLevels(texture);

        own.ApplyLook(texture);
        return own;
    }

    /// <summary>Has the card forget what was released.</summary>
    public static void Unload(Surface old)
    {
        old.Unload();
        GC.RemoveMemoryPressure(CountBytes(old.Width, old.Height));
    }

    public Surface OpenSurface()
    {
        Finish();
        if (surface.Framebuffer == 0)
            surface = Surface.Open(Id, surface.Width, surface.Height);

        return surface;
    }

    public void Dispose()
    {
        Release();
        GC.SuppressFinalize(this);
    }

    private static bool CanBeHalved(Texture texture) => texture is { Source: not null, Filter: TextureFilter.Smooth, IsChanging: false }
        && texture.Width % 2 == 0 && texture.Height % 2 == 0 && HasManyPixels(texture.Width, texture.Height);

    private static bool HasManyPixels(int width, int height) => width * height > 512 * 512;

    /// <summary>The picture at another size, or with its levels, as soon as that can be had without a halt, and this one until then.</summary>
    private GpuTexture Renew(Texture texture, bool needsLevels, bool isHalved = false)
    {
        isAwaited = texture.Source?.ReadAhead().IsCompleted == false;
        if (isAwaited)
            return this;

        var renewed = new GpuTexture(texture, use, released, needsLevels, isHalved, former: this);
        texture.Natives[(int)use] = renewed;
        return renewed;
    }

    /// <summary>What the card holds, for the larger picture that takes this one's place.</summary>
    private Surface HandOver()
    {
        Finish();
        isReleased = true;
        GC.SuppressFinalize(this);
        return surface;
    }

    private void GoOn()
    {
        if (upload?.GoOn() == true)
            EndUpload();
    }

    private void Finish()
    {
        upload?.Finish();
        EndUpload();
    }

    private void EndUpload()
    {
        if (upload is null)
            return;

        released.Enqueue(upload.StandIn);
        upload = null;
        look = null;
    }

    /// <summary>Whole rows, since those lie together in memory.</summary>
    private void Update(Texture texture, PixelArea area)
    {
        // It is made anew at its full size before it is drawn.
        if (IsHalved)
            return;

        Finish();
        ReadOnlySpan<uint> source = MemoryMarshal.Cast<byte, uint>(texture.Pixels).Slice(area.Bottom * texture.Width, area.Height * texture.Width);
        if (use is TextureUse.Data)
        {
            Bring(source, area.Bottom);
            return;
        }

        // New memory for all rows would take longer than to multiply them.
        const int RowsAtOnce = 64;
        uint[] multiplied = ArrayPool<uint>.Shared.Rent(RowsAtOnce * texture.Width);
        for (int row = 0; row < area.Height; row += RowsAtOnce)
        {
            int count = Math.Min(RowsAtOnce, area.Height - row) * texture.Width;
            Multiply(source.Slice(row * texture.Width, count), multiplied);
            Bring(multiplied.AsSpan(0, count), area.Bottom + row);
        }

        ArrayPool<uint>.Shared.Return(multiplied);

        void Bring(ReadOnlySpan<uint> rows, int first)
        {
            fixed (uint* pixels = rows)
                Rlgl.UpdateTexture(Id, 0, first, texture.Width, rows.Length / texture.Width, Format, pixels);
        }
    }

    /// <summary>The pixels in the form that the card keeps; none when that is their own.</summary>
    private PixelMemory? Take(Texture texture) =>
        texture.Source?.Take(texture.Name, isMultiplied: use is TextureUse.Picture)
            ?? (use is TextureUse.Picture ? Multiply(texture) : MakeOwnLevels(texture));

    /// <summary>
    /// The collector hears of the card's memory too. Otherwise it would see no reason to look for textures out of use, and those
    /// of a whole chapter would stay.
    /// </summary>
    private static Surface Load(uint* pixels, int width, int height, int levelCount = 1)
    {
        GC.AddMemoryPressure(CountBytes(width, height));
        return new Surface(0, Rlgl.LoadTexture(pixels, width, height, Format, levelCount), new PixelArea(0, 0, width, height));
    }

    private static long CountBytes(int width, int height) => (long)width * height * PixelSize;

    private static Surface MakeStandIn(PixelMemory picture, int width, int height)
    {
        const int Level = 2;
        fixed (uint* pixels = picture.From(Level))
            return Load(pixels, width >> Level, height >> Level);
    }

    /// <summary>The driver would make the smaller levels in the frame that shows them first; the software one takes long for that.</summary>
    private static PixelMemory? MakeOwnLevels(Texture texture)
    {
        if (texture.LevelCount > 1 || texture.IsChanging || texture.Filter is not TextureFilter.Smooth)
            return null;

        var levels = PixelMemory.ForAllLevels(texture.Width, texture.Height);
        MemoryMarshal.Cast<byte, uint>(texture.Pixels).CopyTo(levels.Pixels);
        levels.MakeLevels();
        return levels;
    }

    private static PixelMemory Multiply(Texture texture)
    {
        bool hasOwnLevels = texture.LevelCount > 1 || texture.IsChanging;
        PixelMemory multiplied = hasOwnLevels
            ? new PixelMemory(texture.Width, texture.Height, texture.LevelCount)
            : PixelMemory.ForAllLevels(texture.Width, texture.Height);
        Multiply(MemoryMarshal.Cast<byte, uint>(texture.Pixels), multiplied.From(0));
        if (!hasOwnLevels)
            multiplied.MakeLevels();

        return multiplied;
    }

    private static void Multiply(ReadOnlySpan<uint> pixels, Span<uint> target)
    {
        for (int i = 0; i < pixels.Length; i++)
            target[i] = MultiplyByAlpha(pixels[i]);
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

    /// <summary>
    /// The picture with its smaller levels, and without them until they are read. The driver makes them only for a picture that has no
    /// file: the software one halts the game for that.
    /// </summary>
    private GpuTexture WithLevels(Texture texture)
    {
        if (hasLevels || upload is not null || texture.IsChanging || texture.Filter is not TextureFilter.Smooth)
            return this;

        if (use is TextureUse.Picture && texture.Source is not null)
            return Renew(texture, needsLevels: true, IsHalved);

        int levels = 1;
        Rlgl.GenTextureMipmaps(Id, surface.Width, surface.Height, Format, &levels);
        hasLevels = true;
        return this;
    }

    private void ApplyLook(Texture texture)
    {
        // Smaller levels do not follow what is written to the picture.
        var wanted = (texture.WrapU, texture.WrapV, texture.Filter, HasLevels: hasLevels && !texture.IsChanging);
        if (look == wanted)
            return;

        look = wanted;
        int near = texture.Filter is TextureFilter.Smooth ? Rlgl.TEXTURE_FILTER_LINEAR : Rlgl.TEXTURE_FILTER_NEAREST;
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_MAG_FILTER, near);
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_MIN_FILTER, wanted.HasLevels ? Rlgl.TEXTURE_FILTER_MIP_LINEAR : near);
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_WRAP_S, Wrap(texture.WrapU));
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_WRAP_T, Wrap(texture.WrapV));

        static int Wrap(TextureWrap wrap) => wrap is TextureWrap.Repeat ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP;
    }

    private void Release()
    {
        if (!isReleased && surface != default)
        {
            released.Enqueue(surface);
            if (upload is not null)
                released.Enqueue(upload.StandIn);
        }

        isReleased = true;
    }
}
