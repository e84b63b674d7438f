namespace Velmora.UI.Avatar;

/// <summary>How far a player has come with the choice. The partner's game sees it, but perhaps not each step.</summary>
public enum SyncState
{
    /// <summary>Looks at the characters.</summary>
    Ready = 0,

    /// <summary>Wants to be one of them.</summary>
    Sync = 1,

    /// <summary>Has seen whom the partner wants to be; chooses a look, or a name.</summary>
    SyncCompleted = 2,

    /// <summary>Has chosen everything.</summary>
    Named = 3,

    /// <summary>Is content with both.</summary>
    FinalDecision = 4,

    /// <summary>Has told the server, and goes back only after a partner who thought again too late to be seen.</summary>
    CharaChoiceReqComp = 5,
}
