using System.Numerics;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.Controls;

/// <summary>A control whose handle the player moves along a line: the rectangle in which the handle lies.</summary>
public abstract class Track : Control, IDrag
{
    private float grip;

    /// <summary>The side where the smallest value lies.</summary>
    public Side Origin
    {
        get;
        set
        {
            field = value;
            ShowPlace();
        }
    }

    /// <summary>What marks the value; its anchors along the line are set by it.</summary>
    public LayoutTransform? Handle { get; set; }

    protected int Axis => Origin is Side.Left or Side.Right ? 0 : 1;

    /// <summary>Where the handle is, from 0 to 1.</summary>
    private protected abstract float Place { get; set; }

    /// <summary>How much of the line the handle covers.</summary>
    private protected virtual float Length => 0;

    private protected override bool LooksPressed => IsPressed;

    private protected bool IsReversed => Origin is Side.Right or Side.Top;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsPressed || FindPlace(pointer) is not { } place)
            return;

        // A handle stays under the pointer where it was gripped; beside it, it comes to the pointer.
        float start = Place * (1 - Length);
        bool isOnHandle = Handle!.ScreenToLocal(pointer.Position) is { } local && Handle.Rect.Contains(local);
        grip = isOnHandle ? place - start : Length / 2;
        OnDrag(pointer);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (IsPressed && IsInteractable && Length < 1 && FindPlace(pointer) is { } place)
            Place = Math.Clamp((place - grip) / (1 - Length), 0, 1);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowPlace();
    }

    private protected virtual void ShowPlace()
    {
        float start = Place * (1 - Length);
        Stretch(Handle, start, start + Length);
    }

    /// <summary>Sets the anchors of a part along the line.</summary>
    private protected void Stretch(LayoutTransform? part, float from, float to)
    {
        if (part?.SceneObject.Alive() is null)
            return;

        Vector2 min = part.AnchorMin;
        Vector2 max = part.AnchorMax;
        min[Axis] = IsReversed ? 1 - to : from;
        max[Axis] = IsReversed ? 1 - from : to;
        part.AnchorMin = min;
        part.AnchorMax = max;
    }

    /// <summary>How far along the line the pointer is.</summary>
    private float? FindPlace(PointerEvent pointer)
    {
        if (Handle?.Parent is not LayoutTransform line || line.Size[Axis] <= 0 || line.ScreenToLocal(pointer.Position) is not { } local)
            return null;

        float place = (local - line.Rect.Min)[Axis] / line.Size[Axis];
        return IsReversed ? 1 - place : place;
    }
}
