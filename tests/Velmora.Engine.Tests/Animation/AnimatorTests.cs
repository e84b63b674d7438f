/*
 * Checks the animator against one small table of states, and curves and the messages for faulty
 * markup by themselves. xUnit makes a new instance for each case, so the constructor's scene,
 * animator and listener start fresh. A test starts a state or sets a parameter, runs frames
 * through Step and the Play helper, then compares the node's transform, the state or the texts
 * heard.
 */
using System.Numerics;
using Velmora.Engine.Animation;
using Velmora.Engine.Templates;
using Velmora.Engine.Tweens;

namespace Velmora.Engine.Tests.Animation;

public sealed class AnimatorTests : EngineTest
{
    private const float Second = 1;

    private readonly SceneObject node;
    private readonly Animator animator;
    private readonly List<string> heard;

    public AnimatorTests()
    {
        node = new SceneObject("menu");
        heard = node.AddComponent<EventListener>().Heard;
        // The node sits in Holder, and Holder in Frame, so the path "Holder/Frame" is read upwards
        // from the node and turns an ancestor.
        new SceneObject("Frame", new SceneObject("Holder", node));
        // The "from" of "rest" limits its "!active" to the way out of "active". Otherwise that
        // condition, true while the switch is unset, would also pull "open" or "tapped" back.
        animator = new Animator
        {
            States = AnimatorStates.Parse("""
                <States>
                  <State name="rest" when="!active" from="active" />
                  <State name="open" speed="Speed">
                    <Move scale="0: 0; 2: 1" at="0: 0 0; 2: 10 20" />
                    <Move of="Holder/Frame" angle="0: 0; 2: 90 inQuad" />
                    <Event at="0" call="OnEvent" text="start" />
                    <Event at="2" call="OnEvent" text="end" />
                  </State>
                  <State name="round" loop="true">
                    <Move at="0: 0 0; 2: 8 0" />
                    <Event at="1" call="OnEvent" text="half" />
                  </State>
                  <State name="out" next="stop"><Move scale="0: 1; 1: 0" /></State>
                  <State name="stop" />
                  <State name="active" when="active" />
                  <State name="tapped" when="tap" next="rest"><Move scale="0: 1; 1: 2" /></State>
                </States>
                """, "Animations/Menu.xml"),
        };
        node.AddComponent(animator);
    }

    [Fact]
    public void A_state_plays_forward_and_backward_beyond_its_ends()
    {
        animator.Play("open");
        // Play poses the node before a frame has run. Scale 0 touches X and Y only, so Z stays 1.
        Assert.Equal(Vector3.UnitZ, node.Transform.LocalScale);
        Step(0);
        // "Speed" is still unset and counts as 1: one second is half of the state.
        Play(Second);
        Assert.Equal(new Vector3(0.5f, 0.5f, 1), node.Transform.LocalScale);
        Assert.Equal(new Vector3(5, 10, 0), node.Transform.LocalPosition);
        // inQuad squares the progress, so halfway gives 0.25 * 90 = 22.5 degrees.
        Assert.Equal(22.5f, node.FindPath("Holder/Frame")!.Transform.LocalAngle, 3);

        Play(2 * Second);
        // The time runs on, 3 s / 2 s = 1.5, while the movements hold their last values.
        Assert.Equal(1.5f, animator.NormalizedTime);
        Assert.Equal(Vector3.One, node.Transform.LocalScale);

        animator.SetFloat("Speed", -1);
        // Backwards from the end, 1 - 3 / 2 = -0.5. The event at the starting point counts too,
        // hence the second "end" before "start".
        animator.Play("open", 1);
        Step(0);
        Play(3 * Second);
        Assert.Equal(-0.5f, animator.NormalizedTime);
        Assert.Equal(["start", "end", "end", "start"], heard);
    }

    [Fact]
    public void A_loop_repeats_its_movements_and_events()
    {
        animator.Play("round");
        Step(0);
        Play(5 * Second);
        Assert.Equal(2.5f, animator.NormalizedTime);
        // Two and a half rounds leave X halfway to 8. The event falls on seconds 1, 3 and 5, the
        // last in the final frame.
        Assert.Equal(4, node.Transform.LocalPosition.X, 4);
        Assert.Equal(["half", "half", "half"], heard);
    }

    [Fact]
    public void A_state_passes_into_the_next_and_a_missing_one_counts_as_finished()
    {
        animator.Play("Base Layer.out");
        Assert.True(animator.IsIn("Base Layer.out"));
        Step(0);
        Play(Second);
        Assert.True(animator.IsIn("Base Layer.stop"));
        // "stop" moves nothing, so the scale that "out" ended with remains; having no length, it
        // is at time 1 at once.
        Assert.Equal(Vector3.UnitZ, node.Transform.LocalScale);
        Assert.Equal(1, animator.NormalizedTime);

        // An unknown name throws nothing and still becomes the current state.
        animator.Play("nowhere");
        Assert.Equal(("nowhere", 1f), (animator.StateName, animator.NormalizedTime));
    }

    [Fact]
    public void Switches_and_triggers_change_the_state()
    {
        Assert.Equal("rest", animator.StateName);
        animator.SetBool("active", true);
        Step();
        Assert.Equal("active", animator.StateName);
        animator.SetBool("active", false);
        Step();
        Assert.Equal("rest", animator.StateName);

        animator.SetTrigger("tap");
        Step();
        Assert.Equal("tapped", animator.StateName);
        Play(Second);
        Assert.Equal("rest", animator.StateName);
    }

    [Fact]
    public void A_disabled_animator_leaves_everything_as_it_is()
    {
        animator.Play("open", 0.5f);
        animator.Enabled = false;
        // The start at 0.5 has already posed the node; if enabled, this second would take it on to
        // (10, 20).
        Play(Second);
        Assert.Equal(new Vector3(5, 10, 0), node.Transform.LocalPosition);
    }

    [Theory]
    [InlineData("<State name='a' nxt='b' />", "'State' has no 'nxt'. Did you mean 'next'?")]
    [InlineData("<State name='aa' next='ab' />", "There is no state 'ab'. Did you mean 'aa'?")]
    [InlineData("<State name='a' loop='yes' />", "'yes' should be true or false.")]
    [InlineData("<State name='a'><Move scal='0: 1' /></State>", "'Move' has no 'scal'. Did you mean 'scale'?")]
    [InlineData("<State name='a'><Move scale='0; 1' /></State>", "'0' should be a time and a value, as in '0.25: 1'.")]
    public void A_mistake_is_told_with_file_and_line(string state, string message)
    {
        var error = Assert.Throws<TemplateException>(() => AnimatorStates.Parse($"<States>\n{state}</States>", "Animations/Menu.xml"));
        Assert.Equal($"Animations/Menu.xml:2: {message}", error.Message);
    }

    [Theory]
    [InlineData(-1, 0)]
    [InlineData(1, 1.25f)]
    [InlineData(2.5f, 2)]
    [InlineData(3.5f, 4)]
    [InlineData(9, 4)]
    public void Curves_follow_slopes_jumps_and_named_ways(float time, float expected)
    {
        // The keys are out of order and still work by time. At 1, slopes 1 and 0 over two seconds
        // give 0.25 + 1 = 1.25. The infinite slope holds 2 until the key at 3, and the end values
        // hold outside the keys.
        var curve = new Curve(
            new CurveKey(4, 4, Ease: Ease.OutExpo),
            new CurveKey(0, 0, OutSlope: 1),
            new CurveKey(2, 2, InSlope: 0, OutSlope: float.PositiveInfinity),
            new CurveKey(3, 4));
        Assert.Equal(expected, curve.At(time), 4);
    }

    /// <summary>Runs frames of a quarter of a second each.</summary>
    private void Play(float seconds)
    {
        // The cast drops a remainder below a quarter: 0.3 s runs one frame. Quarters add up
        // exactly in binary, which the exact comparisons of times need.
        int frames = (int)(seconds * 4);
        for (int i = 0; i < frames; i++)
            Step(0.25f);
    }

    private sealed class EventListener : Component
    {
        public List<string> Heard { get; } = [];

        /// <summary>
        /// Reached by its name, which the events in the markup give as "call".
        /// </summary>
        private void OnEvent(string text) => Heard.Add(text);
    }
}
