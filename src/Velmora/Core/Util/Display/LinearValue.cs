namespace Velmora.Core.Util.Display;

/// <summary>A number that moves evenly from one value to another.</summary>
public sealed class LinearValue
{
    private float time;
    private float timeCurrent;
    private float valueBegin;
    private float valueEnd;

    public float Value { get; private set; }

    public bool IsRunning => timeCurrent < time;

    public bool IsEnd => !IsRunning;

    public void Init(float duration, float begin, float end)
    {
        time = duration;
        timeCurrent = 0;
        valueBegin = Value = begin;
        valueEnd = end;
    }

    /// <summary>Moves on by the last frame's duration.</summary>
    public void Update()
    {
        if (IsEnd)
            return;

        timeCurrent = MathF.Min(timeCurrent + Clock.DeltaTime, time);
        Value = valueBegin + ((valueEnd - valueBegin) * Math.Clamp(timeCurrent / time, 0, 1));
    }

    public void Clear() => Init(0, 0, 0);
}
