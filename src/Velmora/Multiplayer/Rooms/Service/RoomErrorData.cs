namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>One thing that went wrong.</summary>
public sealed record RoomErrorData(RoomErrorKind Error = RoomErrorKind.None, int Code = 0, string Message = "")
{
    /// <summary>The code of a refused creation: a room of this name exists already.</summary>
    public const int NameTaken = 32766;

    /// <summary>The code of a room that has no place left.</summary>
    public const int RoomFull = 2;
}
