using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;

namespace Velmora.Core.Util;

public static partial class CommonExtensions
{
    /// <summary>Writes a text where there is a label for it.</summary>
    public static void SetText(this Label? label, string text)
    {
        if (label.Alive() is { } shown)
            shown.Text = text;
    }

    /// <summary>Shows everything in the group, or makes it invisible and deaf while it goes on.</summary>
    public static void SetVisible(this CanvasGroup group, bool isVisible)
    {
        group.Alpha = isVisible ? 1 : 0;
        group.Interactable = group.TakesInput = isVisible;
    }

    public static Image? GetBackground(this Toggle toggle) => toggle.SceneObject.Child<Image>("Background");

    public static Image? GetCheckMark(this Toggle toggle) => toggle.SceneObject.Child<Image>("Checkmark");

    /// <summary>Shows a whole texture, placed by a point given as part of its size, or by that of the picture before.</summary>
    public static void SetSprite(this SpriteRenderer renderer, Texture texture, Vector2? pivot = null) =>
        renderer.Sprite = new Sprite(texture) { Pivot = pivot ?? renderer.Sprite?.Pivot ?? new Vector2(0.5f) };
}
