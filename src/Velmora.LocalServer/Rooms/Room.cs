using Velmora.Wire;

namespace Velmora.LocalServer.Rooms;

/// <summary>One room: who is in it, and what they have told.</summary>
internal sealed class Room(TimeProvider time, string name, RoomUser maker, int maxPlayers, TimeSpan slotTime, TimeSpan emptyTime)
{
    /// <summary>In the order of their numbers, which only rise.</summary>
    private readonly List<Slot> slots = [];

    private readonly Properties properties = new();
    private int lastNumber;
    private int masterNumber;
    private long lastActive = time.GetTimestamp();
    private bool isLeft;

    public string Name => name;

    public bool IsFull => slots.Count >= maxPlayers;

    /// <summary>The last one has left on purpose, or nobody has come back for too long.</summary>
    public bool IsOver => !Active.Any() && (isLeft || time.GetElapsedTime(lastActive) >= emptyTime);

    private IEnumerable<Slot> Active => slots.Where(slot => slot.Line is not null);

    /// <summary>Whether this player has made the room and nobody is there, though places may be kept.</summary>
    public bool IsLeftBehindBy(RoomUser player) => maker.Id == player.Id && !Active.Any();

    public Slot? FindSlot(RoomUser user) => slots.Find(slot => slot.User.Id == user.Id);

    /// <summary>The player takes this slot, or a new one, and is told what there is; the others are told of the player.</summary>
    public void Enter(RoomLine line, Slot? slot, IReadOnlyDictionary<string, WireValue> own)
    {
        if (slot is null)
            slots.Add(slot = new Slot(++lastNumber, line.User!));

        slot.Properties.Change(own);
        if (!Active.Any())
            masterNumber = slot.Number;

        slot.Line = line;
        line.Place = (this, slot);
        lastActive = time.GetTimestamp();
        line.Send(new RoomMessage(
            "joined",
            name,
            maxPlayers,
            (long)slotTime.TotalMilliseconds,
            (long)emptyTime.TotalMilliseconds,
            properties.ToWire(),
            masterNumber,
            slot.Number,
            WireValue.List(Active.Select(player => player.ToWire()))));
        Tell(new("entered", slot.ToWire()), except: slot);
    }

    /// <summary>The player is not there any more, and keeps the slot for a while unless it was meant to be for good.</summary>
    public void Leave(Slot slot, bool isForGood)
    {
        slot.Line!.Place = null;
        slot.Line = null;
        slot.LeftAt = lastActive = time.GetTimestamp();
        if (isForGood || slotTime <= TimeSpan.Zero)
            slots.Remove(slot);

        isLeft = isForGood && slots.Count == 0;

        if (masterNumber == slot.Number && Active.FirstOrDefault() is { } next)
        {
            masterNumber = next.Number;
            Tell(new("master", masterNumber));
        }

        Tell(new("gone", slot.Number));
    }

    /// <summary>Nobody comes back any more.</summary>
    public void End() => isLeft = true;

    /// <summary>Gives up the slots whose players have stayed away for too long.</summary>
    /// <returns>Whether there were any.</returns>
    public bool Sweep() => slots.RemoveAll(slot => slot.Line is null && time.GetElapsedTime(slot.LeftAt) >= slotTime) > 0;

    public void SetProperties(IReadOnlyDictionary<string, WireValue> changes)
    {
        properties.Change(changes);
        Tell(new("room", RoomMessage.Table(changes)));
    }

    public void SetProperties(Slot slot, IReadOnlyDictionary<string, WireValue> changes)
    {
        slot.Properties.Change(changes);
        Tell(new("player", slot.Number, RoomMessage.Table(changes)));
    }

    /// <summary>Passes a message on to everybody who is there.</summary>
    public void Tell(RoomMessage message, Slot? except = null)
    {
        byte[]? bytes = null;
        foreach (Slot slot in Active.Where(slot => slot != except))
            slot.Line!.Pass(bytes ??= message.Write());
    }

    /// <summary>How the lobby lists it.</summary>
    public WireValue ToWire(bool isGone) => WireValue.List([name, slots.Count, maxPlayers, isGone]);
}
