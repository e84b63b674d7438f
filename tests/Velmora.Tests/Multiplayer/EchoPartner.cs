using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Multiplayer.Steps;

namespace Velmora.Tests.Multiplayer;

/// <summary>A partner without a game, who does in each common step what the player does. The test's game is in a room with them.</summary>
internal sealed class EchoPartner : Component
{
    private const string RoomName = "story_00001";

    public GroupScenarioClient Client { get; private set; } = null!;

    /// <summary>Where the two meet, for whoever takes the partner's place.</summary>
    public MeetingPlace Place { get; private set; } = null!;

    /// <summary>The partner stands still.</summary>
    public bool IsIdle { get; set; }

    /// <summary>What the partner shows in place of the player's own value.</summary>
    public Func<StepValue, StepValue> Change { get; set; } = static value => value;

    /// <summary>Lets the two meet. The player speaks to the server for both.</summary>
    /// <param name="manager">The session of the test's game.</param>
    /// <param name="step">Runs a frame.</param>
    public static EchoPartner Join(GroupScenarioManager manager, Action step)
    {
        var place = new MeetingPlace();
        manager.OpenLine = place.LineOf("self");
        manager.Initialize("velmora", "", "self");
        var partner = new SceneObject("partner").AddComponent<EchoPartner>();
        partner.Place = place;
        partner.Client = place.MakeClient("partner");
        Assert.True(partner.Client.Connect("velmora"));
        Finish(manager.StartConnection());
        Finish(manager.CreateRoom(RoomName));
        partner.Client.JoinRoom(RoomName);
        Patience.WaitUntil(() => manager.Client!.IsRoomReady && partner.Client.IsRoomReady, step);
        return partner;

        void Finish(Outcome outcome)
        {
            Patience.WaitUntil(() => outcome.IsDone && partner.Client.RoomClient.State is RoomClientState.ConnectedMasterServer, step);
            Assert.True(outcome.IsSuccess);
        }
    }

    /// <summary>The partner leaves for good, and somebody else comes to the room.</summary>
    public void GiveWayTo(string nickName, Action step)
    {
        string room = Client.Room!.Name;
        Client.LeaveRoom();
        Run(30);
        Client = Place.MakeClient(nickName);
        Client.Connect("velmora");
        Run(10);
        Client.JoinRoom(room);
        Run(10);
        Assert.True(Client.IsRoomReady);

        void Run(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
                step();
        }
    }

    protected override void OnFrame()
    {
        if (Client is null)
            return;

        Client.Update();
        if (!IsIdle && Client is { LocalPlayer: { } self, Room.Partner: { } player } && Change(player.Step.Value) is var value && value != self.Step.Value)
            self.ShowStep(value);
    }
}
