/*
 * Plays, fades, mutes and stops named channels through the static audio manager and looks them up
 * again by group and name. The test framework builds this class anew for each test, so the
 * constructor gives each one its own manager before the first static call. Time moves on only with
 * Steps, while lookups show the effect of a call at once. A channel can therefore be gone for a
 * lookup while its source still exists.
 */
using Velmora.Audio;
using Velmora.Engine.Sound;
using Velmora.Engine.Tests;
using Velmora.Engine.Tests.Sound;
using static Velmora.Audio.AudioGroup.GroupType;
using static Velmora.Audio.AudioManager.PlayMode;

namespace Velmora.Tests.Audio;

/// <summary>The life of channels, frame by frame and without a sound device.</summary>
public sealed class AudioManagerTests : EngineTest
{
    private readonly AudioClip bell = TestSound.Level(0.5f, seconds: 0.25f);
    private readonly AudioClip theme = TestSound.Level(0.25f, seconds: 0.5f);

    public AudioManagerTests() => Make<AudioManager>();

    [Fact]
    public void A_channel_lives_as_long_as_its_sound_and_a_repeated_one_until_it_is_stopped()
    {
        AudioManager.Play(theme, "music", REPEAT, BGM, 0);
        AudioManager.Play(bell, "sfx", ADD, SFX, 0);
        Steps(8);
        // The quarter second of the bell is not over yet. Its channel later goes without a call to
        // Stop.
        Assert.NotNull(AudioManager.GetChannel(SFX, "sfx"));

        Steps(60);
        Assert.Null(AudioManager.GetChannel(SFX, "sfx"));
        Assert.True(AudioManager.GetChannel(BGM, "music")!.Source.IsPlaying);

        // The source is kept here because the channel cannot be found after Stop, while the source
        // itself is destroyed some frames later.
        AudioSource source = AudioManager.GetChannel(BGM, "music")!.Source;
        AudioManager.Stop(BGM, "music", 0);
        Assert.Null(AudioManager.GetChannel(BGM, "music"));
        Steps(8);
        Assert.True(source.IsDestroyed);
    }

    [Fact]
    public void Once_and_repeat_take_the_place_of_a_name_and_add_plays_beside_it()
    {
        AudioManager.Play(theme, "music", REPEAT, BGM, 0);
        AudioSource first = AudioManager.GetChannel(BGM, "music")!.Source;
        // The mode ONCE also takes over the name, and without a fade the former source is silent
        // at once.
        AudioManager.Play(bell, "music", ONCE, BGM, 0);
        Assert.False(first.IsPlaying);

        AudioSource second = AudioManager.GetChannel(BGM, "music")!.Source;
        // Two channels now share the name, and a lookup gives the older one. Playing nothing with
        // ADD leaves the others alone.
        AudioManager.Play(bell, "music", ADD, BGM, 0);
        AudioManager.Play(null, "other", ADD, BGM, 0);
        Assert.Same(second, AudioManager.GetChannel(BGM, "music")!.Source);
        Assert.True(second.IsPlaying);

        // Nothing to play silences the group, whatever the name.
        AudioManager.Play(null, "other", REPEAT, BGM, 0);
        Assert.Null(AudioManager.GetChannel(BGM, "music"));
    }

    [Fact]
    public void Each_channel_fades_by_itself_and_from_where_it_is()
    {
        AudioManager.Play(theme, "voice", ADD, VOICE, 1);
        AudioManager.Play(theme, "voice", ADD, VOICE, 1);
        AudioSource first = AudioManager.GetChannel(VOICE, "voice")!.Source;
        Steps(8);
        float reached = first.Volume;
        Assert.InRange(reached, 0.3f, 0.7f);

        AudioGroup group = Scenes.FindAll<AudioGroup>().Single(group => group.Type == VOICE);
        // The static Stop goes by name, which both channels share. The group can stop one given
        // channel, and the name then leads to the other.
        group.Stop(group.GetChannel("voice")!, 1);
        AudioSource second = group.GetChannel("voice")!.Source;
        Steps(1);
        // The fade out starts at the volume reached, not at full volume. From 0.5, for example,
        // the first frame may go down to 0.4 at most.
        Assert.InRange(first.Volume, reached * 0.8f, reached);

        Steps(16);
        Assert.InRange(first.Volume, 0, reached * 0.5f);
        // While the first fades out, the second goes on rising from about the same volume.
        Assert.InRange(second.Volume, reached, 1);
    }

    [Fact]
    public void Groups_have_volumes_of_their_own_below_that_of_all()
    {
        AudioManager.SetVolume(SFX, 0.5f);
        Assert.Equal(0.5f, AudioManager.GetVolume(SFX), 4);
        Assert.Equal(1, AudioManager.GetVolume(BGM));

        AudioManager.Play(theme, "ambient", REPEAT, SFX, 0);
        // The volume of the master works through the parent of each group in the mixer, so the
        // group's own 0.5 cannot keep the sound audible.
        AudioManager.SetVolume(Master, 0);
        Assert.Equal("Master", AudioManager.GetChannel(SFX, "ambient")!.Source.Group!.Parent!.Name);
        Steps(1);
        // Looks at the mixed samples themselves and not at a volume that was merely stored.
        Assert.All(Mixer.Main.Render(64), frame => Assert.Equal(0, frame.X));
    }

    [Fact]
    public void Muting_also_concerns_what_comes_later()
    {
        AudioManager.Play(theme, "music", REPEAT, BGM, 0);
        AudioManager.MuteAll(true);
        // This channel did not exist when everything was muted, so the manager has to remember the
        // state and pass it on to new sources.
        AudioManager.Play(theme, "ambient", REPEAT, SFX, 0);
        Assert.True(AudioManager.GetChannel(BGM, "music")!.Source.Mute);
        Assert.True(AudioManager.GetChannel(SFX, "ambient")!.Source.Mute);

        AudioManager.MuteAll(false);
        Assert.False(AudioManager.GetChannel(SFX, "ambient")!.Source.Mute);
    }

    [Fact]
    public void All_groups_but_one_can_fall_silent()
    {
        AudioManager.Play(theme, "music", REPEAT, BGM, 0);
        AudioManager.Play(theme, "ambient", REPEAT, SFX, 0);
        AudioManager.StopAllWithoutGroupType(BGM, 0.5f);

        Assert.NotNull(AudioManager.GetChannel(BGM, "music"));
        // The channel is out of reach at once, although its fade was given half a second.
        Assert.Null(AudioManager.GetChannel(SFX, "ambient"));
    }

    [Fact]
    public void The_theme_goes_on_when_it_is_asked_for_again_and_leaves_other_music_alone()
    {
        BgmController.PlayBgmOutGame();
        AudioSource source = AudioManager.GetChannel(BGM, "music")!.Source;
        BgmController.PlayBgmOutGame();
        // The same source shows that the second call did not start the theme again.
        Assert.Same(source, AudioManager.GetChannel(BGM, "music")!.Source);

        AudioManager.Play(theme, "music", REPEAT, BGM, 0);
        // Other music now holds the name "music", so stopping the theme must look at more than
        // group and name.
        BgmController.StopBgmOutGame();
        Assert.NotNull(AudioManager.GetChannel(BGM, "music"));

        BgmController.PlayBgmOutGame();
        BgmController.StopBgmOutGame();
        Assert.Null(AudioManager.GetChannel(BGM, "music"));
    }

    [Fact]
    public void The_sound_of_a_video_has_a_channel_for_as_long_as_the_video()
    {
        VideoPlayer player = Make<VideoPlayer>();
        player.ClipName = "opening";
        player.Length = 0.5f;
        AudioManager.SetVideoAudioSource(player);
        // The name of the clip becomes the name of the channel, and the player sends its sound to
        // the source of that channel.
        Assert.Same(AudioManager.GetChannel(MOVIE, "opening")!.Source, player.Output);

        // The video lasts half a second: its channel is still there after 30 frames and gone after
        // 34.
        Steps(30);
        Assert.NotNull(AudioManager.GetChannel(MOVIE, "opening"));
        Steps(4);
        Assert.Null(AudioManager.GetChannel(MOVIE, "opening"));
    }
}
