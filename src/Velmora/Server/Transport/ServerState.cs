namespace Velmora.Server.Transport;

/// <summary>How the game and its server stand.</summary>
public enum ServerState
{
    /// <summary>The game has not signed in yet.</summary>
    SignedOut,

    /// <summary>The server counts.</summary>
    SignedIn,

    /// <summary>The player reads on without the server.</summary>
    Left,

    /// <summary>The server is back and hears what was done without it. Until it knows all, it does not count.</summary>
    ComingBack,

    /// <summary>The server is back, but has to ask the player something before the two can go on together.</summary>
    HasToAsk,
}
