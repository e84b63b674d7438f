/*
 * Looks rooms up by name for the requests that RoomServer passes on, changes them, and sends each
 * watcher the new entry of a changed room. Nothing here locks, because RoomServer calls in only
 * while it holds its gate. What a player may run into is answered with "refused"; a
 * FormatException goes up to RoomServer.Receive instead, which closes the line. Times that run out
 * take effect only when Sweep or FindRoom looks.
 */
using Velmora.Wire;

namespace Velmora.LocalServer.Rooms;

/// <summary>The rooms of one application and version, and who watches their list.</summary>
internal sealed class Lobby(TimeProvider time)
{
    private const int NameTaken = 32766;
    private const int NoSuchRoom = 1;
    private const int Full = 2;
    private const int NoSlot = 3;

    private const int MostPlayers = 255;
    private const int MostRooms = 10_000;
    private const int LongestName = 200;
    private const int LongestKept = 600_000;

    private readonly Dictionary<string, Room> rooms = new(StringComparer.Ordinal);
    private readonly HashSet<RoomLine> watchers = [];

    /// <summary>
    /// RoomServer drops an empty lobby. Watchers count too, or they would wait on a lobby that new
    /// rooms no longer join.
    /// </summary>
    public bool IsEmpty => rooms.Count == 0 && watchers.Count == 0;

    public void Watch(RoomLine line, bool isInside)
    {
        line.Send(new("lobby", isInside));
        if (!isInside)
        {
            watchers.Remove(line);
            return;
        }

        watchers.Add(line);
        // The whole list goes out once; afterwards TellWatchers sends single rooms.
        line.Send(new("rooms", WireValue.List(rooms.Values.Select(room => room.ToWire(isGone: false)))));
    }

    public void Create(RoomLine line, RoomMessage message)
    {
        string name = message.TextAt(1);
        if (name.Length is 0 or > LongestName || message.IntAt(2) is < 1 or > MostPlayers || rooms.Count >= MostRooms)
            throw new FormatException("There can be no such room.");

        if (FindRoom(name) is not null)
        {
            Refuse(line, message, NameTaken, "A room has this name already.");
            return;
        }

        Room room = new(time, name, line.User!, message.IntAt(2), KeepTime(message.IntAt(3)), KeepTime(message.IntAt(4)));
        // The room is added last, so if either table is too long, the exception leaves no room
        // behind.
        room.SetProperties(message.TableAt(5));
        room.Enter(line, slot: null, message.TableAt(6));
        rooms.Add(name, room);
        TellWatchers(room);
    }

    /// <summary>Ends the rooms that a player has made and that nobody is in.</summary>
    public void EndRoomsLeftBehindBy(RoomUser player)
    {
        // End makes such a room over even while cut-off players still have slots in it, so Update
        // removes it.
        foreach (Room room in rooms.Values.Where(room => room.IsLeftBehindBy(player)).ToList())
        {
            room.End();
            Update(room);
        }
    }

    /// <summary>Lets a player in who has a place there, or finds one.</summary>
    public void Join(RoomLine line, RoomMessage message)
    {
        IReadOnlyDictionary<string, WireValue> own = message.TableAt(2);
        Room? room = FindRoom(message.TextAt(1));
        // Kept slots count towards IsFull: with two places, one player present and one cut off, a
        // stranger is refused but the cut-off player gets the old slot back.
        Slot? slot = room?.FindSlot(line.User!);
        if (room is null)
            Refuse(line, message, NoSuchRoom, "There is no such room.");
        else if (slot is null && room.IsFull)
            Refuse(line, message, Full, "The room is full.");
        else
            Enter(line, room, slot, own);
    }

    /// <summary>Lets a player in who has a place there.</summary>
    public void Rejoin(RoomLine line, RoomMessage message)
    {
        // Slots whose time has run out are swept by this lookup, before the player's is sought.
        // The empty table passed to Enter leaves the player's properties as they were.
        Room? room = FindRoom(message.TextAt(1));
        if (room is null)
            Refuse(line, message, NoSuchRoom, "There is no such room.");
        else if (room.FindSlot(line.User!) is { } slot)
            Enter(line, room, slot, new Dictionary<string, WireValue>());
        else
            Refuse(line, message, NoSlot, "The player's place there is given up.");
    }

    public void Leave(RoomLine line, bool isForGood)
    {
        if (line.Place is not var (room, slot))
            return;

        room.Leave(slot, isForGood);
        Update(room);
    }

    /// <summary>The line is gone: its player is cut off, and nobody watches on it any more.</summary>
    public void Forget(RoomLine line)
    {
        // Goes first, so that the news of the player's leaving is not sent to this line.
        watchers.Remove(line);
        Leave(line, isForGood: false);
    }

    /// <summary>Gives up places and rooms whose time is over.</summary>
    public void Sweep()
    {
        // Room.Sweep changes the room while it filters: a room comes through if it lost slots or
        // is over.
        foreach (Room room in rooms.Values.Where(room => room.Sweep() || room.IsOver).ToList())
            Update(room);
    }

    /// <summary>
    /// Clients choose these times: 900000 becomes ten minutes, and -5 becomes zero, at which
    /// Room.Leave gives up the slot at once.
    /// </summary>
    private static TimeSpan KeepTime(int milliseconds) => TimeSpan.FromMilliseconds(Math.Clamp(milliseconds, 0, LongestKept));

    private static void Refuse(RoomLine line, RoomMessage message, int code, string reason) =>
        line.Send(new("refused", message.Word, code, reason));

    /// <summary>
    /// An expired room is removed and announced before the second lookup, so its name is free for
    /// Create and Join finds nothing.
    /// </summary>
    private Room? FindRoom(string name)
    {
        if (rooms.GetValueOrDefault(name) is { } room && (room.Sweep() || room.IsOver))
            Update(room);

        return rooms.GetValueOrDefault(name);
    }

    private void Enter(RoomLine line, Room room, Slot? slot, IReadOnlyDictionary<string, WireValue> own)
    {
        room.Enter(line, slot, own);
        TellWatchers(room);
    }

    private void Update(Room room)
    {
        if (room.IsOver)
            rooms.Remove(room.Name);

        TellWatchers(room);
    }

    private void TellWatchers(Room room)
    {
        foreach (RoomLine watcher in watchers)
            watcher.Send(new("rooms", WireValue.List([room.ToWire(room.IsOver)])));
    }
}
