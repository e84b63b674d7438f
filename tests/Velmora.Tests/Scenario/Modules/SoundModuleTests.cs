using Velmora.Engine.Sound;
using Velmora.Engine.Tests.Sound;
using Velmora.Scenario;

namespace Velmora.Tests.Scenario.Modules;

public sealed class SoundModuleTests : ModuleTest
{
    public SoundModuleTests()
    {
        foreach (string name in new[] { "storm", "calm", "sea", "bell", "hello" })
            Files.Write(name, TestSound.Wav([.. Enumerable.Repeat(0.25f, TestSound.Rate)]));
    }

    [Fact]
    public void Music_and_ambient_sound_last_until_the_script_names_others()
    {
        Play("""
            bgm(storm)
            bgm_fade_time(0)
            ambient(sea)
            () All begins.
            bgm(storm)
            ambient(lost)
            () The sea falls silent.
            bgm(calm)
            () Other music.
            bgm
            () None.
            """);
        AudioSource storm = Sources().First();
        Assert.Equal(["BGM storm", "SFX sea"], Playing());
        Assert.Equal(1, storm.Volume);

        Tap();
        Assert.Equal(["BGM storm"], Playing());
        Assert.Same(storm, Sources().First());

        Tap();
        Assert.Equal(["BGM calm"], Playing());
        Tap();
        Assert.Empty(Playing());
    }

    [Fact]
    public void Effects_and_voices_play_once()
    {
        Play("""
            bgm(calm)
            se(bell)
            se(bell)
            voice(hello)
            () All at once.
            se_stop
            se(storm)
            () One other.
            voice_stop
            () The end of the voices silences the music too.
            """);
        Assert.Equal(["BGM calm", "SFX bell", "SFX bell", "VOICE hello"], Playing());
        Tap();
        Assert.Equal(["BGM calm", "SFX storm", "VOICE hello"], Playing());
        Tap();
        Assert.Equal(["SFX storm"], Playing());

        // So it does when the scene is restored.
        SceneStateManager.ReapplyState(Thread.Engine);
        Assert.Equal(["SFX storm"], Playing());
    }

    /// <summary>The groups with the sounds that they play.</summary>
    private static IEnumerable<string> Playing() => Sources().Select(source => $"{source.Name} {source.Clip!.Name}");

    private static IEnumerable<AudioSource> Sources() => Scenes.FindAll<AudioSource>().Where(source => source.IsPlaying);
}
