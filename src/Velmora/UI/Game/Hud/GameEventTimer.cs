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

    /// <summary>Lets a page hear when the time is up. A countdown that runs already goes on; one that is over tells it at once.</summary>
    /// <param name="seconds">How long a new countdown lasts.</param>
    /// <param name="place">Where it stands.</param>
    /// <param name="onTimeIsUp">Called at the end, until it is removed from the countdown.</param>
    public void Join(int seconds, SceneObject? place, Action onTimeIsUp)
    {
        if (Timer is not { } timer)
            return;

        if (timer.IsStopped)
        {
            onTimeIsUp();
            return;
        }

        timer.OnTimeIsUp.Add(onTimeIsUp);
        if (timer.IsStarted)
            return;

        Open();
        if (place is not null)
            timer.SceneObject.SetParent(place, keepWorld: false);

        timer.StartTimer(seconds);
    }
}
