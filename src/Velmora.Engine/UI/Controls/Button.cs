using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.Controls;

public class Button : Control, IPointerClick
{
    /// <summary>Raised by a click while the button reacts. Raising it from code asks for no such thing.</summary>
    public BoundEvent Click { get; } = new();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsInteractable)
            Click.Raise();
    }
}
