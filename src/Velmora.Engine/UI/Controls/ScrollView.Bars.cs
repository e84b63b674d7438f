using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Controls;

public partial class ScrollView
{
    private Vector2 barValues;

    public ScrollBar? HorizontalBar { get; set; }

    public ScrollBar? VerticalBar { get; set; }

    /// <summary>A bar that shows something else than it was told was moved by the player or from code.</summary>
    private void FollowBars()
    {
        Vector2 position = Position;
        if (HorizontalBar.Alive() is { } horizontal && horizontal.Value != barValues.X)
            position.X = horizontal.Value;
        if (VerticalBar.Alive() is { } vertical && vertical.Value != barValues.Y)
            position.Y = vertical.Value;
        if (position != Position)
            Position = position;
    }

    private void ShowBars()
    {
        if (HorizontalBar.Alive() is null && VerticalBar.Alive() is null)
            return;

        (Rect view, Rect content) = Measure();
        Vector2 parts = view.Size / Vector2.Max(content.Size, Vector2.One);
        barValues = new Vector2(Show(HorizontalBar, Position.X, parts.X), Show(VerticalBar, Position.Y, parts.Y));
    }

    private static float Show(ScrollBar? bar, float value, float size)
    {
        if (bar.Alive() is null)
            return 0;

        bar!.Size = size;
        bar.Value = value;
        return bar.Value;
    }
}
