using System.Buffers;
using System.Globalization;
using System.Text;

namespace Velmora.Engine.Text;

/// <summary>
/// Where a line may end: after blanks and hyphens, and beside Chinese and Japanese letters, but never before a closing or
/// after an opening mark. Hangul breaks between words, as modern books do.
/// </summary>
internal static class LineBreaks
{
    private const string Hyphens = "-‐–—―/";

    private static readonly SearchValues<char> NeverFirst = SearchValues.Create(
        "!%),.:;?]}¢°’”‰′″℃…‥、。々〉》」』】〕〗〙〟〻゛゜ゝゞ・ーヽヾ！％），．：；？］｝｠｡｣､･ｰﾞﾟ" +
        "ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿｧｨｩｪｫｬｭｮｯ»›");

    private static readonly SearchValues<char> NeverLast = SearchValues.Create("([{‘“$£¥€〈《「『【〔〖〘〝（［｛｟｢＄￡￥«‹");

    /// <summary>Signs that hold on to what stands on both sides: no-break blanks, the word joiner, and straight quotes.</summary>
    private static readonly SearchValues<char> Glue = SearchValues.Create("\u00A0\u202F\u2060\uFEFF\u200D\"'");

    public static bool IsBlank(char letter) => letter is ' ' or '\t' or '\u200B' or '\u3000' or (>= '\u2000' and <= '\u2006') or '\u2008' or '\u2009' or '\u200A';

    /// <summary>Whether a line may end right before a letter that is not the text's first.</summary>
    public static bool IsAllowedBefore(string text, int index)
    {
        char before = text[index - 1];
        char after = text[index];
        if (IsBlank(after))
            return false;

        if (IsBlank(before))
            return true;

        if (NeverFirst.Contains(after) || NeverLast.Contains(before) || Glue.Contains(before) || Glue.Contains(after))
            return false;

        // Those that begin a word, as in "--help", stay with it.
        if (Hyphens.Contains(before))
            return char.IsLetter(after) && text.AsSpan(0, index).TrimEnd(Hyphens) is [.., var last] && !char.IsWhiteSpace(last);

        return StandsAlone(RuneBefore(text, index)) || StandsAlone(RuneAt(text, index));
    }

    private static Rune RuneAt(string text, int index) => Rune.TryGetRuneAt(text, index, out Rune rune) ? rune : Rune.ReplacementChar;

    private static Rune RuneBefore(string text, int index) =>
        RuneAt(text, index > 1 && char.IsLowSurrogate(text[index - 1]) ? index - 2 : index - 1);

    /// <summary>Ideographs, kana, full-width signs and pictographs are words of their own.</summary>
    private static bool StandsAlone(Rune letter) => letter.Value switch
    {
        < 0x2E80 => false,
        >= 0x3130 and <= 0x318F => false,
        <= 0x9FFF => true,
        >= 0xF900 and <= 0xFAFF => true,
        >= 0xFE30 and <= 0xFE4F => true,
        >= 0xFF01 and <= 0xFFE6 => true,
        >= 0x1F000 and <= 0x3FFFF => Rune.GetUnicodeCategory(letter) != UnicodeCategory.ModifierSymbol,
        _ => false,
    };
}
