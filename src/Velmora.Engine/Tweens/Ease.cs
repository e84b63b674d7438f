namespace Velmora.Engine.Tweens;

/// <summary>How a movement spreads over its time: slowly at first, at the end, or both.</summary>
public sealed class Ease
{
    private const float Overshoot = 1.70158f;

    private static readonly Dictionary<string, Ease> Names = new(StringComparer.OrdinalIgnoreCase);

    private readonly Func<float, float> curve;

    private Ease(Func<float, float> curve, params ReadOnlySpan<string> names)
    {
        this.curve = curve;
        foreach (string name in names)
            Names.Add(name, this);
    }

    public static Ease Linear { get; } = new(static part => part, "linear");

    public static Ease InQuad { get; } = In("quad", Quad);

    public static Ease OutQuad { get; } = Out("quad", Quad);

    public static Ease InOutQuad { get; } = InOut("quad", Quad);

    public static Ease InCubic { get; } = In("cubic", Cubic);

    public static Ease OutCubic { get; } = Out("cubic", Cubic);

    public static Ease InOutCubic { get; } = InOut("cubic", Cubic);

    public static Ease InQuint { get; } = In("quint", Quint);

    public static Ease OutQuint { get; } = Out("quint", Quint);

    public static Ease InOutQuint { get; } = InOut("quint", Quint);

    public static Ease InExpo { get; } = In("expo", Expo);

    /// <summary>The usual way: fast at once, and then ever more gently.</summary>
    public static Ease OutExpo { get; } = Out("expo", Expo);

    public static Ease InOutExpo { get; } = InOut("expo", Expo);

    /// <summary>Draws back a little first.</summary>
    public static Ease InBack { get; } = In("back", static part => Back(part, Overshoot));

    /// <summary>Goes a little too far and comes back.</summary>
    public static Ease OutBack { get; } = Out("back", static part => Back(part, Overshoot));

    public static Ease InOutBack { get; } = InOut("back", static part => Back(part, Overshoot * 1.525f));

    /// <summary>The curve of a name such as "easeOutBack", "inoutquad" or "back", whatever its case; none for an unknown one.</summary>
    public static Ease? Find(string name) =>
        Names.GetValueOrDefault(name.StartsWith("ease", StringComparison.OrdinalIgnoreCase) ? name[4..] : name);

    /// <summary>How far the movement is when a part of its time, from 0 to 1, has passed.</summary>
    public float At(float part) => part <= 0 ? 0 : part >= 1 ? 1 : curve(part);

    private static Ease In(string family, Func<float, float> start) => new(start, "in" + family);

    /// <summary>The same backwards; a family without "in" or "out" means this one.</summary>
    private static Ease Out(string family, Func<float, float> start) => new(part => 1 - start(1 - part), "out" + family, family);

    private static Ease InOut(string family, Func<float, float> start) =>
        new(part => part < 0.5f ? start(2 * part) / 2 : 1 - (start(2 - (2 * part)) / 2), "inout" + family);

    private static float Quad(float part) => part * part;

    private static float Cubic(float part) => part * part * part;

    private static float Quint(float part) => MathF.Pow(part, 5);

    private static float Expo(float part) => MathF.Pow(2, 10 * (part - 1));

    private static float Back(float part, float overshoot) => part * part * (((overshoot + 1) * part) - overshoot);
}
