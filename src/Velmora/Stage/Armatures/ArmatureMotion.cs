namespace Velmora.Stage.Armatures;

/// <summary>
/// One playing of an animation on a figure: for ever, or some times, after which it holds its last pose until another one takes
/// its place.
/// </summary>
internal sealed class ArmatureMotion(ArmatureData.Animation animation, int playTimes, Action? onEnd)
{
    private float fadeTime = animation.FadeTime;

    /// <summary>How far the motion has faded in; 1 is fully.</summary>
    private float presence = animation.FadeTime > 0 ? 0 : 1;

    private int passes;
    private bool isLeaving;

    public ArmatureData.Animation Animation => animation;

    /// <summary>What motions on higher layers take of a bone or slot is lost to those on lower ones.</summary>
    public required int Layer { get; init; }

    /// <summary>A new motion takes the place of those in its own group on its layer.</summary>
    public required string Group { get; init; }

    /// <summary>How much the motion counts among those of its layer.</summary>
    public float Weight { get; set; } = 1;

    public float Share => Weight * presence;

    /// <summary>Where in its present pass the motion is, in seconds.</summary>
    public float Time { get; private set; }

    /// <summary>What is left of the present pass of a motion that has an end.</summary>
    public float TimeLeft => playTimes > 0 && !IsOver ? animation.Duration - Time : 0;

    /// <summary>True once nothing is left to see of a motion that was replaced.</summary>
    public bool IsGone => isLeaving && presence <= 0;

    public bool IsOver => playTimes > 0 && passes >= playTimes;

    public void Advance(float seconds)
    {
        float fade = fadeTime > 0 ? seconds / fadeTime : 1;
        presence = Math.Clamp(presence + (isLeaving ? -fade : fade), 0, 1);
        if (IsOver)
            return;

        Time += seconds;
        int newPasses = (int)(Time / animation.Duration);
        passes += newPasses;
        Time = IsOver ? animation.Duration : Time - (newPasses * animation.Duration);
    }

    /// <summary>Goes to the last pose at once.</summary>
    public void SkipToEnd()
    {
        presence = 1;
        passes = playTimes;
        Time = animation.Duration;
    }

    /// <summary>Fades the motion out, in as many seconds as its successor fades in.</summary>
    public void Leave(float seconds)
    {
        isLeaving = true;
        fadeTime = seconds;
        if (seconds <= 0)
            presence = 0;
    }

    /// <summary>Tells whoever waits, once, when the motion is over or was replaced.</summary>
    public void TellEnd()
    {
        if (!IsOver && !isLeaving)
            return;

        Action? waiting = onEnd;
        onEnd = null;
        waiting?.Invoke();
    }
}
