using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.Audio;

/// <summary>Lets the control on the same object sound when the player presses it.</summary>
public sealed class PressSound : Component, IPointerDown, IPointerClick
{
    private bool isHeard;

    /// <summary>One of the sounds of the interface.</summary>
    public string Sound { get; set; } = "Tap";

    /// <summary>By the time of the click the control may have switched itself off.</summary>
    public void OnPointerDown(PointerEvent pointer) => isHeard = SceneObject.GetComponent<Control>()?.IsInteractable != false;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (isHeard)
            InterfaceSound.Play(Sound);
    }
}
