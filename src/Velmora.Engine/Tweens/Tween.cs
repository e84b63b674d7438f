using Velmora.Engine.Objects;
using Velmora.Engine.Tasks;

namespace Velmora.Engine.Tweens;

/// <summary>
/// A value on its way from one number to another, in game time. It belongs to a scene object: it rests while that is
/// inactive, and is dropped without its end action when that is destroyed. A task can wait for it.
/// </summary>
public sealed partial class Tween : IAsyncOperation
{
    private static readonly List<Tween> Running = [];

    private readonly SceneObject owner;
    private readonly string? name;
    private readonly float seconds;
    private readonly Action<float> onStep;
    private readonly Action? onEnd;
    private readonly long startFrame = Clock.FrameCount;

    /// <summary>Time since the movement began; negative during the start delay.</summary>
    private float elapsed;

    static Tween() => GameLoop.Resetting += Running.Clear;

    private Tween(SceneObject owner, float seconds, Action<float> onStep, Action? onEnd, string? name, float delay)
    {
        this.owner = owner;
        this.seconds = seconds;
        this.onStep = onStep;
        this.onEnd = onEnd;
        this.name = name;
        elapsed = -Math.Max(0, delay);
    }

    /// <summary>True once the value arrived or the tween was stopped.</summary>
    public bool IsDone { get; private set; }

    /// <summary>
    /// Moves a number. The first value is there at once, also before a start delay; the last one is exact, and then the
    /// end action runs. Tweens of one object can go by the same name, by which they are stopped together.
    /// </summary>
    public static Tween Value(
        SceneObject owner,
        float from,
        float to,
        float seconds,
        Action<float> onStep,
        Action? onEnd = null,
        string? name = null,
        float delay = 0,
        Ease? ease = null)
    {
        ease ??= Ease.OutExpo;
        return Start(owner, seconds, Step, onEnd, name, delay);

        void Step(float part) => onStep(part >= 1 ? to : from + ((to - from) * ease.At(part)));
    }

    /// <summary>Stops all tweens of an object that go by a name.</summary>
    public static void Stop(SceneObject owner, string name)
    {
        foreach (Tween tween in Running)
        {
            if (tween.owner == owner && tween.name == name)
                tween.Stop();
        }
    }

    /// <summary>Leaves the value as it is now; the end action does not run.</summary>
    public void Stop() => IsDone = true;

    internal static void StepAll()
    {
        // Steps and end actions may start new tweens, which wait for the next frame.
        int count = Running.Count;
        for (int i = 0; i < count && i < Running.Count; i++)
            Running[i].Step();

        Running.RemoveAll(static tween => tween.IsDone);
    }

    /// <summary>Starts a tween whose steps get the part of the time that has passed, from 0 to exactly 1.</summary>
    private static Tween Start(SceneObject owner, float seconds, Action<float> onStep, Action? onEnd, string? name, float delay)
    {
        var tween = new Tween(owner, seconds, onStep, onEnd, name, delay);
        Running.Add(tween);
        tween.Call(0);
        return tween;
    }

    private void Step()
    {
        if (owner.IsDestroyed)
            Stop();

        if (IsDone || !owner.IsActiveInTree)
            return;

        if (Clock.FrameCount > startFrame)
            elapsed += Clock.DeltaTime;

        if (elapsed < 0 || (elapsed == 0 && seconds > 0))
            return;

        Call(elapsed >= seconds ? 1 : elapsed / seconds);
        if (IsDone || elapsed < seconds)
            return;

        IsDone = true;
        if (onEnd is not null)
            Safely.Call(onEnd);
    }

    private void Call(float part) => Safely.Call((onStep, part), static call => call.onStep(call.part));
}
