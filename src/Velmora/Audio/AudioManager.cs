using Velmora.Engine.Sound;

namespace Velmora.Audio;

/// <summary>
/// Plays all sounds of the game on channels, which callers name as they like, in groups that have a volume of their own.
/// Volumes run from 0 to 1.
/// </summary>
public sealed class AudioManager : SingletonComponent<AudioManager>
{
    private const float ShortestFade = 0.001f;

    private readonly List<AudioGroup> groups = [];
    private MixerGroup? mixer;
    private bool isMuted;

    public enum PlayMode
    {
        /// <summary>In place of what the channel plays.</summary>
        ONCE,

        /// <summary>In place of what the channel plays, over and over.</summary>
        REPEAT,

        /// <summary>Beside what the channel plays.</summary>
        ADD,
    }

    /// <summary>Plays a sound. No sound silences the whole group, unless it was to be added.</summary>
    public static void Play(AudioClip? clip, string channelName, PlayMode mode, AudioGroup.GroupType groupType, float fadeTime)
    {
        Log.Info($"AudioManager.Play {channelName} {mode} {groupType} {fadeTime}");
        if (FindInstance() is not { } manager)
            return;

        if (manager.FindGroup(groupType) is not { } group)
        {
            Log.Error($"Audio group {groupType} not found");
            return;
        }

        if (mode is not PlayMode.ADD)
            group.Stop(clip is null ? null : channelName, 0);

        if (clip is null)
            return;

        AudioChannel channel = group.CreateChannel(channelName, clip);
        channel.Source.Loop = mode is PlayMode.REPEAT;
        channel.Source.Mute = manager.isMuted;
        channel.Source.Play();
        if (fadeTime > ShortestFade)
            channel.FadeIn(fadeTime);
    }

    /// <summary>Stops all channels of a name.</summary>
    public static void Stop(AudioGroup.GroupType groupType, string channelName, float fadeTime) =>
        FindInstance()?.FindGroup(groupType)?.Stop(channelName, fadeTime);

    public static void Stop(AudioGroup.GroupType groupType, float fadeTime) =>
        FindInstance()?.FindGroup(groupType)?.Stop(name: null, fadeTime);

    public static void StopAll(float fadeTime) => FindInstance()?.groups.ForEach(group => group.Stop(name: null, fadeTime));

    public static void StopAllWithoutGroupType(AudioGroup.GroupType groupType, float fadeTime) =>
        FindInstance()?.groups.Where(group => group.Type != groupType).ForEach(group => group.Stop(name: null, fadeTime));

    /// <summary>The oldest channel of a name that is not ending.</summary>
    public static AudioChannel? GetChannel(AudioGroup.GroupType groupType, string channelName) =>
        FindInstance()?.FindGroup(groupType)?.GetChannel(channelName);

    /// <summary>The volume of a group.</summary>
    public static float GetVolume(AudioGroup.GroupType groupType) =>
        DecibelToLinear(FindInstance()?.mixer?.GetParameter(ParameterOf(groupType)) ?? 0);

    public static void SetVolume(AudioGroup.GroupType groupType, float volume) =>
        FindInstance()?.mixer?.SetParameter(ParameterOf(groupType), LinearToDecibel(volume));

    /// <summary>The volume of a channel within its group; 0 without one.</summary>
    public static float GetVolume(string channelName, AudioGroup.GroupType groupType) =>
        GetChannel(groupType, channelName)?.Source.Volume ?? 0;

    public static void SetVolume(string channelName, AudioGroup.GroupType groupType, float volume)
    {
        if (GetChannel(groupType, channelName) is { } channel)
            channel.Source.Volume = volume;
    }

    public static float LinearToDecibel(float volume) => volume == 0 ? MixerGroup.SilentDb : 20 * MathF.Log10(volume);

    public static float DecibelToLinear(float decibels) => MathF.Pow(10, decibels / 20);

    /// <summary>Silences everything that plays and will play; all runs on unheard.</summary>
    public static void MuteAll(bool mute)
    {
        if (FindInstance() is not { } manager)
            return;

        manager.isMuted = mute;
        manager.groups.ForEach(group => group.Mute(mute));
    }

    public static bool GetMute() => FindInstance()?.isMuted ?? false;

    /// <summary>Lets the sound of a video come from a channel that lasts as long as the video.</summary>
    public static void SetVideoAudioSource(VideoPlayer player)
    {
        if (player.ClipName is not { } name || FindInstance() is not { } manager || manager.FindGroup(AudioGroup.GroupType.MOVIE) is not { } group)
            return;

        AudioChannel channel = group.CreateChannel(name, clip: null);
        channel.Source.Mute = manager.isMuted;
        player.Output = channel.Source;
        group.StopDelay(channel, player.Length, 0);
    }

    protected override void OnWake()
    {
        if (!ClaimInstance())
            return;

        mixer = Resources.Load<MixerGroup>("AudioMixer/Default");
        foreach (AudioGroup.GroupType type in Enum.GetValues<AudioGroup.GroupType>())
        {
            AudioGroup group = SceneObject.AddChildWithComponent<AudioGroup>(type.ToString());
            group.Type = type;
            group.Output = mixer?.Find(group.Name);
            groups.Add(group);
        }
    }

    private static string ParameterOf(AudioGroup.GroupType type) => $"{type}_V";

    private AudioGroup? FindGroup(AudioGroup.GroupType type) => groups.Find(group => group.Type == type);
}
