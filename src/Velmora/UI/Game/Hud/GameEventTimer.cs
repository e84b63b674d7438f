using Velmora.Minigames;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Hud;

/// <summary>Holds the countdown that choices and puzzles share, and the places where it stands on their pages.</summary>
public sealed class GameEventTimer : HXUIGameComponent
{
    public CryptoTimerItem? Timer { get; set; }

    public SceneObject? CryptographRoot { get; set; }

    public SceneObject? ChoiceSelectRoot { get; set; }

    /// <summary>Ends the countdown too.</summary>
    public override void Hide()
    {
        base.Hide();
        Timer?.ResetTimer();
    }

    public void SetupForCryptograph() => MoveTo(CryptographRoot);

    public void SetupForChoiceSelect() => MoveTo(ChoiceSelectRoot);

    /// <summary>The countdown keeps its place within whatever holds it.</summary>
    private void MoveTo(SceneObject? root)
    {
        if (root is not null)
            Timer?.SceneObject.SetParent(root, keepWorld: false);
    }
}
