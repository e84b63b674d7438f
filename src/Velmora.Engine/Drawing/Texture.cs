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
/// A picture: four bytes a pixel with straight alpha, bottom row first. The backend brings it to the graphics card
/// when it is first drawn and again when <see cref="Revision"/> grew.
/// </summary>
public sealed class Texture : EngineObject
{
    private Texture(string name, int width, int height, byte[] pixels)
    {
        Name = name;
        Width = width;
        Height = height;
        Pixels = pixels;
    }

    public string Name { get; set; }

    public int Width { get; }

    public int Height { get; }

    public TextureWrap WrapU { get; set; }

    public TextureWrap WrapV { get; set; }

    public TextureFilter Filter { get; set; }

    internal byte[] Pixels { get; }

    /// <summary>Grows with every change of the pixels.</summary>
    internal int Revision { get; private set; }

    /// <summary>A texture of raw pixels; none when their number does not fit the size.</summary>
    public static Texture? FromPixels(string name, int width, int height, byte[] pixels) =>
        width > 0 && height > 0 && pixels.LongLength == (long)width * height * 4 ? new Texture(name, width, height, pixels) : null;

    public void Destroy() => IsDestroyed = true;

    /// <summary>Says that <see cref="Pixels"/> were written to.</summary>
    internal void Changed() => Revision++;
}
