using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Text;
using Velmora.Engine.Text.Glyphs;
using Velmora.Engine.UI.Layout;

namespace Velmora.Engine.UI;

/// <summary>Shows a text in its rectangle.</summary>
public class Label : Graphic, ILayoutContent
{
    private readonly TextLayout letters = new();
    private readonly TextMesh ink = new();
    private TextStyle style = new();

    public string Text
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            LayoutQueue.Add(this);
        }
    } = "";

    /// <summary>The height of the letters in units of the canvas.</summary>
    public float FontSize
    {
        get => style.Size;
        set => Style = style with { Size = value };
    }

    public FontWeight Weight
    {
        get => style.Weight;
        set => Style = style with { Weight = value };
    }

    public bool Italic
    {
        get => style.Italic;
        set => Style = style with { Italic = value };
    }

    public HorizontalAlignment Horizontal
    {
        get => style.Horizontal;
        set => Style = style with { Horizontal = value };
    }

    public VerticalAlignment Vertical
    {
        get => style.Vertical;
        set => Style = style with { Vertical = value };
    }

    /// <inheritdoc cref="TextStyle.LineSpacing"/>
    public float LineSpacing
    {
        get => style.LineSpacing;
        set => Style = style with { LineSpacing = value };
    }

    /// <inheritdoc cref="TextStyle.LetterSpacing"/>
    public float LetterSpacing
    {
        get => style.LetterSpacing;
        set => Style = style with { LetterSpacing = value };
    }

    /// <inheritdoc cref="TextStyle.Rich"/>
    public bool Rich
    {
        get => style.Rich;
        set => Style = style with { Rich = value };
    }

    /// <inheritdoc cref="TextStyle.Wraps"/>
    public bool Wraps
    {
        get => style.Wraps;
        set => Style = style with { Wraps = value };
    }

    /// <inheritdoc cref="TextStyle.Truncates"/>
    public bool Truncates
    {
        get => style.Truncates;
        set => Style = style with { Truncates = value };
    }

    /// <inheritdoc cref="TextStyle.BestFit"/>
    public bool BestFit
    {
        get => style.BestFit;
        set => Style = style with { BestFit = value };
    }

    /// <inheritdoc cref="TextStyle.SmallestSize"/>
    public float SmallestSize
    {
        get => style.SmallestSize;
        set => Style = style with { SmallestSize = value };
    }

    /// <inheritdoc cref="TextLayout.PreferredWidth"/>
    public float PreferredWidth => letters.PreferredWidth(Text, style);

    /// <summary>The height that the text takes at its present width.</summary>
    public float PreferredHeight => letters.PreferredHeight(Text, style, Layout.Size.X);

    /// <summary>The letters in their places, counted from the top-left corner of the rectangle.</summary>
    public TextLayout Letters
    {
        get
        {
            letters.Update(Text, style, Layout.Size);
            return letters;
        }
    }

    /// <summary>How far the letters are moved to the right, for a field that shows a part of its text.</summary>
    internal float Scroll { get; set; }

    protected internal override Texture? Picture => ink.Texture;

    private TextStyle Style
    {
        set
        {
            if (style == value)
                return;

            style = value;
            LayoutQueue.Add(this);
        }
    }

    protected override void Prepare(ref Matrix4x4 matrix, in Matrix4x4 toView)
    {
        Rect area = Layout.Rect;
        if (ink.Follow(Letters, new Vector2(area.Min.X + Scroll, area.Max.Y), Color, matrix * toView))
            MeshChanged();

        matrix = Matrix4x4.CreateTranslation(new Vector3(ink.Nudge, 0)) * matrix;
    }

    protected override void BuildMesh(Mesh mesh) => ink.Build(mesh);
}
