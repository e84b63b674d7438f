/*
 * Each frame compares the position object of the checked toggle with the one where the marker last
 * came to rest. A first selection is taken up at once, a new one starts a slide, and the frames
 * after that carry the slide on until the marker rests again.
 */
using System.Numerics;
using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>Slides a marker to the tab that is on.</summary>
public sealed class TabMove : Component
{
    private const float SlideTime = 0.1f;

    /// <summary>
    /// Changes only when the marker comes to rest, so during a slide it still names the tab that
    /// was left.
    /// </summary>
    private SceneObject? current;
    private SceneObject? target;
    private Vector3 from;
    private float elapsed;

    public List<Toggle> Toggles { get; set; } = [];

    /// <summary>Where the marker rests for each toggle.</summary>
    public List<SceneObject> TabPositions { get; set; } = [];

    public SceneObject? MoveTab { get; set; }

    /// <summary>
    /// Pairs by index. With no toggle checked the default pair gives null, which OnFrame takes as
    /// nothing to do.
    /// </summary>
    private SceneObject? Selected => Toggles.Zip(TabPositions).FirstOrDefault(tab => tab.First.IsChecked).Second;

    protected override void OnFrame()
    {
        if (MoveTab is not { } marker || Selected is not { } selected)
        {
            target = null;
            return;
        }

        // The first tab has the marker at once.
        if (current is null)
            Rest(marker, selected);
        else if (target == selected)
            Slide(marker, selected);
        else if (current == selected)
            target = null;
        else
            (target, from, elapsed) = (selected, marker.Transform.Position, 0);
    }

    private void Slide(SceneObject marker, SceneObject to)
    {
        // With 0.1 seconds in all, 0.05 elapsed puts the marker halfway between its starting point
        // and the tab.
        elapsed += Clock.DeltaTime;
        if (elapsed >= SlideTime)
            Rest(marker, to);
        else
            marker.Transform.Position = Vector3.Lerp(from, to.Transform.Position, elapsed / SlideTime);
    }

    private void Rest(SceneObject marker, SceneObject at)
    {
        (current, target) = (at, null);
        marker.Transform.Position = at.Transform.Position;
    }
}
