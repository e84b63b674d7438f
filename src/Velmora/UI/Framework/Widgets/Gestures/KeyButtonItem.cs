using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.UI.Framework.Widgets.Gestures;

/// <summary>
/// Lets a key act like a tap in the middle of the button that carries this. Whatever lies over the button there gets the tap
/// instead, as it would from a finger.
/// </summary>
public abstract class KeyButtonItem : HXUIComponent
{
    private PointerEvent? press;

    protected abstract bool WasPressed { get; }

    protected abstract bool IsDown { get; }

    /// <summary>Whether the button that lies there may have the tap.</summary>
    protected virtual bool MayPress(Button button) => true;

    protected override void OnFrame()
    {
        if (WasPressed)
            Press();
        else if (press is not null && !IsDown)
            Release();
    }

    private void Press()
    {
        press = new PointerEvent(Layout.ScreenRect.Center);
        Graphic? hit = EventSystem.HitTest(press.Position).FirstOrDefault();
        press.Pressed = EventSystem.FindHandler<IPointerDown>(hit?.SceneObject);
        if (press.Pressed?.GetComponent<Button>() is not { } button || !MayPress(button))
            press = null;
        else
            EventSystem.Send<IPointerDown>(press.Pressed, press);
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
