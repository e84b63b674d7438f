using System.Collections;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Drawing;

/// <summary>
/// A picture file whose pixels are read on another thread, soon before they show. Once the graphics card has them, only the file
/// stays, from which they can be read again, and a bit for each pixel that tells whether it can be seen.
/// </summary>
internal sealed class PictureSource
{
    private readonly byte[] file;
    private readonly int width;
    private readonly int height;
    private Task<PixelMemory>? reading;
    private BitArray? shape;
    private PixelArea visibleArea;
    private volatile bool isRead;
    private bool isOpaque;
    private bool isWhole;

    private PictureSource(byte[] file, int width, int height)
    {
        this.file = file;
        this.width = width;
        this.height = height;
    }

    /// <summary>None for a file that is better read at once, since it is small or may be damaged.</summary>
    public static PictureSource? Open(byte[] file, out int width, out int height)
    {
        const int FewPixels = 128 * 128;
        return PictureFile.ReadSize(file, out width, out height) && width * height > FewPixels
            ? new PictureSource(file, width, height)
            : null;
    }

    /// <summary>The pixels, their colours multiplied by their alpha or as they are; whoever takes them frees them.</summary>
    public PixelMemory Take(string name, bool isMultiplied)
    {
        PixelMemory pixels = ReadAhead().Result;
        reading = null;
        if (!isWhole)
            Log.Error($"The picture \"{name}\" is damaged; a part of it may be missing.");

        if (!isMultiplied && !isOpaque)
        {
            PictureFile.Read(file, pixels.Pixels, isMultiplied: false);
            pixels.MakeLevels();
        }

        return pixels;
    }

    /// <summary>Begins to read the pixels, anew if they were taken before. They lie in memory until they are taken.</summary>
    public Task<PixelMemory> ReadAhead() => reading ??= Task.Run(Read);

    /// <summary>All channels as they are in the file.</summary>
    public byte[] ReadStraight() => PictureFile.Read(file)?.Pixels ?? new byte[width * height * sizeof(uint)];

    /// <inheritdoc cref="Texture.VisibleArea"/>
    public PixelArea VisibleArea
    {
        get
        {
            WaitUntilRead();
            return visibleArea;
        }
    }

    public bool IsVisible(int x, int y)
    {
        WaitUntilRead();
        return shape?[(y * width) + x] ?? true;
    }

    private void WaitUntilRead()
    {
        if (!isRead)
            ReadAhead().Wait();
    }

    private PixelMemory Read()
    {
        var memory = PixelMemory.ForAllLevels(width, height);
        isWhole = PictureFile.Read(file, memory.Pixels, isMultiplied: true);
        isOpaque = !memory.Pixels.ContainsAnyInRange(0u, 0xFEFFFFFFu);
        shape = FindShape(memory.Pixels);
        visibleArea = PixelArea.FindVisible(memory.Pixels, width);
        memory.MakeLevels();
        isRead = true;
        return memory;
    }

    private static BitArray? FindShape(ReadOnlySpan<uint> pixels)
    {
        if (!pixels.Contains(0u))
            return null;

        var shape = new BitArray(pixels.Length);
        for (int i = 0; i < pixels.Length; i++)
            shape[i] = pixels[i] != 0;

        return shape;
    }
}
