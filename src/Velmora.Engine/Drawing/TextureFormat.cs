namespace Velmora.Engine.Drawing;

/// <summary>
/// The format that a picture was stored in. The engine itself keeps every picture as <see cref="Rgba32"/>;
/// the name serves those who reckon with memory.
/// </summary>
public enum TextureFormat
{
    Rgba32,
    Argb32,
    Bgra32,
    Rgb24,
    Rgb565,
    Rgba4444,
    Argb4444,
    Alpha8,
    Bc1,
    Bc3,
    PvrtcRgb2,
    PvrtcRgba2,
    PvrtcRgb4,
    PvrtcRgba4,
    Etc1Rgb,
    Etc2Rgb,
    Etc2RgbA1,
    Etc2Rgba8,
}
