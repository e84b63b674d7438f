using System.Numerics;
using System.Text.RegularExpressions;
using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>Shows a text of any length, line by line. Only the lines in sight exist; they are used again as the text moves.</summary>
public sealed class DynamicVScrollText : ScrollView
{
    private readonly List<DynamicScrollTextItem> rows = [];
    private IReadOnlyList<string> lines = [];
    private int firstShown = -1;

    /// <summary>The row that is copied; as high as a line.</summary>
    public DynamicScrollTextItem? Prototype { get; set; }

    public IReadOnlyList<string> Lines => lines;

    private float RowHeight => Math.Max(1, Prototype!.Layout.Size.Y);

    public void Load(IReadOnlyList<string> lines)
    {
        this.lines = lines;
        firstShown = -1;
        Content!.Size = Content.Size with { Y = lines.Count * RowHeight };
        Position = Vector2.UnitY;
        ShowRows();
    }

    public void Load(string text)
    {
        int length = CountLetters();
        Load(Cut(text, length));
        Log.Info($"Your story has {lines.Count} lines for {length} cxline");
    }

    /// <summary>Cuts a text where its words end, into lines of so many characters at most. A word that is longer is cut.</summary>
    public static List<string> Cut(string text, int length) =>
        [.. Regex.Matches(text, $@"\s*(.{{1,{length}}}(?=\s|$)|\S{{{length}}})").Select(line => line.Groups[1].Value)];

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        ShowRows();
    }

    /// <summary>How many average letters fit beside each other.</summary>
    private int CountLetters()
    {
        const string Sample = "the quick brown fox jumps over the lazy dog";
        if (Prototype?.Line is not { } line)
            return 1;

        (string before, line.Text) = (line.Text, Sample);
        float width = line.PreferredWidth / Sample.Length;
        line.Text = before;
        return Math.Max(1, (int)(line.Layout.Size.X / width));
    }

    private void ShowRows()
    {
        if (Prototype is null || Content is null || Viewport is null)
            return;

        int first = Math.Max(0, (int)(Content.AnchoredPosition.Y / RowHeight));
        if (first == firstShown)
            return;

        firstShown = first;
        int count = Math.Clamp(lines.Count - first, 0, (int)(Viewport.Size.Y / RowHeight) + 2);
        while (rows.Count < count)
            rows.Add(Prototype.CloneObject(Content.SceneObject));

        Prototype.SceneObject.IsActive = false;
        foreach ((int i, DynamicScrollTextItem row) in rows.Index())
        {
            row.SceneObject.IsActive = i < count;
            if (i >= count)
                continue;

            row.Layout.AnchoredPosition = new Vector2(row.Layout.AnchoredPosition.X, -(first + i) * RowHeight);
            row.OnUpdateItem(first + i, this);
        }
    }
}
