/*
 * Turns a value into text for people to read, which is what WireValue.ToString returns. Write
 * settles a lone text or nil itself and hands the rest to Append, which calls itself through
 * AppendAll for what stands in lists and maps. All of them add to one StringBuilder, so the order
 * of the calls is the order of the output. A map from "a" to the list of 1 and true becomes { "a"
 * : [ 1, true ] }.
 */
using System.Globalization;
using System.Text;

namespace Velmora.Wire;

/// <summary>The readable form of a message: like JSON, with blanks inside filled brackets and around colons.</summary>
internal static class WireText
{
    /// <summary>A value by itself is written plainly, what stands in lists and maps between quotation marks.</summary>
    public static string Write(WireValue value)
    {
        // Nil by itself gives an empty text, while inside a list Append writes null.
        if (value.Content is null or string)
            return value.AsText() ?? "";

        var text = new StringBuilder();
        Append(text, value);
        return text.ToString();
    }

    private static void Append(StringBuilder text, WireValue value)
    {
        switch (value.Content)
        {
            case null:
                text.Append("null");
                break;
            case bool flag:
                text.Append(flag ? "true" : "false");
                break;
            case string letters:
                AppendQuoted(text, letters);
                break;
            case WireValue[] items:
                AppendAll(text, '[', ']', items, item => Append(text, item));
                break;
            case KeyValuePair<WireValue, WireValue>[] entries:
                AppendAll(text, '{', '}', entries, entry =>
                {
                    Append(text, entry.Key);
                    text.Append(" : ");
                    Append(text, entry.Value);
                });
                break;
            default:
                // Only long and double come here; the invariant culture keeps 1.5 from becoming
                // 1,5 on some machines.
                text.Append(CultureInfo.InvariantCulture, $"{value.Content}");
                break;
        }
    }

    private static void AppendAll<T>(StringBuilder text, char open, char close, T[] items, Action<T> append)
    {
        text.Append(open);
        for (int i = 0; i < items.Length; i++)
        {
            // The blank before the first item pairs with the one before the closing bracket;
            // without items both are left out, which gives [] or {}.
            text.Append(i == 0 ? " " : ", ");
            append(items[i]);
        }

        text.Append(items.Length > 0 ? " " : "").Append(close);
    }

    private static void AppendQuoted(StringBuilder text, string letters)
    {
        text.Append('"');
        foreach (char letter in letters)
            _ = letter switch
            {
                '"' or '\\' or '/' => text.Append('\\').Append(letter),
                '\b' => text.Append("\\b"),
                '\t' => text.Append("\\t"),
                '\n' => text.Append("\\n"),
                '\f' => text.Append("\\f"),
                '\r' => text.Append("\\r"),
                ' ' => text.Append(' '),
                _ when IsHidden(letter) => text.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:X4}"),
                _ => text.Append(letter),
            };

        text.Append('"');
    }

    private static bool IsHidden(char letter) => char.GetUnicodeCategory(letter) is
        UnicodeCategory.SpaceSeparator or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator or
        UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.Surrogate or UnicodeCategory.PrivateUse or
        UnicodeCategory.OtherNotAssigned;
}
