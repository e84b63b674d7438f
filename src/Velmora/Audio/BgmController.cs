using Velmora.Engine.Sound;

namespace Velmora.Audio;

/// <summary>The theme that plays outside stories.</summary>
public static class BgmController
{
    public const string MainThemeName = "bgm_maintheme";

    /// <summary>The channel of all music, so that a story's first takes the place of the theme.</summary>
    public const string Channel = "music";

    private const float FadeTime = 0.5f;

    public static bool IsPlayingMainTheme() =>
        AudioManager.GetChannel(AudioGroup.GroupType.BGM, Channel)?.Source.Clip?.Name == MainThemeName;

    /// <summary>Begins the theme, unless it plays already.</summary>
    public static void PlayBgmOutGame()
    {
        if (!IsPlayingMainTheme() && Resources.Load<AudioClip>(MainThemeName) is { } theme)
            AudioManager.Play(theme, Channel, AudioManager.PlayMode.REPEAT, AudioGroup.GroupType.BGM, FadeTime);
    }

    /// <summary>Ends the theme; any other music goes on.</summary>
    public static void StopBgmOutGame()
    {
        if (IsPlayingMainTheme())
            AudioManager.Stop(AudioGroup.GroupType.BGM, FadeTime);
    }
}
