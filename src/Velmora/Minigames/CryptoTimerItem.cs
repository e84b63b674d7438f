using Velmora.Audio;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;
using Velmora.Services;
using Velmora.UI.Game;

namespace Velmora.Minigames;

/// <summary>
/// The countdown of choices and puzzles. It runs on the clock on the wall: neither the menu nor a pause holds it up, only a video
/// that the player watches from there. Of two players, one follows the other.
/// </summary>
public sealed class CryptoTimerItem : Component
{
    /// <summary>So many seconds before the end the countdown begins to warn.</summary>
    private const int AlertSec = 10;

    private double seenAt;
    private float elapsed;
    private TimerState state;
    private int? shownSec;

    private enum TimerState
    {
        NONE,
        START,
        STOP,
    }

    public Image? TimerGauge { get; set; }

    public Label? TextTimer { get; set; }

    public Color NormalColor { get; set; } = Color.White;

    public Color AlertColor { get; set; } = new(1, 0.376f, 0.376f);

    /// <summary>Raised once, at the end.</summary>
    public BoundEvent OnTimeIsUp { get; } = new();

    /// <summary>Keeps how long the countdown has run.</summary>
    public EventProgress? Progress { get; set; }

    public int TimeLimitSec { get; private set; }

    public double StartedAt { get; private set; }

    /// <summary>True from the start on, also after the end.</summary>
    public bool IsStarted => state is not TimerState.NONE;

    /// <summary>True once the time is up or was stopped.</summary>
    public bool IsStopped => state is TimerState.STOP;

    public float SecondsPassed => elapsed;

    /// <summary>The seconds that are left, as the player reads them.</summary>
    public int RemainSec => (int)MathF.Ceiling(GetRemainSec());

    public float GetRemainSec() => Math.Max(0, TimeLimitSec - elapsed);

    /// <summary>Counts from a time on the clock on the wall, which may have passed.</summary>
    public void StartTimer(int limitSec, double startedAt)
    {
        TimeLimitSec = limitSec;
        StartedAt = startedAt;
        seenAt = Clock.RealTime;
        elapsed = (float)(seenAt - startedAt);
        state = TimerState.START;
        UpdateDisplay();
    }

    /// <summary>Follows a countdown that is ahead of this one: two players have the same time.</summary>
    public void CatchUp(float seconds)
    {
        if (state is TimerState.START && seconds - elapsed > 1)
            StartedAt -= seconds - elapsed;
    }

    /// <summary>Stops without a word.</summary>
    public void StopTimer() => state = TimerState.STOP;

    /// <summary>Forgets that there was a countdown.</summary>
    public void ResetTimer()
    {
        state = TimerState.NONE;
        elapsed = TimeLimitSec = 0;
        UpdateDisplay();
    }

    protected override void OnFrame()
    {
        if (state is not TimerState.START)
            return;

        float before = GetRemainSec();
        if (GameUIManager.FindInstance() is { IsMenuPlayVideo: true })
            StartedAt += Clock.RealTime - seenAt;

        seenAt = Clock.RealTime;
        elapsed = (float)(seenAt - StartedAt);
        Progress?.SecondsPassed = elapsed;
        if (GetRemainSec() <= AlertSec && MathF.Ceiling(before) != MathF.Ceiling(GetRemainSec()))
            InterfaceSound.Play("Tick");

        UpdateDisplay();
        if (elapsed < TimeLimitSec)
            return;

        state = TimerState.STOP;
        OnTimeIsUp.Raise();
    }

    private void UpdateDisplay()
    {
        int remaining = RemainSec;

        // What was left when a lock opened is told after its countdown has gone.
        if (IsStarted)
            ServerLogContext.RemainTime = remaining;

        Color color = remaining <= AlertSec ? AlertColor : NormalColor;
        if (TextTimer is not null && remaining != shownSec)
        {
            TextTimer.Text = $"{remaining}";
            TextTimer.Color = color;
        }

        shownSec = remaining;

        if (TimerGauge is null)
            return;

        TimerGauge.FillAmount = TimeLimitSec > 0 ? GetRemainSec() / TimeLimitSec : 0;
        TimerGauge.Color = color;
    }
}
