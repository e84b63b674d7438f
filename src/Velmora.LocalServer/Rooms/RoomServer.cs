using Velmora.Wire;

namespace Velmora.LocalServer.Rooms;

/// <summary>
/// The rooms in which players meet. It passes on what they tell each other and decides nothing about stories. It knows no network:
/// whoever holds the lines hands over what was said on them.
/// </summary>
/// <param name="time">What the times for which places are kept run on.</param>
/// <param name="log">Hears of lines that say what cannot be.</param>
public sealed class RoomServer(TimeProvider time, Action<string> log)
{
    private const int HighestEvent = 199;

    private readonly Lock gate = new();
    private readonly Dictionary<(string Application, string Version), Lobby> lobbies = [];
    private readonly Dictionary<string, RoomLine> lines = new(StringComparer.Ordinal);

    /// <summary>Takes up one message. A line that says what cannot be is closed.</summary>
    public void Receive(RoomLine line, ReadOnlyMemory<byte> message)
    {
        try
        {
            // Nobody else waits while a long one is read.
            RoomMessage read = RoomMessage.Read(message);
            lock (gate)
            {
                if (!line.IsClosed)
                    Answer(line, read);
            }
        }
        catch (FormatException fault)
        {
            log($"The line of {line.User?.NickName ?? "somebody"} to the rooms is closed. {fault.Message}");
            Drop(line);
        }
    }

    /// <summary>The line is gone, or has to go. Its player can come back for a while.</summary>
    public void Drop(RoomLine line)
    {
        lock (gate)
        {
            line.Close();
            Forget(line);
        }
    }

    /// <summary>Gives up places and rooms whose time is over, so that those who watch the list of rooms see it. To be called now and then.</summary>
    public void Sweep()
    {
        lock (gate)
        {
            foreach (((string, string) realm, Lobby lobby) in lobbies)
            {
                lobby.Sweep();
                if (lobby.IsEmpty)
                    lobbies.Remove(realm);
            }
        }
    }

    private void Answer(RoomLine line, RoomMessage message)
    {
        if (message.Word == "hello")
        {
            Greet(line, RoomUser.Of(line.Guest, message.TextAt(1), message.TextAt(2), message.TextAt(3)));
            return;
        }

        Lobby lobby = LobbyOf(line.User ?? throw new FormatException("It has not said who it is."));
        switch (message.Word, line.Place)
        {
            case ("lobby", _):
                lobby.Watch(line, message.BoolAt(1));
                break;
            case ("create", null):
                // Otherwise one player could take all the rooms that there can be.
                foreach (Lobby any in lobbies.Values)
                    any.EndRoomsLeftBehindBy(line.User);

                lobby.Create(line, message);
                break;
            case ("join", null):
                lobby.Join(line, message);
                break;
            case ("rejoin", null):
                lobby.Rejoin(line, message);
                break;
            case ("leave", _):
                lobby.Leave(line, isForGood: true);
                line.Send(new("left"));
                break;
            case ("room", var (room, _)):
                room.SetProperties(message.TableAt(1));
                break;
            case ("player", var (room, slot)):
                room.SetProperties(slot, message.TableAt(1));
                break;
            case ("event", var (room, slot)) when message.IntAt(1) is >= 0 and <= HighestEvent:
                message.ContentAt(2);
                room.Tell(new("event", slot.Number, message[1], message[2]), except: slot);
                break;
            default:
                throw new FormatException($"\"{message.Word}\" means nothing here.");
        }
    }

    /// <summary>A user has one line. A newer one ends the older: that can be half open for a while, and must not keep the player out.</summary>
    private void Greet(RoomLine line, RoomUser user)
    {
        Forget(line);
        if (lines.GetValueOrDefault(user.Id) is { } older)
            Drop(older);

        line.User = user;
        lines[user.Id] = line;
        line.Send(new("hello", user.Id));
    }

    private void Forget(RoomLine line)
    {
        if (line.User is not { } user)
            return;

        LobbyOf(user).Forget(line);
        lines.Remove(user.Id);
        line.User = null;
    }

    private Lobby LobbyOf(RoomUser user)
    {
        if (!lobbies.TryGetValue(user.Realm, out Lobby? lobby))
            lobbies.Add(user.Realm, lobby = new Lobby(time));

        return lobby;
    }
}
