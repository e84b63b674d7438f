using Velmora.Engine.Sound;

namespace Velmora.Audio;

/// <summary>
/// Plays the sounds of the interface, <c>content/Sounds/Interface</c>. On an object with an animator it plays those that the
/// animation's events ask for.
/// </summary>
public sealed class InterfaceSound : Component
{
    private const string Channel = "ui_se";

    public static void Play(string name) => AudioManager.Play(
        Resources.Load<AudioClip>("Interface/" + name), Channel, AudioManager.PlayMode.ADD, AudioGroup.GroupType.SFX, 0);

    private void PlaySound(string name) => Play(name);
}
