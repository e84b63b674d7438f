using Velmora.Wire;

namespace Velmora.LocalServer.Rooms;

/// <summary>One player's line, seen from the rooms.</summary>
/// <param name="guest">Who called.</param>
/// <param name="send">Takes a message without waiting until it is gone.</param>
/// <param name="close">Ends the line. Nothing is sent on it any more afterwards.</param>
public sealed class RoomLine(RoomGuest guest, Action<byte[]> send, Action close)
{
    internal RoomGuest Guest => guest;

    /// <summary>Who this is; none before the first greeting.</summary>
    internal RoomUser? User { get; set; }

    /// <summary>The player's place; none outside the rooms.</summary>
    internal (Room Room, Slot Slot)? Place { get; set; }

    internal bool IsClosed { get; private set; }

    internal void Send(RoomMessage message) => Pass(message.Write());

    /// <summary>Sends what was written already.</summary>
    internal void Pass(byte[] message)
    {
        if (!IsClosed)
            send(message);
    }

    internal void Close()
    {
        if (IsClosed)
            return;

        IsClosed = true;
        close();
    }
}
