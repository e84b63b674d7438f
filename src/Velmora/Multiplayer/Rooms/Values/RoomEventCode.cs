namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>What an event between two players is about.</summary>
public enum RoomEventCode : byte
{
    None = 0,
    MatcingSceneState = 7,
    PresentAsset = 8,
    AppVersion = 11,
    Step = 17,
    Ask = 18,
}
