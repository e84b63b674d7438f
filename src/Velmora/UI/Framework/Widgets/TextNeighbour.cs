/*
 * Watches the button text and its own width late in each frame, and moves the edges of the text
 * when either changed. The margin read on enabling is used while running and put back on
 * disabling.
 */
using System.Numerics;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>Stands at the end of a button, whose text keeps clear of it, and in the middle where it can.</summary>
public sealed class TextNeighbour : Component
{
    /// <summary>Room between the two.</summary>
    private const float Gap = 12;

    private float margin;
    private (string Text, float Width) placed;

    public Label? Beside { get; set; }

    protected override void OnEnabled() => margin = Beside?.Layout.OffsetMin.X ?? 0;

    protected override void OnLateFrame()
    {
        if (Beside is null || placed == (Beside.Text, Layout.Size.X))
            return;

        placed = (Beside.Text, Layout.Size.X);
        // A width of 40 at an anchored X of -20 takes 40 + 20 + 12 = 72. In a parent 400 wide,
        // text narrower than 256 gets 72 on both sides and so stays centred.
        float taken = Layout.Size.X - Layout.AnchoredPosition.X + Gap;
        bool fitsInMiddle = Beside.PreferredWidth < ((LayoutTransform)Layout.Parent!).Size.X - (2 * taken);
        Place(fitsInMiddle ? taken : margin, taken);
    }

    protected override void OnDisabled()
    {
        // Forgets the last placement, so that enabling it again lays the text out even if nothing
        // changed.
        placed = default;
        Place(margin, margin);
    }

    private void Place(float left, float right)
    {
        if (Beside.Alive()?.Layout is not { } text)
            return;

        text.OffsetMin = new Vector2(left, text.OffsetMin.Y);
        text.OffsetMax = new Vector2(-right, text.OffsetMax.Y);
    }
}
