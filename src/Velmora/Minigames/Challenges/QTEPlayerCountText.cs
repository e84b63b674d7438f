using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.Minigames.Challenges;

/// <summary>Tells how often a player has tapped.</summary>
public sealed class QTEPlayerCountText : Component
{
    public Label? Text { get; set; }

    public Color NormalColor { get; set; } = Color.White;

    public Color HiLightColor { get; set; } = Color.White;

    public void SetCount(int count) => Text!.Text = $"{count}";

    public void ChangeColor(bool isHighlighted) => Text!.Color = isHighlighted ? HiLightColor : NormalColor;

    public void Show(bool isShown) => SceneObject.IsActive = isShown;
}
