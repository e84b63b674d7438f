namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>What an event between two players is about.</summary>
public enum RoomEventCode : byte
{
    None = 0,
    State = 1,
    SyncCommandState = 2,
    ChoiceCommandId = 3,
    ChoiceStartCommandId = 4,
    ChoiceJudgeResult = 5,
    GameEndState = 6,
    MatcingSceneState = 7,
    PresentAsset = 8,
    ChapterEndBonus = 9,
    Flag = 10,
    AppVersion = 11,
    QTEState = 12,
    QTEResult = 13,
    QTETapData = 14,
    ChapterPurchesData = 15,
    ChapterPurchesEndData = 16,
    CommonStep = 17,
}
