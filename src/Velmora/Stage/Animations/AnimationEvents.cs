using System.Collections;
using System.Globalization;
using Velmora.Engine.Sound;
using Velmora.Engine.Tasks;

namespace Velmora.Stage.Animations;

/// <summary>What clips can call: a method of another object, or a sound. The parts of their texts are parted by ";".</summary>
public sealed class AnimationEvents : Component
{
    private AudioSource? audioSource;

    /// <summary>The sounds that can be named.</summary>
    public AudioClip[] SFXs { get; set; } = [];

    /// <summary>Calls a method of an object with a text: "Door;Open;fast".</summary>
    public void CallFunc(string data)
    {
        string[] parts = data.Split(';');
        string? method = parts.ElementAtOrDefault(1);
        string? parameter = parts.ElementAtOrDefault(2);
        Log.Info($"Animation event - data:{data} goName:{parts[0]} functionName:{method} param:{parameter}");
        if (!string.IsNullOrEmpty(method))
            Scenes.FindObject(parts[0])?.SendMessage(method, parameter);
    }

    /// <summary>Plays a sound, perhaps several times with some seconds between: "Bell;3;0.5".</summary>
    public void PlaySound(string data)
    {
        string[] parts = data.Split(';');
        int amount = int.Parse(parts.ElementAtOrDefault(1) ?? "1", CultureInfo.InvariantCulture);
        float seconds = float.Parse(parts.ElementAtOrDefault(2) ?? "1", CultureInfo.InvariantCulture);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"AE - data:{data} - clip:{parts[0]} - amount:{amount} - time:{seconds}"));
        if (Array.Find(SFXs, clip => clip.Name == parts[0]) is { } sound)
            StartTask(PlaySound(sound, amount, seconds));
    }

    protected override void OnWake() => audioSource = SceneObject.GetComponent<AudioSource>();

    private IEnumerator PlaySound(AudioClip clip, int amount, float secsInterval)
    {
        for (; amount >= 1; amount--)
        {
            audioSource?.PlayOneShot(clip);
            yield return Wait.Seconds(secsInterval);
            yield return Wait.EndOfFrame;
        }
    }
}
