using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.UI.Framework.Widgets.Gestures;

/// <summary>Lets the keys that turn the story's pages press the button that leads on, unless the player is writing.</summary>
public sealed class GoOnButtonItem : KeyButtonItem
{
    protected override bool WasPressed => Input.WasGoOnPressed && EventSystem.Focus is null;

    protected override bool IsDown => Input.IsKeyDown(Key.Space) || Input.IsKeyDown(Key.Enter);

    /// <summary>Two ways on can lie over each other, and the upper one hears the key itself.</summary>
    protected override bool MayPress(Button button) => button.SceneObject == SceneObject;
}
