using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>A mark in a row of a list.</summary>
public sealed class ToggleCheckItem : Toggle
{
    /// <summary>Limits how many marks are on; none where nothing does.</summary>
    public CheckGroupItem? CheckGroup { get; set; }

    /// <summary>The face of the row, which grows warm while the mark is on.</summary>
    public Graphic? Face { get; set; }

    public Color FaceColor { get; set; } = Color.White;

    public Color ChosenColor { get; set; } = Color.White;

    public void AddCheckGroup() => CheckGroup?.AddItem(this);

    public void RemoveCheckGroup() => CheckGroup?.RemoveItem(this);

    public void Onclick() => IsChecked = !IsChecked;

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        Face?.Color = IsChecked ? ChosenColor : FaceColor;
    }
}
