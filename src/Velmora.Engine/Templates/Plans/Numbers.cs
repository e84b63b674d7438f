using System.Globalization;
using System.Numerics;
using System.Xml.Linq;

namespace Velmora.Engine.Templates.Plans;

/// <summary>Reads numbers that stand side by side, as in "400 84".</summary>
internal static class Numbers
{
    public static bool TryRead(string text, out float[] numbers)
    {
        string[] parts = text.Split([' ', ',', '\t', '\n'], StringSplitOptions.RemoveEmptyEntries);
        numbers = new float[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                return false;
        }

        return parts.Length > 0;
    }

    /// <summary>Reads as many numbers as one of the counts says.</summary>
    public static float[] Read(string text, XObject source, params ReadOnlySpan<int> counts)
    {
        if (TryRead(text, out float[] numbers) && counts.Contains(numbers.Length))
            return numbers;

        string wanted = string.Join(" or ", counts.ToArray()) + (counts is [1] ? " number" : " numbers");
        throw new TemplateException(source, $"'{text}' should be {wanted}.");
    }

    /// <summary>Reads two numbers; a single one counts for both.</summary>
    public static Vector2 ReadPair(string text, XObject source)
    {
        float[] numbers = Read(text, source, 1, 2);
        return new Vector2(numbers[0], numbers[^1]);
    }
}
