/*
 * Checks that the listeners of a BoundEvent do not disturb each other when one fails, removes
 * itself or is destroyed. Each test adds listeners, calls Raise and compares what was heard.
 */
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.Tests.UI.Events;

public sealed class BoundEventTests : EngineTest
{
    private readonly List<string> heard = [];

    [Fact]
    public void A_failing_listener_takes_nothing_from_the_others()
    {
        var pressed = new BoundEvent<int>();
        pressed.Bind(value => heard.Add($"bound {value}"));
        pressed.Add(_ => throw new InvalidOperationException("one listener fails"));
        pressed.Add(value => heard.Add($"added {value}"));

        // The exception must not leave Raise, or the test would end here. It must not keep the
        // listener after it from being called either.
        pressed.Raise(7);

        Assert.Equal(["bound 7", "added 7"], heard);
    }

    [Fact]
    public void A_listener_that_removes_itself_takes_nothing_from_the_others()
    {
        var pressed = new BoundEvent();
        pressed.Add(HearOnce);
        pressed.Add(() => heard.Add("other"));

        pressed.Raise();
        pressed.Raise();

        Assert.Equal(["once", "other", "other"], heard);

        void HearOnce()
        {
            heard.Add("once");
            // This changes the list of listeners while Raise goes through it. The one behind must
            // neither be skipped in this round nor be lost in the next.
            pressed.Remove(HearOnce);
        }
    }

    [Fact]
    public void A_destroyed_component_hears_nothing_more()
    {
        var pressed = new BoundEvent();
        Listener listener = Make<Listener>();
        pressed.Add(listener.Hear);
        pressed.Raise();

        listener.SceneObject.Destroy();
        // The event still holds the method of the destroyed component and has to pass it over. The
        // count stays at the one call from before.
        pressed.Raise();

        Assert.Equal(1, listener.Count);
    }

    private sealed class Listener : Component
    {
        public int Count { get; private set; }

        public void Hear() => Count++;
    }
}
