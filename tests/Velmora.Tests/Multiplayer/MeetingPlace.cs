using Velmora.LocalServer.Rooms;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Service;

namespace Velmora.Tests.Multiplayer;

/// <summary>
/// Rooms in which games of one test meet, without a network. They run on the game's clock, so the test has to begin with the engine:
/// <code>
/// var place = new MeetingPlace();
/// Make&lt;GroupScenarioManager&gt;().OpenLine = place.LineOf("self");
/// GroupScenarioClient partner = place.MakeClient("partner");   // needs its Update once a frame
/// </code>
/// </summary>
internal sealed class MeetingPlace
{
    private readonly List<Line> lines = [];
    private RoomServer server;

    public MeetingPlace() => server = Open();

    /// <summary>False while no server is there to answer.</summary>
    public bool IsOpen { get; private set; } = true;

    /// <summary>What the server has written about lines that it closed.</summary>
    public List<string> Log { get; } = [];

    /// <summary>Lets a player of this nickname call; see <see cref="GroupScenarioManager.OpenLine"/>.</summary>
    public Func<IRoomLine> LineOf(string nickName) => () =>
    {
        var line = new Line(this, nickName);
        lines.Add(line);
        return line;
    };

    public GroupScenarioClient MakeClient(string nickName)
    {
        var client = new GroupScenarioClient(LineOf(nickName));
        client.Initialize("", nickName);
        return client;
    }

    /// <summary>The player's line breaks. A new one can be opened at once.</summary>
    public void Cut(string nickName)
    {
        foreach (Line line in lines.Where(line => line.NickName == nickName).ToList())
            line.Dispose();
    }

    /// <summary>The server is killed, and with it all rooms.</summary>
    public void Close()
    {
        IsOpen = false;
        foreach (Line line in lines.ToList())
            line.Dispose();
    }

    /// <summary>Another server takes its place, without a room.</summary>
    public void Reopen()
    {
        server = Open();
        IsOpen = true;
    }

    private RoomServer Open() => new(Clock.Source, Log.Add);

    private sealed class Line : IRoomLine
    {
        private readonly Queue<byte[]> arrived = new();
        private readonly MeetingPlace place;
        private readonly RoomLine? end;

        public Line(MeetingPlace place, string nickName)
        {
            this.place = place;
            NickName = nickName;
            IsBroken = !place.IsOpen;
            if (place.IsOpen)
                end = new RoomLine(new RoomGuest($"account of {nickName}", nickName), arrived.Enqueue, () => IsBroken = true);
        }

        public string NickName { get; }

        public bool IsOpen => !IsBroken;

        public bool IsBroken { get; private set; }

        public void Send(byte[] message)
        {
            if (!IsBroken)
                place.server.Receive(end!, message);
        }

        public byte[]? Take() => arrived.TryDequeue(out byte[]? message) ? message : null;

        public void Dispose()
        {
            place.lines.Remove(this);
            if (IsBroken)
                return;

            IsBroken = true;
            place.server.Drop(end!);
        }
    }
}
