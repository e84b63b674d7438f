using Velmora.Data.User;
using Velmora.Minigames;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Hud;

/// <summary>Holds the countdown that choices and puzzles share, and the places where it stands on their pages.</summary>
public sealed class GameEventTimer : HXUIGameComponent
{
    public CryptoTimerItem? Timer { get; set; }

    public SceneObject? CryptographRoot { get; set; }

    public SceneObject? ChoiceSelectRoot { get; set; }

    /// <summary>Ends the countdown too: the next one has all its time.</summary>
    public override void Hide()
    {
        Timer?.Progress?.SecondsPassed = 0;
        Clear();
    }

    /// <summary>Clears the place for another countdown.</summary>
    /// <param name="progress">Keeps how long that one has run, and may know of a time before.</param>
    public Countdown? PutAside(EventProgress progress)
    {
        Countdown? running = Timer is { IsStarted: true } timer
            ? new(timer.TimeLimitSec, timer.StartedAt, timer.SceneObject.Parent, timer.Progress)
            : null;
        Clear();
        Timer?.Progress = progress;
        return running;
    }

    /// <summary>Ends the countdown and goes on with the one that was put aside, whose time has passed meanwhile.</summary>
    public void PutBack(Countdown? countdown)
    {
        Clear();
        Timer?.Progress = countdown?.Progress;
        if (countdown is null || Timer is not { } timer)
            return;

        Open();
        timer.SceneObject.SetParent(countdown.Place.Alive() ?? timer.SceneObject.Parent, keepWorld: false);
        timer.StartTimer(countdown.Seconds, countdown.StartedAt);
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

        timer.StartTimer(seconds, Clock.RealTime - (timer.Progress?.SecondsPassed ?? 0));
        GameUIManager.TakeBackEnding();
        GlobalSceneManager.CallPlayerBack();
    }

    /// <summary>A countdown that another one has taken the place of.</summary>
    public sealed record Countdown(int Seconds, double StartedAt, SceneObject? Place, EventProgress? Progress);

    private void Clear()
    {
        base.Hide();
        Timer?.ResetTimer();
    }
}
