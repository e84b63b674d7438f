namespace Velmora.Engine.Tasks;

/// <summary>What a task can yield to sleep for longer than one frame.</summary>
public static class Wait
{
    /// <summary>Until the frame was drawn.</summary>
    public static object EndOfFrame { get; } = new EndOfFrameWait();

    /// <summary>Seconds of game time, which stand still while the time scale is 0.</summary>
    public static object Seconds(float seconds) => new TimeWait(seconds, IsReal: false);

    public static object RealSeconds(float seconds) => new TimeWait(seconds, IsReal: true);

    internal sealed record EndOfFrameWait;

    internal sealed record TimeWait(float Seconds, bool IsReal);
}
