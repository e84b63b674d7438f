using Velmora.Engine.Sound;
using Velmora.Engine.Tweens;

namespace Velmora.Audio;

/// <summary>One playing of one sound, by a name that others can share. It ends with the sound or when it is stopped.</summary>
public sealed class AudioChannel(string name, AudioSource source)
{
    /// <summary>A sound that ended needs a moment to die away before its source leaves.</summary>
    private const float RestAfterEnd = 0.1f;

    private Tween? fade;

    public string Name => name;

    public AudioSource Source => source;

    /// <summary>True once nothing plays any more that could be heard again.</summary>
    public bool HasEnded => source.Clip is not null && !source.IsPlaying;

    public void FadeIn(float seconds)
    {
        source.Volume = 0;
        fade = Tween.Value(source.SceneObject, 0, 1, seconds, SetVolume);
    }

    /// <summary>Lets the sound fade from its present volume, and leaves.</summary>
    public void End(float fadeTime)
    {
        fade?.Stop();
        if (fadeTime > 0)
            Tween.Value(source.SceneObject, source.Volume, 0, fadeTime, SetVolume, Leave);
        else
            Leave();
    }

    private void SetVolume(float volume)
    {
        if (source.Alive() is not null)
            source.Volume = volume;
    }

    private void Leave()
    {
        source.Stop();
        source.Destroy(RestAfterEnd);
    }
}
