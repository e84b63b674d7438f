using System.Collections;
using Velmora.Engine.Sound;
using Velmora.Engine.Tasks;

namespace Velmora.Audio;

/// <summary>The channels that share a volume. A channel leaves the group as soon as it begins to end.</summary>
public sealed class AudioGroup : Component
{
    private readonly List<AudioChannel> channels = [];

    /// <summary>The names are also those of the mixer's groups.</summary>
    public enum GroupType
    {
        Master,
        BGM,
        SFX,
        VOICE,
        MOVIE,
    }

    public GroupType Type { get; set; }

    /// <summary>What the group's sounds go through.</summary>
    public MixerGroup? Output { get; set; }

    /// <summary>The oldest channel of a name.</summary>
    public AudioChannel? GetChannel(string name) => channels.Find(channel => channel.Name == name);

    /// <summary>Makes a channel that does not play yet.</summary>
    public AudioChannel CreateChannel(string name, AudioClip? clip)
    {
        AudioSource source = SceneObject.AddComponent<AudioSource>();
        source.Clip = clip;
        source.Group = Output;
        var channel = new AudioChannel(name, source);
        channels.Add(channel);
        return channel;
    }

    /// <summary>Stops one channel; one that has ended stays as it is.</summary>
    public void Stop(AudioChannel channel, float fadeTime)
    {
        if (channels.Remove(channel))
            channel.End(fadeTime);
    }

    /// <summary>Stops all channels of a name, or all.</summary>
    public void Stop(string? name, float fadeTime)
    {
        foreach (AudioChannel channel in channels.Where(channel => name is null || channel.Name == name).ToArray())
            Stop(channel, fadeTime);
    }

    public void StopDelay(AudioChannel channel, float delay, float fadeTime)
    {
        StartTask(StopLater());

        IEnumerator StopLater()
        {
            yield return Wait.Seconds(delay);
            Stop(channel, fadeTime);
        }
    }

    public void Mute(bool isMuted) => channels.ForEach(channel => channel.Source.Mute = isMuted);

    /// <summary>Lets channels go whose sound has come to its end.</summary>
    protected override void OnLateFrame()
    {
        for (int i = channels.Count - 1; i >= 0; i--)
        {
            if (channels[i].HasEnded)
                Stop(channels[i], 0);
        }
    }
}
