/*
 * Drives an AudioSource frame by frame with Step and Steps and looks at what Mixer.Main lets
 * sound. The constructor connects a Listener as output, which renders the length of each advance
 * and adds it to heard, so heard[^1] is the newest sample. Time passes with the steps alone, which
 * makes positions exact enough to compute.
 */
using System.Numerics;
using Velmora.Engine.Sound;

namespace Velmora.Engine.Tests.Sound;

public sealed class AudioSourceTests : EngineTest
{
    private readonly AudioSource source = Make<AudioSource>();
    private readonly List<Vector2> heard = [];

    public AudioSourceTests() => Mixer.Main.Connect(new Listener(Mixer.Main, heard));

    [Fact]
    public void A_source_plays_from_the_call_until_the_natural_end()
    {
        source.Clip = TestSound.Level(0.5f, 4 * Frame);
        source.Play();
        Assert.True(source.IsPlaying);

        Steps(4);
        Assert.True(source.IsPlaying);
        // After four steps three frames have sounded. The fifth step brings the fourth frame and
        // with it the end of the clip.
        Assert.Equal(3 * Frame, source.Time, 0.001f);
        Step();
        Assert.False(source.IsPlaying);

        source.Loop = true;
        source.Play();
        Steps(40);
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void What_is_said_in_the_frame_of_the_call_holds_from_the_first_sample()
    {
        source.Clip = TestSound.Level(1, 1);
        source.Play();
        // Set after Play, but no sample may sound at the former volume, not even as a fade.
        source.Volume = 0;

        Steps(4);
        Assert.All(heard, frame => Assert.Equal(0, frame.X));
    }

    [Fact]
    public void A_muted_source_runs_on_and_is_heard_again_where_it_has_got_to()
    {
        // The clip climbs from 0 to 1 within one second, so the value of a sample tells its
        // position in seconds.
        source.Clip = TestSound.Clip(Enumerable.Range(0, TestSound.Rate).Select(i => (float)i / TestSound.Rate));
        source.Mute = true;
        source.Play();
        Steps(33);
        Assert.All(heard, frame => Assert.Equal(0, frame.X));

        source.Mute = false;
        Steps(16);
        // 33 + 16 = 49 steps let 48 frames of 1/64 second sound, which is 0.75. Had the source
        // stood still while muted, the value would be near 0.25.
        Assert.Equal(0.75f, heard[^1].X, 0.001f);
    }

    [Fact]
    public void One_shots_sound_beside_the_clip_and_end_with_the_source()
    {
        source.Clip = TestSound.Level(0.25f, 1);
        source.Play();
        source.PlayOneShot(TestSound.Level(0.5f, 1), 0.5f);
        source.PlayOneShot(TestSound.Level(0.125f, 1));
        Steps(2);
        // The clip and both one-shots add up: 0.25 + 0.5 * 0.5 + 0.125 = 0.625.
        Assert.Equal(0.625f, heard[^1].X, 0.001f);

        source.SceneObject.IsActive = false;
        Assert.False(source.IsPlaying);
        Steps(20);
        Assert.Equal(0, heard[^1].X);

        // Play does nothing on an object that is not active.
        source.Play();
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_jump_in_time_and_another_clip_take_effect_while_playing()
    {
        source.Clip = TestSound.Clip(Enumerable.Range(0, TestSound.Rate).Select(i => (float)i / TestSound.Rate), stream: true);
        source.Play();
        Steps(2);
        source.Time = 0.5f;
        Steps(17);
        // 17 steps after the jump let 16 frames sound: 0.5 + 16 / 64 = 0.75.
        Assert.Equal(0.75f, heard[^1].X, 0.001f);
        Assert.Equal(0.75f, source.Time, 0.001f);

        source.Clip = TestSound.Level(1, 1);
        // Another clip ends the playing, and it does not start by itself.
        Assert.False(source.IsPlaying);
    }

    /// <summary>Keeps what the frames let sound.</summary>
    private sealed class Listener(Mixer mixer, List<Vector2> heard) : IAudioOutput
    {
        public void Advance(double seconds) => heard.AddRange(mixer.Render((int)(seconds * mixer.SampleRate)));

        public void Dispose()
        {
        }
    }
}
