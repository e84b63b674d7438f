namespace Velmora.Core.Util.Texts;

/// <summary>Decides which characters a player's name may hold, by the Unicode block that they stand in.</summary>
public static partial class UnicodeRangeTable
{
    private static readonly string[] InvalidRangeNames =
    [
        "Miscellaneous Symbols and Arrows",
        "Miscellaneous Symbols",
        "Specials",
        "Letterlike Symbols",
    ];

    /// <summary>A block from its first code point to its last; the bit is the one by which fonts declare it.</summary>
    public sealed record UnicodeRange(int Bit, int StartRange, int EndRange, string Name)
    {
        public bool Invalid => InvalidRangeNames.Contains(Name);
    }

    /// <summary>True when every character stands in a known block that names may use.</summary>
    public static bool ValidateString(string text) => text.All(unit => GetCharUnicodeRange(unit) is { Invalid: false });

    /// <summary>The block of one UTF-16 unit. Half of a pair counts as U+FFFD, so that emoji and the like are refused.</summary>
    public static UnicodeRange? GetCharUnicodeRange(char unit)
    {
        int code = char.IsSurrogate(unit) ? '\uFFFD' : unit;
        return Array.Find(Ranges, range => range.StartRange <= code && code <= range.EndRange);
    }
}
