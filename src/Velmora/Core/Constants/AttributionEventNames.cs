namespace Velmora.Core.Constants;

/// <summary>Events that the install-attribution service is told of.</summary>
public static class AttributionEventNames
{
    public const string FirstPlay = "g_first_play_game";
    public const string Login = "af_login";
    public const string ChapterCompleted = "g_chapter_completed";
    public const string EpisodeCompleted = "g_episode_completed";
    public const string FirstMatching = "g_first_matching";
}
