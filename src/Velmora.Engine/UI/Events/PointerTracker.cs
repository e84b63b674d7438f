/*
 * Turns the state of mouse or finger into events for scene objects. Once a frame, Step refreshes
 * one shared PointerEvent and finds the object under it, then handles hovering, press, drag,
 * release and wheel in that order. Press picks who may be clicked or dragged, Drag and Release act
 * on those picks, and Release clears them for the next press. Objects may vanish in between, so
 * events go out through Send, which skips those.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Events;

/// <summary>Follows the pointer frame by frame and tells the objects under it what it does to them.</summary>
internal sealed class PointerTracker
{
    /// <summary>A press that moves further than this part of the view's height is a drag.</summary>
    private const float DragThreshold = 1f / 150;

    private readonly PointerEvent pointer = new(default);
    private readonly List<SceneObject> hovered = [];
    private SceneObject? clicked;
    private SceneObject? dragged;

    /// <summary>The rule for whoever taps faster than anybody reads.</summary>
    public TappingFinger Finger { get; } = new();

    public void Step()
    {
        // Taken before Position is overwritten, since it needs the place of the last frame.
        pointer.Delta = Input.PointerPosition - pointer.Position;
        pointer.Position = Input.PointerPosition;
        pointer.Wheel = Input.Wheel;
        pointer.Target = EventSystem.FindTarget(pointer.Position);

        Hover();
        if (Input.WasButtonPressed(0))
            Press();

        // Follows Press, so that the finger already watches the newly pressed object; counting the
        // release keeps a tap that begins and ends within one frame a touch.
        Finger.Step(Input.IsButtonDown(0) || Input.WasButtonReleased(0));
        if (Input.IsButtonDown(0))
            Drag();
        if (Input.WasButtonReleased(0))
            Release();
        if (pointer.Wheel != Vector2.Zero)
            Send<IScroll>(EventSystem.FindHandler<IScroll>(pointer.Target));
    }

    /// <summary>The object under the pointer counts as hovered, and so does everything above it.</summary>
    private void Hover()
    {
        // Runs backwards because RemoveAt shifts the entries behind it. With no target, everything
        // is left.
        for (int i = hovered.Count - 1; i >= 0; i--)
        {
            SceneObject node = hovered[i];
            if (pointer.Target?.IsSelfOrBelow(node) == true)
                continue;

            hovered.RemoveAt(i);
            Send<IPointerLeave>(node);
        }

        for (SceneObject? node = pointer.Target; node is not null; node = node.Parent)
        {
            if (hovered.Contains(node))
                continue;

            hovered.Add(node);
            Send<IPointerEnter>(node);
        }
    }

    private void Press()
    {
        EventSystem.FocusNear(pointer.Target);
        pointer.PressPosition = pointer.Position;
        clicked = EventSystem.FindHandler<IPointerClick>(pointer.Target);
        dragged = EventSystem.FindHandler<IDrag>(pointer.Target);
        pointer.Pressed = EventSystem.FindHandler<IPointerDown>(pointer.Target) ?? clicked;
        Finger.Press(pointer.Pressed ?? pointer.Target, pointer.Position);
        Send<IPointerDown>(pointer.Pressed);
        Send<IDragPrepare>(dragged);
    }

    private void Drag()
    {
        if (dragged.Alive() is null)
            return;

        if (!pointer.IsDragging)
        {
            // In a view 1080 pixels high the limit is 7.2 pixels: 7 is still a press, 8 starts the
            // drag.
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) <= Screen.Height * DragThreshold)
                return;

            BeginDrag();
        }

        if (pointer.Delta != Vector2.Zero)
            Send<IDrag>(dragged);
    }

    /// <summary>A drag is no click, and whoever else was pressed is let go.</summary>
    private void BeginDrag()
    {
        clicked = null;
        // If the dragged object also took the press, it stays pressed and hears the pointer go up
        // only in Release.
        if (pointer.Pressed != dragged)
        {
            Send<IPointerUp>(pointer.Pressed);
            pointer.Pressed = null;
        }

        pointer.IsDragging = true;
        Send<IDragBegin>(dragged);
    }

    private void Release()
    {
        Send<IPointerUp>(pointer.Pressed);
        // Without the check for null, a press and release over nothing clickable would compare as
        // equal.
        if (clicked.Alive() is not null && clicked == EventSystem.FindHandler<IPointerClick>(pointer.Target))
            Send<IPointerClick>(clicked);
        if (pointer.IsDragging)
            Send<IDragEnd>(dragged);

        // Reset only after the events, so that their handlers can still read IsDragging and
        // Pressed.
        pointer.IsDragging = false;
        pointer.Pressed = clicked = dragged = null;
    }

    private void Send<T>(SceneObject? target)
        where T : class, IPointerHandler<T>
    {
        if (target.Alive() is { } alive)
            EventSystem.Send<T>(alive, pointer);
    }
}
