using Velmora.Engine.Drawing;

namespace Velmora.Core.Util.Display;

/// <summary>Named colours as rich text writes them: a number sign, then red, green, blue and alpha.</summary>
public static class NamedColorTable
{
    public const string Aqua = "#00ffffff";
    public const string Black = "#000000ff";
    public const string Blue = "#0000ffff";
    public const string Brown = "#a52a2aff";
    public const string Cyan = "#00ffffff";
    public const string DarkBlue = "#0000a0ff";
    public const string Green = "#008000ff";
    public const string Grey = "#808080ff";
    public const string LightBlue = "#add8e6ff";
    public const string Lime = "#00ff00ff";
    public const string Magenta = "#ff00ffff";
    public const string Maroon = "#800000ff";
    public const string Navy = "#000080ff";
    public const string Olive = "#808000ff";
    public const string Orange = "#ffa500ff";
    public const string Purple = "#800080ff";
    public const string Red = "#ff0000ff";
    public const string Silver = "#c0c0c0ff";
    public const string Teal = "#008080ff";
    public const string White = "#ffffffff";
    public const string Yellow = "#ffff00ff";

    /// <summary>From alpha, red, green and blue, packed from the high byte down.</summary>
    public static string ToHex(uint argb) => $"#{argb & 0xFFFFFF:x6}{argb >> 24:x2}";

    /// <summary>From red, green and blue in the low bytes; opaque.</summary>
    public static string ToHex(int rgb) => $"#{rgb & 0xFFFFFF:x6}ff";

    public static string ToHex(Color color) =>
        $"#{Channel(color.R):x2}{Channel(color.G):x2}{Channel(color.B):x2}{Channel(color.A):x2}";

    private static int Channel(float value) => (int)(Math.Clamp(value, 0, 1) * 255);
}
