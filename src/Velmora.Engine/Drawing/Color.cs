using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;

namespace Velmora.Engine.Drawing;

/// <summary>A colour with straight alpha; every channel runs from 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    private static readonly Dictionary<string, Color> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["aqua"] = Hex(0x00FFFFFF),
        ["black"] = Hex(0x000000FF),
        ["blue"] = Hex(0x0000FFFF),
        ["brown"] = Hex(0xA52A2AFF),
        ["clear"] = Hex(0x00000000),
        ["cyan"] = Hex(0x00FFFFFF),
        ["darkblue"] = Hex(0x0000A0FF),
        ["fuchsia"] = Hex(0xFF00FFFF),
        ["gray"] = Hex(0x808080FF),
        ["green"] = Hex(0x008000FF),
        ["grey"] = Hex(0x808080FF),
        ["lightblue"] = Hex(0xADD8E6FF),
        ["lime"] = Hex(0x00FF00FF),
        ["magenta"] = Hex(0xFF00FFFF),
        ["maroon"] = Hex(0x800000FF),
        ["navy"] = Hex(0x000080FF),
        ["olive"] = Hex(0x808000FF),
        ["orange"] = Hex(0xFFA500FF),
        ["purple"] = Hex(0x800080FF),
        ["red"] = Hex(0xFF0000FF),
        ["silver"] = Hex(0xC0C0C0FF),
        ["teal"] = Hex(0x008080FF),
        ["white"] = Hex(0xFFFFFFFF),
        ["yellow"] = Hex(0xFFFF00FF),
    };

    public static Color White => new(1, 1, 1);

    public static Color Black => new(0, 0, 0);

    /// <summary>Nothing to see.</summary>
    public static Color Clear => default;

    /// <summary>Multiplies channel by channel, as tints do.</summary>
    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color Lerp(Color from, Color to, float part) =>
        FromVector(Vector4.Lerp(from.ToVector(), to.ToVector(), part));

    public static Color FromVector(Vector4 value) => new(value.X, value.Y, value.Z, value.W);

    public Vector4 ToVector() => new(R, G, B, A);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>Reads a colour's name, "#RRGGBB" or "#RRGGBBAA".</summary>
    public static bool TryParse([NotNullWhen(true)] string? text, out Color color) =>
        TryParse(text.AsSpan(), out color);

    /// <inheritdoc cref="TryParse(string?, out Color)"/>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        if (text is not ['#', .. var digits])
            return Names.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color);

        color = default;
        if (digits.Length is not (6 or 8) || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, null, out uint value))
            return false;

        color = Hex(digits.Length == 6 ? (value << 8) | 0xFF : value);
        return true;
    }

    /// <summary>From 0xRRGGBBAA.</summary>
    public static Color Hex(uint rgba) =>
        new((rgba >> 24) / 255f, ((rgba >> 16) & 0xFF) / 255f, ((rgba >> 8) & 0xFF) / 255f, (rgba & 0xFF) / 255f);
}
