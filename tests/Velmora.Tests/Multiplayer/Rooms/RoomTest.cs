/*
 * Moves one shared test clock forward in small steps and updates each player's client whenever its
 * own next frame is due, so that sessions with different frame rates can meet within one test.
 * MakePlayer puts a player on the list that RunUntil goes through, and Connect and Meet start
 * something on the clients and then let RunUntil pass the time until it has happened. A call on a
 * client alone moves no clock, so a test has to follow it with Run or RunUntil.
 */
using Velmora.Engine.Tests;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;

namespace Velmora.Tests.Multiplayer.Rooms;

/// <summary>A test in which sessions of several players meet, each at a frame rate of its own.</summary>
public abstract class RoomTest : EngineTest
{
    protected const string RoomName = "story_00001";

    private readonly List<Player> players = [];

    protected RoomTest()
    {
        Place = new MeetingPlace();
        Ada = MakePlayer("ada");
        Ben = MakePlayer("ben");
    }

    private protected MeetingPlace Place { get; }

    private protected Player Ada { get; }

    private protected Player Ben { get; }

    private protected Player MakePlayer(string name, double frameRate = 60)
    {
        var player = new Player(Place.MakeClient(name)) { FrameTime = TimeSpan.FromSeconds(1 / frameRate) };
        players.Add(player);
        return player;
    }

    /// <summary>Lets time pass for everybody.</summary>
    protected void Run(double seconds) => RunUntil(() => false, seconds);

    /// <summary>Lets time pass until something is the case. False when it takes longer.</summary>
    protected bool RunUntil(Func<bool> isThere, double patience = 10)
    {
        // Ticks are added to a timestamp here, so Time has to count its timestamps in units of 100
        // nanoseconds, as TimeSpan does.
        long end = Time.GetTimestamp() + TimeSpan.FromSeconds(patience).Ticks;
        while (!isThere())
        {
            if (Time.GetTimestamp() >= end)
                return false;

            Time.Advance(TimeSpan.FromMilliseconds(1));
            // At 60 frames a second a frame takes about 16.67 ms, and since the clock moves by
            // whole milliseconds the next one is due after 17 steps. An update must not make
            // another player, for the list is being read.
            foreach (Player player in players.Where(player => player.NextFrame <= Time.GetTimestamp()))
            {
                player.NextFrame = Time.GetTimestamp() + player.FrameTime.Ticks;
                player.Client.Update();
            }
        }

        return true;
    }

    private protected void Connect(params Player[] callers)
    {
        foreach (Player caller in callers)
            Assert.True(caller.Client.Connect("velmora"));

        Assert.True(RunUntil(() => callers.All(caller => caller.State is RoomClientState.ConnectedMasterServer)));
    }

    /// <summary>Ada makes a room and Ben joins it.</summary>
    protected void Meet()
    {
        Connect(Ada, Ben);
        Assert.True(Ada.Client.CreateRoom(RoomName, 2));
        Assert.True(RunUntil(() => Ada.State is RoomClientState.JoinedRoom));
        // Ben joins by name, so Ada has to be in the room first.
        Assert.True(Ben.Client.JoinRoom(RoomName));
        Assert.True(RunUntil(() => Ada.Client.IsRoomReady && Ben.Client.IsRoomReady));
    }

    private protected sealed class Player(GroupScenarioClient client)
    {
        public GroupScenarioClient Client => client;

        public RoomClientState State => client.RoomClient.State;

        public GroupPlayer Self => client.LocalPlayer!;

        public GroupPlayer Partner => client.Room!.Partner!;

        public TimeSpan FrameTime { get; set; }

        public long NextFrame { get; set; }
    }
}
