namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>One connection to the room service. One that broke stays broken.</summary>
public interface IRoomLine : IDisposable
{
    /// <summary>True once what is sent arrives.</summary>
    bool IsOpen { get; }

    /// <summary>True when it could not be opened, or has ended. What arrived before can still be taken.</summary>
    bool IsBroken { get; }

    void Send(byte[] message);

    /// <summary>Takes the oldest message that has arrived; none when there is none.</summary>
    byte[]? Take();
}
