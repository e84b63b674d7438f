namespace Velmora.Engine.Animation;

/// <summary>A curve for one number, such as "at.x", of the object at a path below the animator's own.</summary>
public readonly record struct ClipCurve(string Path, string Property, Curve Curve);

/// <summary>A call of a method, with one text, when a clip comes to a time.</summary>
public readonly record struct ClipEvent(float Time, string Method, string? Text = null);

/// <summary>Movements of an object and of others below it.</summary>
public sealed class AnimationClip
{
    private readonly List<ClipCurve> curves = [];
    private readonly List<ClipEvent> events = [];

    public string Name { get; set; } = "";

    /// <summary>Whether it begins again at its end.</summary>
    public bool Loops { get; set; }

    public IReadOnlyList<ClipCurve> Curves => curves;

    /// <summary>The events in the order of their times.</summary>
    public IReadOnlyList<ClipEvent> Events => events;

    /// <summary>The time of the last key or event, in seconds.</summary>
    public float Length { get; private set; }

    /// <summary>
    /// Adds a curve for one number of "at", "scale", "size", "anchorMin", "anchorMax", "color", "localPosition" or
    /// "localEulerAngles", as in "at.x", or for "angle" or "alpha". An empty path is the animator's own object.
    /// </summary>
    public void Add(string path, string property, Curve curve)
    {
        curves.Add(new ClipCurve(path, property, curve));
        Length = Math.Max(Length, curve.Length);
    }

    public void Add(ClipEvent clipEvent)
    {
        events.Insert(events.FindLastIndex(other => other.Time <= clipEvent.Time) + 1, clipEvent);
        Length = Math.Max(Length, clipEvent.Time);
    }
}
