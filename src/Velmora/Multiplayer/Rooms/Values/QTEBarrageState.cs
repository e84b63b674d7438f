namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>How far a player is in a challenge of quick taps, and whether it waits for somebody's return.</summary>
public enum QTEBarrageState : short
{
    None = 0,
    Init = 1,
    CountDown = 2,
    Play = 3,
    SyncResult = 4,
    Result = 5,
    End = 6,
    StartWaitForPartnerReconnect = 7,
    WaitForPartnerReconnect = 8,
    WaitForSelfReconnect = 9,
    SyncData = 10,
    WaitForSyncData = 11,
    Restart = 12,
    NetworkErrorFail = 13,
}
