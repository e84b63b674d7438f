using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.UI.Framework.Widgets.Gestures;

/// <summary>
/// Lets the back key act like a tap in the middle of the button that carries this. Whatever lies over the button there gets
/// the tap instead, as it would from a finger.
/// </summary>
public sealed class BackButtonItem : HXUIComponent
{
    private PointerEvent? press;

    protected override void OnFrame()
    {
        if (Input.WasBackPressed)
            Press();
        else if (press is not null && !Input.IsKeyDown(Key.Escape))
            Release();
    }

    private void Press()
    {
        press = new PointerEvent(Layout.ScreenRect.Center);
        Graphic? hit = EventSystem.HitTest(press.Position).FirstOrDefault();
        press.Pressed = EventSystem.FindHandler<IPointerDown>(hit?.SceneObject);
        if (press.Pressed?.GetComponent<Button>() is null)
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
