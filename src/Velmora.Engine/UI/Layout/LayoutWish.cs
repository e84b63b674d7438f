using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Layout;

/// <summary>What an object asks of the layout around it along one axis (0 across, 1 up).</summary>
/// <param name="Min">It is never made smaller.</param>
/// <param name="Preferred">What it gets while there is room.</param>
/// <param name="Grow">Its share of what is left over.</param>
internal readonly record struct LayoutWish(float Min, float Preferred, float Grow = 0)
{
    /// <summary>The wish of all components together; none when no component has one.</summary>
    public static LayoutWish? Of(LayoutTransform node, int axis)
    {
        LayoutWish? wish = node.Group?.GetWish(axis);
        LayoutElement? element = null;
        IReadOnlyList<Component> components = node.SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (!components[i].IsActiveAndEnabled)
                continue;

            if (components[i] is ILayoutContent content)
            {
                float preferred = axis == 0 ? content.PreferredWidth : content.PreferredHeight;
                wish = new LayoutWish(wish?.Min ?? 0, Math.Max(wish?.Preferred ?? 0, preferred), wish?.Grow ?? 0);
            }

            element ??= components[i] as LayoutElement;
        }

        return element is null ? wish : element.Adjust(wish, axis);
    }
}
