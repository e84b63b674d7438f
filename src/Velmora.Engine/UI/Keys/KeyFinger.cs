using Velmora.Engine.Objects;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.Keys;

/// <summary>Presses a control like a finger, and lets go of it with the key.</summary>
internal sealed class KeyFinger
{
    private PointerEvent? press;
    private Key pressKey;

    public bool IsDownBy(Key key) => press is not null && pressKey == key;

    public void Step()
    {
        if (press is not null && !Input.IsKeyDown(pressKey))
            Release();
    }

    public void Press(Control control, Key key)
    {
        if (press is not null)
            Release();

        press = new PointerEvent(control.Layout.ScreenRect.Center) { Pressed = control.SceneObject };
        pressKey = key;
        EventSystem.FocusNear(control.SceneObject);
        EventSystem.Send<IPointerDown>(control.SceneObject, press);
    }

    private void Release()
    {
        PointerEvent released = press!;
        press = null;
        if (released.Pressed.Alive() is not { } pressed)
            return;

        EventSystem.Send<IPointerUp>(pressed, released);
        EventSystem.Send<IPointerClick>(pressed, released);
    }
}
