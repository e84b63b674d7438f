using Velmora.Engine.Objects;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Sound;

/// <summary>A component that plays sounds: one clip of its own, and any number of others beside it.</summary>
public sealed class AudioSource : Component
{
    private readonly VoiceSettings settings = new();
    private AudioClip? clip;
    private Voice? voice;

    /// <summary>What <see cref="Play"/> plays; another clip ends the playing of this one.</summary>
    public AudioClip? Clip
    {
        get => clip;
        set
        {
            if (clip == value)
                return;

            StopOwn();
            clip = value;
        }
    }

    /// <summary>Whether the clip begins again at its end.</summary>
    public bool Loop
    {
        get => settings.IsLooping;
        set => settings.IsLooping = value;
    }

    /// <summary>How loud everything from this source is; 1 leaves it as it is.</summary>
    public float Volume
    {
        get => settings.Volume;
        set => settings.Volume = Math.Max(0, value);
    }

    /// <summary>Silences the source while its sounds run on.</summary>
    public bool Mute
    {
        get => settings.IsMuted;
        set => settings.IsMuted = value;
    }

    /// <summary>The group whose volume also acts on this source.</summary>
    public MixerGroup? Group
    {
        get => settings.Group;
        set => settings.Group = value;
    }

    /// <summary>True from <see cref="Play"/> until the clip's natural end or <see cref="Stop"/>.</summary>
    public bool IsPlaying => voice is { IsDone: false };

    /// <summary>Where in the clip the source is, in seconds. Setting it while the clip plays jumps there.</summary>
    [Transient]
    public float Time
    {
        get => IsPlaying ? voice!.Time : 0;
        set
        {
            if (IsPlaying)
                PlayFrom(value);
        }
    }

    /// <summary>Plays the clip from its start, also when it is playing already.</summary>
    public void Play() => PlayFrom(0);

    /// <summary>Plays another clip once beside whatever the source plays.</summary>
    public void PlayOneShot(AudioClip? sound, float volume = 1)
    {
        if (sound is not null && CanPlay())
            Mixer.Main.Begin(new Voice(sound, settings, Mixer.Main.SampleRate, volume, canLoop: false));
    }

    /// <summary>Ends everything that the source plays.</summary>
    public void Stop()
    {
        Mixer.Main.Stop(settings);
        voice = null;
    }

    protected override void OnDisabled() => Stop();

    private void PlayFrom(float time)
    {
        StopOwn();
        if (clip is null || !CanPlay())
            return;

        long start = Math.Clamp((long)(time * clip.SampleRate), 0, Math.Max(0, clip.FrameCount - 1));
        voice = new Voice(clip, settings, Mixer.Main.SampleRate, start: start);
        Mixer.Main.Begin(voice);
    }

    private void StopOwn()
    {
        voice?.Stop();
        voice = null;
    }

    private bool CanPlay()
    {
        if (IsActiveAndEnabled)
            return true;

        Log.Warning($"{this} is switched off and plays nothing.");
        return false;
    }
}
