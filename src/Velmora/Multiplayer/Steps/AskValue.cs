namespace Velmora.Multiplayer.Steps;

/// <summary>What a player wants to do outside the script, for which both have to ask.</summary>
public sealed record AskValue
{
    public static AskValue None { get; } = new();

    /// <summary>Counts how often the player has asked.</summary>
    public int Attempt { get; init; }

    /// <summary>What is asked for; it stays when the player gives up.</summary>
    public int Wish { get; init; }

    /// <summary>The player still waits for the partner.</summary>
    public bool IsOpen { get; init; }

    /// <summary>The partner's attempt that this player agreed to. It holds as long as the partner waits.</summary>
    public int Accepted { get; init; }

    /// <summary>The own attempt in which that was.</summary>
    public int AcceptedIn { get; init; }
}
