/*
 * Checks when tweens hand out values, when they end, and what stops them. Most tests log the
 * values in a list and count the calls of the end callback, then move time on frame by frame with
 * Step. Durations are given in multiples of Frame, so the number of steps tells how far a tween
 * has come.
 */
using System.Numerics;
using Velmora.Engine.Tweens;

namespace Velmora.Engine.Tests.Tweens;

public sealed class TweenTests : EngineTest
{
    private readonly List<float> values = [];
    private readonly SceneObject owner;
    private int ends;

    public TweenTests() => owner = new SceneObject("owner");

    [Fact]
    public void The_first_value_is_there_at_once_and_the_last_one_exact_before_the_end()
    {
        Start(seconds: 2 * Frame, delay: 2 * Frame);
        Assert.Equal([10], values);
        // The delay takes two steps without a new value; the start value was already given when
        // the tween was made.
        Steps(2);
        Assert.Equal([10], values);
        Step();
        // One of two frames is half the time. The default curve gives 1 - 2^-5 = 0.96875 there, so
        // the value is 19.6875.
        Assert.Equal(10 + (10 * (1 - MathF.Pow(2, -5))), values[^1], 4);
        Assert.Equal(0, ends);
        Steps(3);
        Assert.Equal([20f, 1], [values[^1], ends]);
        // The values are 10, 19.6875 and 20; the steps after the end add none.
        Assert.Equal(3, values.Count);
    }

    [Fact]
    public void A_tween_rests_with_its_owner_and_leaves_with_it_without_an_end()
    {
        Start(seconds: 4 * Frame);
        Step();
        owner.IsActive = false;
        Steps(10);
        owner.IsActive = true;
        // One value came at the start and one from the single step. The ten steps at rest neither
        // add values nor use up time.
        Assert.Equal(2, values.Count);
        Step();
        Assert.Equal(3, values.Count);

        owner.Destroy();
        Steps(10);
        Assert.Equal((3, 0), (values.Count, ends));
    }

    [Fact]
    public void Tweens_stop_by_name_also_from_inside_a_step_and_keep_their_value()
    {
        Tween.Value(owner, 0, 1, 4 * Frame, StopSoon, () => ends++, "a");
        // It has the same name but another owner, so stopping "a" on the first owner must leave it
        // running.
        Tween other = Tween.Value(new SceneObject("other"), 0, 1, 4 * Frame, _ => { }, name: "a");
        Steps(2);

        Assert.False(other.IsDone);
        Steps(8);
        Assert.Equal((2, 0), (values.Count, ends));

        void StopSoon(float value)
        {
            values.Add(value);
            // The first call comes with 0 from within Tween.Value, before there is anything to
            // stop. The next call stops the tween while it is being stepped.
            if (value > 0)
                Tween.Stop(owner, "a");
        }
    }

    [Fact]
    public void A_second_punch_returns_to_where_the_first_one_began()
    {
        owner.Transform.LocalScale = new Vector3(2);
        Tween.PunchScale(owner, new Vector3(1, 1, 0), 20 * Frame);
        Steps(2);
        Assert.NotEqual(new Vector3(2), owner.Transform.LocalScale);
        // The scale is off its resting value at this moment. Taking it as the new start would
        // leave the object misshapen for good.
        Tween.PunchScale(owner, new Vector3(1, 1, 0), 20 * Frame);
        Steps(30);
        Assert.Equal(new Vector3(2), owner.Transform.LocalScale);
    }

    [Theory]
    [InlineData("inoutquad", 0.5f, 0.5f)]
    [InlineData("outexpo", 0.5f, 0.96875f)]
    [InlineData("easeInExpo", 0.5f, 0.03125f)]
    [InlineData("inOutBack", 0.5f, 0.5f)]
    [InlineData("inOutBack", 0.25f, -0.09968185f)]
    [InlineData("easeOutBack", 0.5f, 1.0876975f)]
    [InlineData("back", 0.5f, 1.0876975f)]
    [InlineData("outcubic", 1f, 1f)]
    public void Curves_go_by_name(string name, float part, float expected) => Assert.Equal(expected, Ease.Find(name)!.At(part), 5);

    private Tween Start(float seconds, float delay = 0) =>
        Tween.Value(owner, 10, 20, seconds, values.Add, () => ends++, delay: delay);
}
