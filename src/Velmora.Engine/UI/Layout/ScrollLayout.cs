using System.Numerics;

namespace Velmora.Engine.UI.Layout;

/// <summary>
/// Stands on the window of a scroll view: asks for as much room as the content has use for, and lets the content keep that
/// height where there is less.
/// </summary>
public sealed class ScrollLayout : LayoutGroup
{
    internal override LayoutWish GetWish(int axis)
    {
        float preferred = FindChildren() is [var content, ..] ? LayoutWish.Of(content, axis)?.Preferred ?? content.Size[axis] : 0;
        return new LayoutWish(0, preferred + Padding.Along(axis));
    }

    /// <summary>The content fills the width. Along the way that it scrolls only its size is set, not its place.</summary>
    internal override void Arrange(int axis)
    {
        if (FindChildren() is not [var content, ..])
            return;

        if (axis == 0)
            Place(content, axis, Padding.Before(axis), Layout.Size.X - Padding.Along(axis));
        else if (LayoutWish.Of(content, axis) is { } wish)
            content.SizeOffset = new Vector2(content.SizeOffset.X, wish.Preferred);
    }
}
