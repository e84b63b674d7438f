using System.Numerics;
using System.Runtime.CompilerServices;

namespace Velmora.Engine.Tests;

/// <summary>A test on the running engine: without a window, frame by frame, with time moved by hand.</summary>
public abstract class EngineTest : IDisposable
{
    protected const float Frame = 1f / 64;

    protected EngineTest() => GameLoop.Start(Backend, Time);

    protected ManualTime Time { get; } = new();

    protected HeadlessBackend Backend { get; } = new();

    public void Dispose()
    {
        GameLoop.Reset();
        GC.SuppressFinalize(this);
    }

    /// <summary>Runs one frame that lasts so long; an exact binary part of a second unless said otherwise.</summary>
    protected void Step(float seconds = Frame)
    {
        Time.Advance(TimeSpan.FromSeconds(seconds));
        GameLoop.RunFrame();
    }

    protected void Steps(int count)
    {
        for (int i = 0; i < count; i++)
            Step();
    }

    /// <summary>Runs frames until something is the case, however long it takes, such as an answer over a real line.</summary>
    protected void StepUntil(Func<bool> isThere, [CallerArgumentExpression(nameof(isThere))] string condition = "") =>
        Patience.WaitUntil(isThere, () => Step(), condition);

    /// <summary>The player presses at a point of the view, counted from the bottom-left.</summary>
    protected void Press(Vector2 point)
    {
        Backend.Next.Pointer = point;
        Backend.Next.Buttons[0] = true;
        Step();
    }

    protected void Release()
    {
        Backend.Next.Buttons[0] = false;
        Step();
    }

    protected void Tap(Vector2 point)
    {
        Press(point);
        Release();
    }

    /// <summary>The player presses a key, and it is up again.</summary>
    /// <param name="key">The key.</param>
    /// <param name="pause">Seconds that the frame behind the press lasts.</param>
    protected void Type(Key key, float pause = Frame)
    {
        Backend.Next.Keys.Add(key);
        Step();
        Backend.Next.Keys.Clear();
        Step(pause);
    }

    protected static T Make<T>(string name = "object", SceneObject? parent = null)
        where T : Component, new() => new SceneObject(name, parent).AddComponent<T>();
}
