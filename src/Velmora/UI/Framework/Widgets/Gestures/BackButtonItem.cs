namespace Velmora.UI.Framework.Widgets.Gestures;

/// <summary>Lets the back key press the button that leads back.</summary>
public sealed class BackButtonItem : KeyButtonItem
{
    protected override bool WasPressed => Input.WasBackPressed;

    protected override bool IsDown => Input.IsKeyDown(Key.Escape);
}
