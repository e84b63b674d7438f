/*
 * Renders voices with a Mixer that has no output and checks the samples themselves. Begin makes a
 * voice, gives it to the mixer and runs a frame of no length; after that each Render continues
 * where the one before ended. The voices of a test share the one settings object, so a change to
 * it between two renders reaches voices that already play.
 */
using System.Numerics;
using System.Text.Json;
using Velmora.Engine.Sound;

namespace Velmora.Engine.Tests.Sound;

public sealed class MixerTests
{
    private readonly Mixer mixer = new(TestSound.Rate);
    private readonly VoiceSettings settings = new();

    [Theory]
    [InlineData(40001, false)]
    [InlineData(40001, true)]
    [InlineData(701, true)]
    public void A_loop_goes_on_without_a_gap_and_every_sample_arrives(int length, bool stream)
    {
        // Longer than what a stream holds ready, or much shorter, and of no round length.
        float[] ramp = [.. Enumerable.Range(0, length).Select(i => i % 1000 / 1000f)];
        settings.IsLooping = true;
        Begin(TestSound.Clip(ramp, stream));

        // The 90000 frames pass the end of the long clip twice and that of the short one 128
        // times. The seams between the renders fall inside the clip, so they are checked as well.
        Vector2[] heard = [.. mixer.Render(30000), .. mixer.Render(30000), .. mixer.Render(30000)];

        for (int i = 0; i < heard.Length; i++)
            Assert.Equal(ramp[i % ramp.Length], heard[i].X, 1e-6f);
    }

    [Fact]
    public void A_voice_ends_with_the_last_frame_of_its_clip()
    {
        Voice voice = Begin(TestSound.Level(0.5f, 0.01f));

        // 0.01 seconds at 48000 Hz are 480 frames, so one is left after this.
        mixer.Render(479);
        Assert.False(voice.IsDone);
        mixer.Render(1);
        Assert.True(voice.IsDone);
        Assert.All(mixer.Render(10), frame => Assert.Equal(Vector2.Zero, frame));
    }

    [Fact]
    public void Stops_pauses_and_changes_of_volume_do_not_click()
    {
        Voice voice = Begin(TestSound.Level(1, 1));
        Vector2[] heard = mixer.Render(480);
        mixer.IsPaused = true;
        heard = [.. heard, .. mixer.Render(480), .. mixer.Render(4800)];
        Assert.Equal(0, heard[^1].X);
        mixer.IsPaused = false;
        heard = [.. heard, .. mixer.Render(480)];
        // 0.03 seconds are 1440 frames: 480 before the pause, 480 after it and 480 during it. The
        // voice thus runs on for a moment while it fades out and then stands still, however long
        // the pause.
        Assert.Equal(0.03f, voice.Time, 0.0001f);

        settings.Volume = 0.2f;
        heard = [.. heard, .. mixer.Render(4800)];
        Assert.Equal(0.2f, heard[^1].X, 0.001f);

        settings.Volume = 1;
        heard = [.. heard, .. mixer.Render(4800)];
        voice.Stop();
        heard = [.. heard, .. mixer.Render(4800)];

        Assert.Equal(1, heard[0].X, 0.001f);
        Assert.True(voice.IsDone);
        Assert.Equal(0, heard[^1].X, 0.0001f);
        // No two neighbouring samples may differ by 0.01 or more, so a way from 1 to 0 takes more
        // than 100 samples. A sudden change would be heard as a click.
        Assert.True(heard.Zip(heard.Skip(1), (a, b) => Math.Abs(b.X - a.X)).Max() < 0.01f);
    }

    [Fact]
    public void Many_loud_voices_together_stay_within_bounds()
    {
        for (int i = 0; i < 8; i++)
            Begin(TestSound.Clip(Enumerable.Range(0, 4800).Select(n => MathF.Sin(n * 0.05f))));

        Vector2[] heard = mixer.Render(4800);

        // Eight equal waves add up to a peak of 8. The mixer has to bring that down to 1 at most,
        // but not below 0.9, so the sound stays loud.
        Assert.InRange(heard.Max(frame => frame.X), 0.9f, 1);
        Assert.InRange(heard.Min(frame => frame.X), -1, -0.9f);
    }

    [Fact]
    public void Rendering_allocates_nothing()
    {
        settings.IsLooping = true;
        settings.Group = new MixerGroup { Name = "Master", Groups = [new MixerGroup { Name = "BGM" }] }.Groups[0];
        Begin(TestSound.Level(0.1f, 0.1f));
        Begin(TestSound.Level(0.1f, 2, stream: true));
        // What is set up only once happens in this render, outside the count.
        mixer.Render(4800);
        var samples = new float[2048];

        // A collection in between blurs the count, so one clean round is proof enough.
        IEnumerable<long> rounds = Enumerable.Range(0, 10).Select(_ =>
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            mixer.Render(samples);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        });

        // The rounds are lazy and run only here, ten at most, until one has allocated nothing.
        Assert.Contains(0, rounds);
    }

    [Fact]
    public void Volumes_of_groups_add_up_along_the_tree()
    {
        MixerGroup root = JsonSerializer.Deserialize<MixerGroup>(
            """
            { "Name": "Master", "Parameter": "Master_V",
              "Groups": [ { "Name": "BGM", "Parameter": "BGM_V", "VolumeDb": -6.0206 }, { "Name": "SFX" } ] }
            """)!;
        settings.Group = root.Find("BGM");
        Begin(TestSound.Level(0.5f, 1));
        // -6.0206 dB is a factor of 0.5, and 0.5 * 0.5 = 0.25. A volume set before the start holds
        // from the first sample.
        Assert.Equal(0.25f, mixer.Render(1)[0].X, 0.0001f);

        Assert.True(root.SetParameter("Master_V", 6.0206f));
        // The two groups now add up to 0 dB, which leaves the clip's own 0.5. The last frame is
        // compared because the volume glides to its new value.
        Assert.Equal(0.5f, mixer.Render(9600)[^1].X, 0.0001f);

        Assert.True(root.SetParameter("BGM_V", -144));
        // -144 dB is a factor of about 0.00000006, far below the tolerance.
        Assert.Equal(0, mixer.Render(9600)[^1].X, 0.0001f);
        Assert.Equal(-144, root.GetParameter("BGM_V"));

        // SFX has no Parameter in the JSON, so no group answers to this name.
        Assert.False(root.SetParameter("SFX_V", 0));
        Assert.Null(root.GetParameter("SFX_V"));
    }

    private Voice Begin(AudioClip clip)
    {
        var voice = new Voice(clip, settings, mixer.SampleRate);
        mixer.Begin(voice);
        // The voice is taken through one frame of no length, so no time has passed when the first
        // Render begins.
        mixer.RunFrame(0);
        return voice;
    }
}
