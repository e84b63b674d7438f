using System.Globalization;
using System.Text;
using Velmora.Engine.Content;

namespace Velmora.Engine.Text;

/// <summary>
/// Fonts that go together: a leading family, and others behind it for the letters that it lacks.
/// </summary>
public sealed class FontFamily
{
    /// <summary>How much of the difference in strokes is made up for; all of it would clog dense letters.</summary>
    private const float StrokeMatch = 0.6f;

    private static readonly Lazy<FontFamily> Bundled = new(() => Open(Path.Combine(ContentRoot.Find(), "Fonts")));

    private readonly Dictionary<FontWeight, FontFace[]> faces;

    private FontFamily(FontFace[][] families) =>
        faces = Enum.GetValues<FontWeight>().ToDictionary(weight => weight, weight => Match(families, weight));

    /// <summary>The fonts that come with the game, for every text that names no others.</summary>
    public static FontFamily Default => Bundled.Value;

    /// <summary>
    /// Opens all font files of a folder. The part of a name before the hyphen is the family; families are asked for a
    /// letter in the order of their names.
    /// </summary>
    public static FontFamily Open(string folder)
    {
        FontFace[][] families =
        [
            .. Directory.GetFiles(folder, "*.ttf")
                .Order(StringComparer.Ordinal)
                .GroupBy(file => Path.GetFileName(file).Split('-')[0])
                .Select(family => family.Select(file => new FontFace(file)).ToArray()),
        ];

        return families.Length > 0 ? new FontFamily(families) : throw new FileNotFoundException($"No fonts in {folder}.");
    }

    /// <summary>The leading family's face: it gives every line its height, whatever letters stand in it.</summary>
    public FontFace Face(FontWeight weight) => faces[weight][0];

    /// <summary>The first letter of a text, with its accents, that the fonts cannot show; none when they have all.</summary>
    public string? FindMissing(string text)
    {
        // What has no sign of its own, such as a joiner, is no reason either, but only shaping tells.
        if (text.EnumerateRunes().All(letter => Array.Exists(faces[FontWeight.Regular], face => face.Has(letter))))
            return null;

        var shaped = new ShapedText();
        shaped.Update(text, new TextStyle { Font = this });
        int missing = shaped.Glyphs.FindIndex(glyph => glyph.IsMissing);
        return missing < 0 ? null : StringInfo.GetNextTextElement(shaped.Text, shaped.Glyphs[missing].Index);
    }

    /// <summary>The first face that has a letter, or the leading one, which then shows its sign for a missing letter.</summary>
    internal FontFace FaceFor(Rune letter, FontWeight weight)
    {
        foreach (FontFace face in faces[weight])
        {
            if (face.Has(letter))
                return face;
        }

        return Face(weight);
    }

    /// <summary>A face of each family in a weight, with strokes about as heavy as the leading one's.</summary>
    private static FontFace[] Match(FontFace[][] families, FontWeight weight)
    {
        FontFace[] matched = [.. families.Select(family => family.MinBy(face => Math.Abs(face.Weight - (int)weight))!)];
        for (int i = 1; i < matched.Length; i++)
        {
            float lacking = matched[0].Stroke - matched[i].Stroke;
            if (lacking > 0)
                matched[i] = matched[i].Thicken(lacking * StrokeMatch);
        }

        return matched;
    }
}
