using System.Numerics;

namespace Velmora.Core.Util.Display;

/// <summary>Sets the anchors and the pivot of a rectangle by the names of its sides.</summary>
public static class RectTransformPresets
{
    private const float Middle = 0.5f;

    public enum AnchorPresets
    {
        TopLeft,
        TopCenter,
        TopRight,
        MiddleLeft,
        MiddleCenter,
        MiddleRight,
        BottomLeft,
        BottonCenter,
        BottomRight,
        BottomStretch,
        VertStretchLeft,
        VertStretchRight,
        VertStretchCenter,
        HorStretchTop,
        HorStretchMiddle,
        HorStretchBottom,
        StretchAll,
    }

    public enum PivotPresets
    {
        TopLeft,
        TopCenter,
        TopRight,
        MiddleLeft,
        MiddleCenter,
        MiddleRight,
        BottomLeft,
        BottomCenter,
        BottomRight,
    }

    /// <summary>Places a rectangle; with <see cref="AnchorPresets.BottomStretch"/> its anchors stay as they are.</summary>
    public static void SetAnchor(this LayoutTransform layout, AnchorPresets preset, int offsetX = 0, int offsetY = 0)
    {
        layout.AnchoredPosition = new Vector2(offsetX, offsetY);
        if (FindAnchors(preset) is var (min, max))
            (layout.AnchorMin, layout.AnchorMax) = (min, max);
    }

    public static void SetPivot(this LayoutTransform layout, PivotPresets preset)
    {
        if (preset is >= PivotPresets.TopLeft and <= PivotPresets.BottomRight)
            layout.Pivot = PointOf((int)preset);
    }

    private static (Vector2 Min, Vector2 Max)? FindAnchors(AnchorPresets preset) => preset switch
    {
        >= AnchorPresets.TopLeft and <= AnchorPresets.BottomRight => (PointOf((int)preset), PointOf((int)preset)),
        AnchorPresets.VertStretchLeft => (Vector2.Zero, Vector2.UnitY),
        AnchorPresets.VertStretchRight => (Vector2.UnitX, Vector2.One),
        AnchorPresets.VertStretchCenter => (new(Middle, 0), new(Middle, 1)),
        AnchorPresets.HorStretchTop => (Vector2.UnitY, Vector2.One),
        AnchorPresets.HorStretchMiddle => (new(0, Middle), new(1, Middle)),
        AnchorPresets.HorStretchBottom => (Vector2.Zero, Vector2.UnitX),
        AnchorPresets.StretchAll => (Vector2.Zero, Vector2.One),
        _ => null,
    };

    /// <summary>Both lists begin with the nine points from the top left on, row by row.</summary>
    private static Vector2 PointOf(int index) => new(index % 3 * Middle, 1 - (index / 3 * Middle));
}
