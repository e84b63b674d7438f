using System.Globalization;
using Velmora.Engine.Drawing;

namespace Velmora.Core.Util.Display;

/// <summary>Colours as hexadecimal text without a mark, such as FF8000.</summary>
public static class HexUtility
{
    public static string ToHex(Color color) => $"{Channel(color.R):X2}{Channel(color.G):X2}{Channel(color.B):X2}";

    /// <summary>Reads red, green, blue and perhaps alpha; "0x" and "#" may stand before them.</summary>
    public static Color FromHex(string text)
    {
        string digits = text.Replace("0x", "").Replace("#", "");
        float alpha = digits.Length == 8 ? Read(digits, 6) : 1;
        return new Color(Read(digits, 0), Read(digits, 2), Read(digits, 4), alpha);
    }

    private static float Read(string digits, int start) =>
        byte.Parse(digits.AsSpan(start, 2), NumberStyles.AllowHexSpecifier) / 255f;

    private static int Channel(float value) => (int)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
