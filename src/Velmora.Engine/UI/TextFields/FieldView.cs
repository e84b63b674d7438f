using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.Text;

namespace Velmora.Engine.UI.TextFields;

/// <summary>
/// Shows a text editor in a label: the part of its text around the caret, the caret itself, and what is selected.
/// </summary>
internal sealed class FieldView
{
    private const float CaretWidth = 2;
    private const float SelectionAlpha = 0.3f;

    private readonly Label label;
    private readonly Graphic caret;
    private readonly Graphic selection;

    public FieldView(Label label)
    {
        this.label = label;
        label.Rich = false;
        label.Wraps = false;
        if (label.SceneObject.GetComponent<RectClip>() is null)
            label.SceneObject.AddComponent<RectClip>();

        selection = FindPart("Selection");
        caret = FindPart("Caret");
    }

    /// <summary>
    /// Brings everything in step with the editor; without the focus the beginning of the text shows and no caret. In an empty field that
    /// stands before the placeholder, wherever that begins.
    /// </summary>
    public void Show(TextEditor editor, Label? placeholder, bool hasFocus, bool isCaretLit)
    {
        label.Text = editor.Text;
        TextLayout letters = label.Letters;
        label.Scroll = FindScroll(letters, hasFocus ? editor.Caret : 0);

        Place(selection, letters, editor.SelectionStart, editor.SelectionEnd);
        Place(caret, editor.Text.Length == 0 && placeholder is not null ? placeholder.Letters : letters, editor.Caret, editor.Caret);
        selection.Color = label.Color.WithAlpha(label.Color.A * SelectionAlpha);
        caret.Color = label.Color;
        selection.Enabled = hasFocus && editor.Selection.Length > 0;
        caret.Enabled = hasFocus && isCaretLit && !selection.Enabled;
    }

    /// <summary>The place in the text that is closest to a point of the screen.</summary>
    public int IndexAt(Vector2 screen)
    {
        Rect area = label.Layout.Rect;
        Vector2 point = label.Layout.ScreenToLocal(screen) ?? area.Min;
        return label.Letters.IndexAt(0, point.X - area.Min.X - label.Scroll);
    }

    /// <summary>A copied field brings its parts along.</summary>
    private Graphic FindPart(string name)
    {
        if (label.SceneObject.Find(name)?.GetComponent<Graphic>() is { } found)
            return found;

        var part = new SceneObject(name, label.SceneObject, isLayout: true);
        var layout = (LayoutTransform)part.Transform;
        layout.AnchorMin = layout.AnchorMax = layout.Pivot = Vector2.UnitY;
        Graphic graphic = part.AddComponent<Graphic>();
        graphic.TakesHits = false;
        graphic.Enabled = false;
        return graphic;
    }

    /// <summary>How far the letters move so that the caret is inside the label, with no room wasted at either end.</summary>
    private float FindScroll(TextLayout letters, int index)
    {
        float width = label.Layout.Size.X - CaretWidth;
        float left = letters.CaretAt(0).X;
        float right = letters.CaretAt(letters.Text.Length).X;
        if (right - left <= width)
            return 0;

        float place = letters.CaretAt(index).X;
        float scroll = Math.Clamp(label.Scroll, -place, width - place);
        return Math.Clamp(scroll, width - right, -left);
    }

    private void Place(Graphic part, TextLayout letters, int start, int end)
    {
        Vector2 from = letters.CaretAt(start);
        float width = letters.CaretAt(end).X - from.X;
        part.Layout.AnchoredPosition = from + new Vector2(label.Scroll, 0);
        part.Layout.SizeOffset = new Vector2(width > 0 ? width : CaretWidth, letters.Lines[0].Height);
    }
}
