namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>What a player makes of the two choices.</summary>
public enum ChoiceJudgeResult
{
    None = 0,
    NotMatch = 1,
    Match = 2,
    ReadyExecute = 3,
    Abort = 4,
    Start = 5,
}
