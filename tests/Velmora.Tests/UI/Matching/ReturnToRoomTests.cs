using Velmora.Data.User;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Tests.Multiplayer;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Matching;

namespace Velmora.Tests.UI.Matching;

/// <summary>Who was in a story with a friend finds them in the same room, whoever comes first.</summary>
public sealed class ReturnToRoomTests : InterfaceTest
{
    private const string Room = "story_00001";

    private readonly MeetingPlace place = new();
    private readonly GroupScenarioManager session;
    private readonly List<GroupScenarioClient> others = [];

    public ReturnToRoomTests()
    {
        Make<UserDataManager>().UserStatus.MatchingIdentifier = "self";
        session = Make<GroupScenarioManager>();
        session.OpenLine = place.LineOf("self");
        KeptRoom.Remember(Room, "friend");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_who_come_back_go_on_without_a_button(bool isFriendFirst)
    {
        if (isFriendFirst)
            Enter("friend");

        OpenLobby();
        Assert.Equal(Room, session.Client!.Room!.Name);
        if (!isFriendFirst)
            Enter("friend");

        // One of the two is the master, who starts.
        GroupScenarioClient friend = others[0];
        friend.LocalPlayer!.AppVersion.Set(new AppVersion("1.0", "2"));
        friend.LocalPlayer.MatchingSceneState.Set(isFriendFirst ? MatchingSceneState.SyncStart : MatchingSceneState.None);
        Run(60);
        Assert.Equal(MatchingSceneState.SyncStart, friend.Room!.Partner!.MatchingSceneState.Value);
    }

    [Fact]
    public void Who_finds_others_in_the_room_hears_so_and_is_asked_for_another_one()
    {
        Enter("friend");
        Enter("two");
        OpenLobby();
        Scenes.FindAll<Button>().First(button => button.Name == "ok").Tap();
        Run(60);
        Assert.Equal("MatchingCreateOrFindPage", UIManager.GetActiveWindow()!.Name);
    }

    [Fact]
    public void Who_has_left_the_friend_finds_the_way_back_beside_that_to_other_rooms()
    {
        Make<GameManager>().SetPackageName("story", isSolo: false);
        Enter("friend");
        UIManager.ChangeWindow("Windows/MatchingCreateOrFindPage");
        Run(60);
        Scenes.FindAll<Button>().First(button => button.Name == "Return").Tap();
        Run(120);
        Assert.Equal(Room, session.Client!.Room!.Name);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_goes_to_a_room_while_the_line_is_made_again_comes_there(bool isFriendFirst)
    {
        Make<GameManager>().SetPackageName("story", isSolo: false);
        Enter("friend");
        UIManager.ChangeWindow("Windows/MatchingCreateOrFindPage");
        Run(60);
        if (isFriendFirst)
        {
            Press("Find");
            Scenes.Find<MatchingFindPageWindow>()!.Number!.Text = "00001";
        }

        place.Cut("self");
        Run(5);
        Press(isFriendFirst ? "Enter" : "Create");
        Run(300);
        Assert.Equal("MatchingJoinPage", UIManager.GetActiveWindow()!.Name);
    }

    /// <summary>In the player's own room a place is kept for whoever starts the game again.</summary>
    [Theory]
    [InlineData("story_00002", true)]
    [InlineData(Room, false)]
    public void Whoever_closes_the_window_in_the_room_of_others_keeps_nobody_out(string ownRoom, bool isFree)
    {
        Enter("one");
        OpenLobby();
        KeptRoom.Remember(ownRoom, "friend");
        GameLoop.Quit();
        GameLoop.Run();

        GroupScenarioClient friend = place.MakeClient("friend");
        others.Add(friend);
        friend.Connect("velmora");
        Run(10);
        friend.JoinRoom(Room);
        Run(10);
        Assert.Equal(isFree, friend.IsRoomReady);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Developers_meet_in_a_room_of_a_list_whoever_comes_first(bool isFriendFirst)
    {
        const string TestRoom = "story_test-room-01";
        Make<GameManager>().SetPackageName("story", isSolo: false);
        Build.IsDevelopment = true;
        if (isFriendFirst)
            Enter("friend", TestRoom);

        UIManager.ChangeWindow("Windows/MatchingCreateOrFindPage");
        Run(60);
        Press("Find");
        Press("DebugRooms");
        Press("ok");
        if (!isFriendFirst)
            Enter("friend", TestRoom);

        Assert.Equal((TestRoom, "friend"), (session.Client!.Room!.Name, session.GetPartnerNickname()));
        Assert.Equal("MatchingJoinPage", UIManager.GetActiveWindow()!.Name);
    }

    [Fact]
    public void Players_see_no_list_of_rooms()
    {
        UIManager.ChangeWindow("Windows/MatchingFindPage");
        Run(60);
        Assert.DoesNotContain(Scenes.FindAll<Button>(), button => button.Name == "DebugRooms");
    }

    [Theory]
    [InlineData("story_00001", true)]
    [InlineData("story_two_00001", false)]
    [InlineData("", false)]
    public void A_room_is_that_of_one_story(string room, bool isKept)
    {
        KeptRoom.Remember(room, "friend");
        Assert.Equal(isKept, KeptRoom.IsFor("story"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_cannot_reach_the_room_can_try_again(bool hasBeenThere)
    {
        if (hasBeenThere)
            OpenLobby();

        place.Close();
        if (!hasBeenThere)
            OpenLobby();

        Run(64 * 30);
        Assert.Null(session.Client!.Room);

        place.Reopen();
        Scenes.FindAll<Button>().First(button => button.Name == "ok").Tap();
        Run(64 * 10);
        Assert.Equal(Room, session.Client.Room!.Name);
    }

    private void OpenLobby()
    {
        UIManager.ChangeWindow("Windows/MatchingJoinPage");
        Run(120);
    }

    /// <summary>Somebody is in the room.</summary>
    private void Enter(string nickName, string room = Room)
    {
        GroupScenarioClient client = place.MakeClient(nickName);
        others.Add(client);
        client.Connect("velmora");
        Run(10);
        if (!client.JoinRoom(room))
            Assert.Fail($"{nickName} has no line.");

        Run(10);
        if (client.Room is null)
            client.CreateRoom(room, 2);

        Run(10);
        Assert.NotNull(client.Room);
    }

    private void Press(string button)
    {
        Scenes.FindAll<Button>().First(found => found.Name == button).Tap();
        Run(60);
    }

    private void Run(int frames)
    {
        for (int frame = 0; frame < frames; frame++)
        {
            others.ForEach(client => client.Update());
            Step();
        }
    }
}
