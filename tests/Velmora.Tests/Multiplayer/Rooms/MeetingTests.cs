/*
 * Runs the clients of Ada and Ben against rooms in the same process and checks what they know of
 * each other before and after a line or the server breaks. Meet brings both into one room with Ada
 * as master. A test then acts through one player's Self or Client and reads the effect through the
 * other's Partner. Nothing arrives at once, so RunUntil lets time pass until a condition holds and
 * tells whether it did, while Run just lets a span go by. Place cuts lines by nickname or takes
 * the whole server away.
 */
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Multiplayer.Steps;

namespace Velmora.Tests.Multiplayer.Rooms;

/// <summary>Two players meet, talk, lose each other and find each other again.</summary>
public sealed class MeetingTests : RoomTest
{
    /// <summary>
    /// At 5 frames a second one frame lasts 200 ms, at 144 about 7 ms. The slow side thus has some
    /// five frames to hear everything within the one second allowed.
    /// </summary>
    [Theory]
    [InlineData(5, 144)]
    [InlineData(144, 5)]
    [InlineData(60, 60)]
    public void What_one_says_the_other_hears(int frameRate, int otherRate)
    {
        (Ada.FrameTime, Ben.FrameTime) = (TimeSpan.FromSeconds(1d / frameRate), TimeSpan.FromSeconds(1d / otherRate));
        Meet();

        // Every value set here differs from an empty one, so a field lost on the way would make
        // the comparison of the whole value fail.
        var shown = new StepValue { Number = 3, Phase = StepPhase.Answered, Answer = 42, Text = "x", ChapterFlags = "y", EndFlags = "z" };
        Ada.Self.Step.Set(shown);
        Ben.Self.PlayerProperties.AvatarIndex.SetValue(7);

        Assert.True(RunUntil(() => Ben.Partner.Step.Value == shown, 1));
        Assert.True(RunUntil(() => Ada.Partner.PlayerProperties.AvatarIndex.GetValue() == 7, 1));
        Assert.True(Ada.Client.IsLocalPlayerMaster);
        Assert.False(Ben.Client.IsLocalPlayerMaster);
    }

    /// <summary>
    /// SendEvent goes past Step.Set, so the receiving side has to do the checking: a number out of
    /// range, an unknown phase, and a text where a number belongs. Ada keeps StepValue.None and the
    /// room stays ready.
    /// </summary>
    [Theory]
    [InlineData(-1, (int)StepPhase.Play)]
    [InlineData(int.MaxValue, (int)StepPhase.Play)]
    [InlineData(4, 99)]
    public void A_step_that_cannot_be_changes_nothing(int number, int phase)
    {
        Meet();
        Ben.Client.RoomClient.SendEvent((byte)RoomEventCode.Step, EventContent.Of(number, phase, 0, 0, "", "", "").Values);
        Ben.Client.RoomClient.SendEvent((byte)RoomEventCode.Step, EventContent.Of("four").Values);
        Run(0.5);

        Assert.Equal(StepValue.None, Ada.Partner.Step.Value);
        Assert.True(Ada.Client.IsRoomReady);
    }

    /// <summary>
    /// All three values are set after the cut, so they cannot get through on the old line. They
    /// arrive only because both sides repeat their state on meeting again.
    /// </summary>
    [Fact]
    public void Who_was_cut_off_comes_back_to_the_same_place_and_both_say_everything_again()
    {
        Meet();
        int number = Ben.Self.ActorNumber;
        Place.Cut("ben");
        Ada.Self.Step.Set(new() { Number = 1 });
        Ben.Self.Ask.Set(new() { Attempt = 2, IsOpen = true });
        Ben.Self.PlayerProperties.AvatarIndex.SetValue(9);
        // The loss has to be seen first. Otherwise the next wait could be satisfied by the
        // readiness from before the cut.
        Assert.True(RunUntil(() => !Ada.Client.IsRoomReady, 1));

        Assert.True(RunUntil(() => Ada.Client.IsRoomReady && Ben.Client.IsRoomReady, 5));
        Run(0.5);

        Assert.Equal(number, Ben.Self.ActorNumber);
        Assert.Equal(1, Ben.Partner.Step.Value.Number);
        Assert.Equal(Ben.Self.Ask.Value, Ada.Partner.Ask.Value);
        Assert.Equal(9, Ada.Partner.PlayerProperties.AvatarIndex.GetValue());
    }

    /// <summary>
    /// Ada made master by Meet loses that role with her line, and her return does not give it back.
    /// </summary>
    [Fact]
    public void The_one_who_stays_is_master_from_then_on()
    {
        Meet();
        Place.Cut("ada");
        Assert.True(RunUntil(() => Ben.Client.IsLocalPlayerMaster, 1));
        Assert.True(RunUntil(() => Ada.Client.IsRoomReady && Ben.Client.IsRoomReady, 5));
        Assert.True(Ben.Client.IsLocalPlayerMaster);
        Assert.False(Ada.Client.IsLocalPlayerMaster);
    }

    /// <summary>What a player does until the server dies, and whether the way back leads to the room.</summary>
    [Theory]
    [InlineData(RoomClientState.ConnectingMasterServer, false)]
    [InlineData(RoomClientState.ConnectedMasterServer, false)]
    [InlineData(RoomClientState.JoiningRoom, false)]
    [InlineData(RoomClientState.JoinedRoom, true)]
    [InlineData(RoomClientState.LeavingRoom, false)]
    public void A_lost_line_is_found_again_from_every_state(RoomClientState state, bool returns)
    {
        // Walks Ada towards the wanted state and stops as soon as it is reached. For LeavingRoom
        // she connects, creates the room, waits for JoinedRoom and then leaves; for
        // ConnectingMasterServer none of the later calls is made.
        Assert.True(Ada.Client.Connect("velmora"));
        RunUntil(() => Ada.State == state || Ada.State is RoomClientState.ConnectedMasterServer);
        if (Ada.State != state)
            Ada.Client.CreateRoom(RoomName, 2);

        RunUntil(() => Ada.State == state || Ada.State is RoomClientState.JoinedRoom);
        if (Ada.State != state)
            Ada.Client.LeaveRoom();

        Assert.True(RunUntil(() => Ada.State == state));
        Place.Cut("ada");

        Run(5);
        Assert.Equal(returns ? RoomClientState.JoinedRoom : RoomClientState.ConnectedMasterServer, Ada.State);
        Assert.Equal(returns, Ada.Client.Room is not null);
        if (!returns)
            Assert.True(Ada.Client.CreateRoom("story_00002", 2));
    }

    /// <summary>
    /// Whether a new server without the room answers or none at all, going back fails: the clients
    /// end up Idle, without a room and with RetryFailed. From there Meet has to work again.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_server_that_was_killed_takes_the_room_along_and_the_players_meet_in_a_new_one(bool isBackAtOnce)
    {
        Meet();
        Place.Close();
        if (isBackAtOnce)
            Place.Reopen();

        Assert.True(RunUntil(() => Ada.State is RoomClientState.Idle && Ben.State is RoomClientState.Idle, 40));
        Assert.Null(Ada.Client.Room);
        Assert.Equal(RoomErrorKind.RetryFailed, Ada.Client.RoomClient.LatestErrorData.Error);

        if (!isBackAtOnce)
            Place.Reopen();

        Meet();
    }

    /// <summary>
    /// LeaveRoom is called only once the client knows that it is Disconnected. The client then
    /// reconnects but must not rejoin, as it does after a plain cut.
    /// </summary>
    [Fact]
    public void Nobody_goes_back_to_a_room_that_was_left_while_the_line_was_down()
    {
        Meet();
        Place.Cut("ben");
        Assert.True(RunUntil(() => Ben.State is RoomClientState.Disconnected));
        Ben.Client.LeaveRoom();
        Run(5);
        Assert.Equal(RoomClientState.ConnectedMasterServer, Ben.State);
        Assert.Null(Ben.Client.Room);
    }

    /// <summary>
    /// Partner keeps naming the last one who was there, even after that player has left. Whether
    /// somebody is present is told by IsRoomReady alone.
    /// </summary>
    [Fact]
    public void The_partner_is_whoever_is_there_and_otherwise_who_came_last()
    {
        Meet();
        Ben.Client.LeaveRoom();
        Assert.True(RunUntil(() => !Ada.Client.IsRoomReady, 1));
        Assert.Equal("ben", Ada.Partner.NickName);

        Player cleo = MakePlayer("cleo");
        Connect(cleo);
        Assert.True(cleo.Client.JoinRoom(RoomName));
        Assert.True(RunUntil(() => Ada.Client.IsRoomReady && cleo.Client.IsRoomReady));
        Assert.Equal("cleo", Ada.Partner.NickName);
        Assert.Equal("ada", cleo.Partner.NickName);

        cleo.Client.LeaveRoom();
        Assert.True(RunUntil(() => !Ada.Client.IsRoomReady, 1));
        Assert.Equal("cleo", Ada.Partner.NickName);
    }
}
