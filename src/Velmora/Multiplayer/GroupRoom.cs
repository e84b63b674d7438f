namespace Velmora.Multiplayer;

/// <summary>The room that two players share.</summary>
public sealed class GroupRoom
{
    /// <summary>The story's package, an underscore, and the digits that the players tell each other.</summary>
    public string Name { get; set; } = "";

    /// <summary>The players by nickname.</summary>
    public OrderedDictionary<string, GroupPlayer> Players { get; } = new(StringComparer.Ordinal);

    public GroupPlayer? LocalPlayer { get; set; }

    /// <summary>The number under which the server keeps what the two play together.</summary>
    public int PlayerId { get; set; }
}
