/*
 * Turns the messages of the room service into changes of the client's state and into reports for
 * Dispatch. ReadLine hands them one by one to Hear, which deals with the connection, the lobby and
 * the player's own way in and out of rooms, and leaves the rest to HearOfRoom. State changes
 * before the matching report is added. A FormatException thrown here makes ReadLine drop the line,
 * so the game learns of a disconnection.
 */
using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms.Service;

// What the service says, and what it changes here.
public sealed partial class ServiceClient
{
    /// <summary>
    /// Makes a room message that comes outside a room end the line through ReadLine, instead of
    /// failing on null.
    /// </summary>
    private ServiceRoom Room => CurrentRoom ?? throw new FormatException("The service speaks of a room that nobody is in.");

    private void Hear(RoomMessage message)
    {
        // Ends the wait that ReadLine limits to ten seconds. While "joined" is awaited, a "rooms"
        // message leaves the wait running, but "refused" ends it whatever was asked.
        if (awaited?.Word == message.Word || message.Word == "refused")
            awaited = null;

        switch (message.Word)
        {
            case "hello":
                UserId = message.TextAt(1);
                isGreeted = true;
                // A rejoin starts a wait of its own, for "joined", and ConnectedToMaster stays
                // unreported.
                if (roomToRejoin is null)
                    reports.Add(new RoomReport.ConnectedToMaster());
                else
                    RejoinRoom(roomToRejoin);

                break;
            case "lobby":
                reports.Add(new RoomReport.LobbyChanged(message.BoolAt(1)));
                break;
            case "rooms":
                reports.Add(new RoomReport.RoomsListed(message[1].AsListOf(ReadRoom)));
                break;
            case "refused":
                reports.Add(new RoomReport.Refused(message.TextAt(1) == "create", message.IntAt(2), message.TextAt(3)));
                break;
            case "joined":
                CurrentRoom = ReadJoinedRoom(message);
                reports.Add(new RoomReport.RoomJoined(CurrentRoom));
                break;
            case "left":
                CurrentRoom = null;
                reports.Add(new RoomReport.RoomLeft());
                // Leaving a room keeps the line up, so the player is back outside the rooms
                // without a new "hello".
                reports.Add(new RoomReport.ConnectedToMaster());
                break;
            default:
                HearOfRoom(message);
                break;
        }
    }

    private void HearOfRoom(RoomMessage message)
    {
        switch (message.Word)
        {
            case "entered":
                // The own number 0 matches no newcomer numbered from 1 up, so IsLocal is false.
                ServicePlayer player = ReadPlayer(message[1], ownNumber: 0);
                Room.Players[player.ActorNumber] = player;
                reports.Add(new RoomReport.PlayerEntered(player));
                break;
            case "gone":
                // Looked up before the removal, because the report still needs the player.
                ServicePlayer gone = FindPlayer(message);
                Room.Players.Remove(gone.ActorNumber);
                reports.Add(new RoomReport.PlayerLeft(gone));
                break;
            case "master":
                // Adds no report; the change shows only through the room's Master.
                Room.MasterNumber = message.IntAt(1);
                break;
            case "room":
                Merge(Room.Properties, message.TableAt(1));
                reports.Add(new RoomReport.RoomChanged(message.TableAt(1)));
                break;
            case "player":
                ServicePlayer changed = FindPlayer(message);
                Merge(changed.Properties, message.TableAt(2));
                reports.Add(new RoomReport.PlayerChanged(changed.ActorNumber, message.TableAt(2)));
                break;
            case "event":
                reports.Add(new RoomReport.EventReceived(message.IntAt(1), (byte)message.IntAt(2), message.ContentAt(3)));
                break;
            default:
                throw new FormatException($"The service says \"{message.Word}\", which means nothing.");
        }
    }

    private ServicePlayer FindPlayer(RoomMessage message) =>
        Room.Players.GetValueOrDefault(message.IntAt(1)) ?? throw new FormatException("The service speaks of a player who is not there.");

    /// <summary>
    /// Overwrites or adds the named keys and keeps the others: a=1, b=2 with the change b=3 gives
    /// a=1, b=3.
    /// </summary>
    private static void Merge(Dictionary<string, WireValue> properties, IReadOnlyDictionary<string, WireValue> changes)
    {
        foreach ((string key, WireValue value) in changes)
            properties[key] = value;
    }

    private static RoomInfo ReadRoom(WireValue value)
    {
        // A list entry has no word in front, so its values start at 0 and not at 1.
        var room = new RoomMessage(value);
        return new RoomInfo(room.TextAt(0), room.IntAt(1), room.IntAt(2), room.BoolAt(3));
    }

    private static ServiceRoom ReadJoinedRoom(RoomMessage message)
    {
        var room = new ServiceRoom
        {
            Name = message.TextAt(1),
            MaxPlayers = message.IntAt(2),
            SlotTime = TimeSpan.FromMilliseconds(message.IntAt(3)),
            EmptyTime = TimeSpan.FromMilliseconds(message.IntAt(4)),
            Properties = new(message.TableAt(5), StringComparer.Ordinal),
            MasterNumber = message.IntAt(6),
        };
        // Value 7 is the player's own actor number: if it is 2, the entry with number 2 becomes
        // the local player.
        foreach (ServicePlayer player in message[8].AsListOf(player => ReadPlayer(player, message.IntAt(7))))
            room.Players[player.ActorNumber] = player;

        return room;
    }

    private static ServicePlayer ReadPlayer(WireValue value, int ownNumber)
    {
        var player = new RoomMessage(value);
        return new ServicePlayer
        {
            ActorNumber = player.IntAt(0),
            UserId = player.TextAt(1),
            NickName = player.TextAt(2),
            IsLocal = player.IntAt(0) == ownNumber,
            Properties = new(player.TableAt(3), StringComparer.Ordinal),
        };
    }
}
