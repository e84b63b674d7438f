using Velmora.Engine.UI.Events;

namespace Velmora.UI.Framework.Widgets.Gestures;

/// <summary>Tells whether the pointer is over an element, and whether it presses it.</summary>
public sealed class PointerListener : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerLeave
{
    public bool Pressed { get; private set; }

    public bool Hover { get; private set; }

    public void OnPointerDown(PointerEvent pointer) => Pressed = true;

    public void OnPointerUp(PointerEvent pointer) => Pressed = false;

    public void OnPointerEnter(PointerEvent pointer) => Hover = true;

    public void OnPointerLeave(PointerEvent pointer) => Hover = false;
}
