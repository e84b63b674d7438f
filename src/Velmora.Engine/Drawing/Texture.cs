using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Objects;

namespace Velmora.Engine.Drawing;

public enum TextureWrap
{
    Clamp,
    Repeat,
}

public enum TextureFilter
{
    Smooth,
    Sharp,
}

/// <summary>
/// A picture: four bytes a pixel (red, green, blue, alpha) with straight alpha, bottom row first.
/// The backend brings it to the graphics card when it is first drawn, and again what changed since. The pixels of a larger file
/// are read on another thread meanwhile, and not kept.
/// </summary>
public sealed class Texture : EngineObject
{
    /// <inheritdoc cref="PictureHead.LongestSide"/>
    public const int LongestSide = PictureHead.LongestSide;

    private const int PixelSize = 4;

    private byte[]? pixels;
    private PixelArea? visibleArea;

    private Texture(string name, int width, int height, int levelCount, byte[]? pixels)
    {
        Name = name;
        Width = width;
        Height = height;
        LevelCount = levelCount;
        this.pixels = pixels;
    }

    /// <summary>Plain white, for whatever shows nothing but its own colour.</summary>
    public static Texture White { get; } = FromPixels("White", 1, 1, [255, 255, 255, 255])!;

    public string Name { get; set; }

    public int Width { get; }

    public int Height { get; }

    public Vector2 Size => new(Width, Height);

    /// <summary>What the picture was stored as.</summary>
    public TextureFormat Format { get; init; }

    /// <summary>How many sizes of the picture there are, each half as large as the one before; 1 when only one was given.</summary>
    public int LevelCount { get; }

    public TextureWrap WrapU
    {
        get;
        set => SetLook(ref field, value);
    }

    public TextureWrap WrapV
    {
        get;
        set => SetLook(ref field, value);
    }

    public TextureFilter Filter
    {
        get;
        set => SetLook(ref field, value);
    }

    /// <summary>Changes with all that can be seen of the texture, but for what a camera draws to it.</summary>
    internal long Revision { get; private set; } = Drawing.Revision.Next();

    /// <summary>All levels, the largest first. For pictures from a file this takes time, and memory from then on.</summary>
    internal byte[] Pixels => pixels ??= Source!.ReadStraight();

    /// <summary>Where the pixels come from as long as nobody has asked for them here.</summary>
    internal PictureSource? Source
    {
        get => pixels is null ? field : null;
        private init;
    }

    /// <summary>The smallest part that holds all pixels with any alpha; it is looked for once.</summary>
    internal PixelArea VisibleArea =>
        Source?.VisibleArea ?? (visibleArea ??= PixelArea.FindVisible(MemoryMarshal.Cast<byte, uint>(Pixels.AsSpan(0, Width * Height * PixelSize)), Width));

    /// <summary>What the backend has not seen yet; none when it is up to date.</summary>
    internal PixelArea? Changes { get; private set; }

    /// <summary>True for pictures that are written or drawn to; smaller levels would not follow, so there are none.</summary>
    internal bool IsChanging { get; private set; }

    /// <summary>What the backend keeps for this texture: one thing for each way of using it.</summary>
    internal IDisposable?[] Natives { get; } = new IDisposable?[2];

    /// <summary>Reads a PNG, JPEG or BMP file; none when it is damaged or something else.</summary>
    public static Texture? FromFile(string name, byte[] file) =>
        PictureSource.Open(file, out int width, out int height) is { } source
            ? new Texture(name, width, height, 1, null) { Source = source }
            : PictureFile.Read(file) is { } picture ? FromPixels(name, picture.Width, picture.Height, picture.Pixels) : null;

    /// <summary>A texture of raw pixels; none when their number does not fit the size and the levels.</summary>
    public static Texture? FromPixels(
        string name, int width, int height, byte[] pixels, int levelCount = 1, TextureFormat format = TextureFormat.Rgba32)
    {
        if (width is <= 0 or > LongestSide || height is <= 0 or > LongestSide)
            return null;

        return levelCount > 0 && pixels.LongLength == CountBytes(width, height, levelCount)
            ? new Texture(name, width, height, levelCount, pixels) { Format = format }
            : null;
    }

    /// <summary>An empty texture, to be written to or drawn to.</summary>
    public static Texture Create(string name, int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfNotEqual(width, Math.Clamp(width, 1, LongestSide));
        ArgumentOutOfRangeException.ThrowIfNotEqual(height, Math.Clamp(height, 1, LongestSide));
        return new Texture(name, width, height, 1, new byte[CountBytes(width, height, 1)]) { IsChanging = true };
    }

    /// <summary>Turns raw pixels upside down: most files begin with the top row, so this is for those who read them.</summary>
    public static void FlipRows(Span<byte> pixels, int rowSize)
    {
        Span<byte> kept = new byte[rowSize];
        for (int low = 0, high = pixels.Length - rowSize; low < high; low += rowSize, high -= rowSize)
        {
            Span<byte> lower = pixels.Slice(low, rowSize);
            Span<byte> upper = pixels.Slice(high, rowSize);
            lower.CopyTo(kept);
            upper.CopyTo(lower);
            kept.CopyTo(upper);
        }
    }

    /// <summary>The colour of one pixel, counted from the bottom-left; outside of the picture that of its nearest edge.</summary>
    public Color this[int x, int y]
    {
        get
        {
            int at = ((Math.Clamp(y, 0, Height - 1) * Width) + Math.Clamp(x, 0, Width - 1)) * PixelSize;
            return new Color(Pixels[at] / 255f, Pixels[at + 1] / 255f, Pixels[at + 2] / 255f, Pixels[at + 3] / 255f);
        }
    }

    /// <summary>False where a pixel has no alpha at all.</summary>
    public bool IsVisible(int x, int y)
    {
        (x, y) = (Math.Clamp(x, 0, Width - 1), Math.Clamp(y, 0, Height - 1));
        return Source?.IsVisible(x, y) ?? (this[x, y].A > 0);
    }

    /// <summary>Has the pixels of a picture that shows soon read on another thread. All that is drawn is read anyway.</summary>
    public void ReadAhead()
    {
        if (Natives is [null, null])
            Source?.ReadAhead();
    }

    /// <summary>Replaces a part of the picture by raw pixels.</summary>
    public void Write(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > Width || y + height > Height)
            throw new ArgumentOutOfRangeException(nameof(width), $"'{Name}' has no part {width} × {height} at {x}, {y}.");

        int row = width * PixelSize;
        if (pixels.Length != row * height)
            throw new ArgumentException($"{width} × {height} pixels do not fit {pixels.Length} bytes.", nameof(pixels));

        for (int i = 0; i < height; i++)
            pixels.Slice(i * row, row).CopyTo(Pixels.AsSpan((((y + i) * Width) + x) * PixelSize));

        Changed(new PixelArea(x, y, x + width, y + height));
    }

    public void SavePng(string path) => PictureFile.WritePng(path, Width, Height, Pixels);

    /// <summary>Gives the texture up at once; drawn nevertheless, it shows white.</summary>
    public void Destroy()
    {
        IsDestroyed = true;
        Revision = Drawing.Revision.Next();
        for (int i = 0; i < Natives.Length; i++)
        {
            Natives[i]?.Dispose();
            Natives[i] = null;
        }
    }

    /// <summary>Says that <see cref="Pixels"/> were written to.</summary>
    internal void Changed(PixelArea area)
    {
        Changes = Changes?.Join(area) ?? area;
        visibleArea = null;
        IsChanging = true;
        Revision = Drawing.Revision.Next();
    }

    internal void ForgetChanges() => Changes = null;

    private void SetLook<T>(ref T part, T value)
        where T : Enum
    {
        if (EqualityComparer<T>.Default.Equals(part, value))
            return;

        part = value;
        Revision = Drawing.Revision.Next();
    }

    private static long CountBytes(int width, int height, int levelCount)
    {
        long pixels = 0;
        for (int i = 0; i < levelCount; i++)
            pixels += Math.Max(1L, width >> i) * Math.Max(1, height >> i);

        return pixels * PixelSize;
    }
}

/// <summary>Whole pixels of a texture, the far edges not included.</summary>
internal readonly record struct PixelArea(int Left, int Bottom, int Right, int Top)
{
    public int Width => Right - Left;

    public int Height => Top - Bottom;

    /// <summary>The smallest area that holds all pixels with any alpha; empty when there are none.</summary>
    public static PixelArea FindVisible(ReadOnlySpan<uint> pixels, int width)
    {
        // The alpha is the highest byte.
        const uint Faintest = 0x01000000;
        PixelArea? area = null;
        for (int y = 0; y < pixels.Length / width; y++)
        {
            ReadOnlySpan<uint> row = pixels.Slice(y * width, width);
            int left = row.IndexOfAnyInRange(Faintest, uint.MaxValue);
            if (left < 0)
                continue;

            var seen = new PixelArea(left, y, row.LastIndexOfAnyInRange(Faintest, uint.MaxValue) + 1, y + 1);
            area = area?.Join(seen) ?? seen;
        }

        return area ?? default;
    }

    public PixelArea Join(PixelArea other) => new(
        Math.Min(Left, other.Left),
        Math.Min(Bottom, other.Bottom),
        Math.Max(Right, other.Right),
        Math.Max(Top, other.Top));
}
