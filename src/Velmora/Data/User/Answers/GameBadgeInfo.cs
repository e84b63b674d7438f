using Velmora.Wire;

namespace Velmora.Data.User.Answers;

/// <summary>The mark that the mini-games have in the header of an episode.</summary>
public sealed class GameBadgeInfo
{
    public string? Game { get; set; } = "";

    public bool Badge { get; set; }

    /// <summary>Without a game there is nothing to mark.</summary>
    public bool IsShown => Badge && !string.IsNullOrEmpty(Game);

    public static GameBadgeInfo Unpack(WireValue value) => !value.IsMap ? new GameBadgeInfo() : new()
    {
        Game = value.Find("game") is { } game ? game.AsText() : "",
        Badge = value.BoolAt("badge"),
    };
}
