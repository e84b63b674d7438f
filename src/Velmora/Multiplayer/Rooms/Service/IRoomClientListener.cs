using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>Hears what a <see cref="RoomClient"/> is told, once a frame and in the order in which it happened.</summary>
public interface IRoomClientListener
{
    void OnDidConnectMasterServer();

    void OnDidJoinLobby();

    void OnDidLeaveLobby();

    void OnDidJoinRoom(ServiceRoom room);

    void OnDidLeaveRoom();

    void OnDidCreatePlayer(ServicePlayer player);

    void OnDidRemovePlayer(ServicePlayer player);

    void OnDidChangeRoomCustomProperties(IReadOnlyDictionary<string, WireValue> properties);

    void OnDidChangePlayerCustomProperties(int actorNumber, IReadOnlyDictionary<string, WireValue> properties);

    void OnDidReceiveEvent(int actorNumber, byte code, IReadOnlyDictionary<byte, WireValue> content);

    void OnDidError(RoomErrorKind error, int code, string message);
}
