namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>Where a player goes from the place where players meet, or why it goes nowhere.</summary>
public enum MatchingSceneState
{
    None = 0,
    SyncStart = 1,
    GotoAvatar = 2,
    GotoTitle = 3,
    GotoRestartEpisode = 4,
    VersionErrorSelf = 5,
    VersionErrorPartner = 6,
    VersionErrorAll = 7,
}
