using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;

namespace Velmora.Tests.Multiplayer;

internal static class TestRoom
{
    /// <summary>A room that the player "self" made and "partner" joined, without a line to anybody.</summary>
    public static GroupRoom OfTwo()
    {
        ServicePlayer self = new() { ActorNumber = 1, NickName = "self", IsLocal = true };
        ServicePlayer partner = new() { ActorNumber = 2, NickName = "partner" };
        GroupRoom room = new(new ServiceRoom
        {
            Name = "story_00001",
            MaxPlayers = 2,
            MasterNumber = self.ActorNumber,
            Players = new() { [self.ActorNumber] = self, [partner.ActorNumber] = partner },
        });
        room.OnDidCreatePlayer(self);
        room.OnDidCreatePlayer(partner);
        return room;
    }

    /// <summary>For a session that never connects.</summary>
    public static IRoomLine NoLine() => throw new InvalidOperationException("Nobody should call the room service here.");
}
