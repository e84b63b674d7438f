/*
 * Switches two objects in opposition, so that just one is active after a call to Show.
 */
namespace Velmora.UI.Matching;

/// <summary>A player's light in the lobby.</summary>
public sealed class PlayerInfoBoard : Component
{
    public SceneObject? Lit { get; set; }

    public SceneObject? Dark { get; set; }

    public void Show(bool isThere)
    {
        Lit!.IsActive = isThere;
        Dark!.IsActive = !isThere;
    }
}
