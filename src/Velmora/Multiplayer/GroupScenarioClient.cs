namespace Velmora.Multiplayer;

/// <summary>A session of two-player play.</summary>
public sealed class GroupScenarioClient
{
    public GroupRoom? Room { get; set; }

    public GroupPlayer? LocalPlayer => Room?.LocalPlayer;

    /// <summary>True for the one of the two players who speaks to the server for both.</summary>
    public bool IsLocalPlayerMaster { get; set; }

    /// <summary>Whether a condition holds on the flags of any player of the room.</summary>
    public bool AnyConditionalExpressions(string condition) =>
        Room?.Players.Values.Any(player => player.ChapterFlags.Check(condition, player.EndFlags)) ?? false;
}
