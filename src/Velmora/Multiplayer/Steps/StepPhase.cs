namespace Velmora.Multiplayer.Steps;

/// <summary>How far a player is in a common step. Each kind of step goes through its phases in this order.</summary>
public enum StepPhase
{
    None = 0,

    // Two games begin together.
    Beginning,
    Begun,

    // A common point of the script, or a choice that is about to be repeated.
    Syncing,
    Synced,

    // A choice.
    Start,
    Answered,
    Judged,
    Paid,
    ReadyExecute,

    // A challenge.
    Init,
    CountDown,
    Play,
    SyncResult,
    Result,
    End,

    // A dial lock.
    Open,
    Input,
    Solved,
    Close,

    // The end of a chapter.
    Ready,
    Saved,
    SendClearAPI,
    SelectedScenario,
}
