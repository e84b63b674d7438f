using Velmora.Engine;
using Velmora.Engine.Sound;

namespace Velmora.Audio;

/// <summary>The music outside the episodes: the main theme, which plays on from scene to scene.</summary>
public static class BgmController
{
    public const string MainThemeName = "bgm_maintheme";

    /// <summary>The channel that the music of the stories plays on as well.</summary>
    private const string Channel = "music";
    private const float Fade = 0.5f;

    public static bool IsPlayingMainTheme() =>
        AudioManager.GetChannel(AudioGroup.GroupType.BGM, Channel)?.Source.Clip?.Name == MainThemeName;

    public static void PlayBgmOutGame()
    {
        if (!IsPlayingMainTheme() && Resources.Load<AudioClip>(MainThemeName) is { } theme)
            AudioManager.Play(theme, Channel, AudioManager.PlayMode.REPEAT, AudioGroup.GroupType.BGM, Fade);
    }

    /// <summary>Stops the main theme; other music plays on.</summary>
    public static void StopBgmOutGame()
    {
        if (IsPlayingMainTheme())
            AudioManager.Stop(AudioGroup.GroupType.BGM, Fade);
    }
}
