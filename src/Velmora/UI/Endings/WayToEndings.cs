using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Keys;
using Velmora.Multiplayer;

namespace Velmora.UI.Endings;

/// <summary>
/// Stands on a button that leads to the endings. While the partner would like one of them it is the way on for the keyboard, since
/// there is little time to agree.
/// </summary>
public sealed class WayToEndings : Component
{
    private Button button = null!;
    private ControlKeys usualKeys;

    protected override void OnStart()
    {
        button = SceneObject.GetComponent<Button>()!;
        usualKeys = button.Keys;
    }

    protected override void OnFrame() =>
        button.Keys = CommonWish.EndingOf(GameManager.Instance.PartnerWish) is null ? usualKeys : ControlKeys.WayOn;
}
