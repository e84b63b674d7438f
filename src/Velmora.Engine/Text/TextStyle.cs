namespace Velmora.Engine.Text;

public enum HorizontalAlignment
{
    Left,
    Center,
    Right,
}

public enum VerticalAlignment
{
    Top,
    Middle,
    Bottom,
}

/// <summary>All that decides where letters stand, but for the text and its box. Lengths are in the units of the box.</summary>
public readonly record struct TextStyle()
{
    public FontFamily Font { get; init; } = FontFamily.Default;

    public FontWeight Weight { get; init; } = FontWeight.Regular;

    public bool Italic { get; init; }

    public float Size { get; init; } = 33;

    public HorizontalAlignment Horizontal { get; init; }

    public VerticalAlignment Vertical { get; init; }

    /// <summary>Distance of lines as a multiple of the font's own.</summary>
    public float LineSpacing { get; init; } = 1;

    /// <summary>Room added after each letter.</summary>
    public float LetterSpacing { get; init; }

    /// <summary>Whether tags in the text are read or printed.</summary>
    public bool Rich { get; init; } = true;

    /// <summary>Whether lines break at the box's width or run on.</summary>
    public bool Wraps { get; init; } = true;

    /// <summary>Whether lines that do not fit the box's height are left out; the first one always stays.</summary>
    public bool Truncates { get; init; }

    /// <summary>Whether the text shrinks, down to <see cref="SmallestSize"/>, until it fits its box.</summary>
    public bool BestFit { get; init; }

    public float SmallestSize { get; init; } = 10;
}
