using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Services;
using Velmora.Tests.Multiplayer;
using Velmora.Tests.Server;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Hud;
using Velmora.UI.Matching;
using Velmora.Wire;

namespace Velmora.Tests.UI.Matching;

/// <summary>A player who waits in the lobby, and what the friend's game may say there.</summary>
public sealed class LobbyTests : InterfaceTest
{
    private readonly GroupScenarioManager session;
    private readonly EchoPartner friend;
    private readonly MatchingJoinPageWindow lobby;

    public LobbyTests()
    {
        session = Make<GroupScenarioManager>();
        friend = EchoPartner.Join(session, () => Step());
        friend.IsIdle = true;
        UIManager.ChangeWindow("Windows/MatchingJoinPage");
        lobby = (MatchingJoinPageWindow)UIManager.GetActiveWindow()!;
    }

    private GroupPlayer Friend => friend.Client.LocalPlayer!;

    [Fact]
    public void The_master_can_start_once_the_friend_is_in_the_lobby_too()
    {
        Steps(30);
        Assert.False(lobby.StartButton!.SceneObject.IsActive);

        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        Friend.MatchingSceneState.Set(MatchingSceneState.None);
        Steps(30);
        Assert.True(lobby.StartButton!.SceneObject.IsActive);

        Friend.MatchingSceneState.Set(MatchingSceneState.GotoRestartEpisode);
        Steps(30);
        Assert.False(lobby.StartButton!.SceneObject.IsActive);
    }

    [Fact]
    public void A_pair_that_was_playing_already_is_sent_on_without_a_button()
    {
        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        KeptRoom.Remember(friend.Client.Room!.Name, "partner");
        Steps(60);
        Assert.Equal(MatchingSceneState.SyncStart, friend.Client.Room.Partner!.MatchingSceneState.Value);

        // The same goes for a friend who was lost meanwhile.
        friend.Place.Cut("partner");
        Steps(30);
        Assert.False(session.Client!.IsRoomReady);
        Steps(300);
        Assert.Equal(MatchingSceneState.SyncStart, friend.Client.Room.Partner!.MatchingSceneState.Value);
    }

    [Fact]
    public void Somebody_else_who_comes_in_the_place_of_a_friend_can_be_started_with()
    {
        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        Steps(30);
        KeptRoom.Remember(session.Client!.Room!.Name, "partner");
        friend.GiveWayTo("other", () => Step());
        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        Steps(30);

        // What the room remembers is a story with the friend who left.
        Assert.True(lobby.StartButton!.SceneObject.IsActive);
        Assert.Equal(MasterDataManager.I18N("LOBBY_SOMEBODY_ELSE"), lobby.KeptNote!.Text);
    }

    [Fact]
    public void A_friend_who_starts_takes_away_the_question_whether_to_leave()
    {
        // The friend is the master then.
        friend.Place.Cut("self");
        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        Steps(300);
        Assert.True(friend.Client.IsLocalPlayerMaster);

        Scenes.FindAll<Button>().First(button => button.Name == "Back").Tap();
        Steps(30);
        Assert.NotNull(Scenes.Find<ModalMessage>());

        Friend.MatchingSceneState.Set(MatchingSceneState.SyncStart);
        Steps(60);
        Assert.Null(Scenes.Find<ModalMessage>());
        Assert.Equal(MatchingSceneState.SyncStart, friend.Client.Room!.Partner!.MatchingSceneState.Value);

        // The friend's game may hear nothing from the server.
        Scenes.FindAll<Button>().First(button => button.Name == "Back").Tap();
        Steps(30);
        Assert.NotNull(Scenes.Find<ModalMessage>());
    }

    [Fact]
    public void Whoever_is_the_master_now_waits_for_no_decision_of_the_friend()
    {
        friend.Place.Cut("self");
        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        Steps(300);
        Friend.MatchingSceneState.Set(MatchingSceneState.SyncStart);
        Steps(60);

        // The friend, who has started, is cut off and back before this game looks again.
        friend.Place.Cut("partner");
        for (int frame = 0; frame < 300; frame++)
        {
            Time.Advance(TimeSpan.FromSeconds(Frame));
            friend.Client.Update();
        }

        Steps(60);
        Assert.True(lobby.StartButton!.SceneObject.IsActive);
    }

    [Fact]
    public void Whoever_has_started_follows_a_friend_who_is_on_the_way_already()
    {
        Make<FakeServer>();
        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        Steps(30);
        lobby.StartButton!.Tap();
        friend.Client.Room!.RoomProperties.PlayerId.SetValue(5);
        Friend.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        Steps(60);
        Assert.Equal(MatchingSceneState.GotoAvatar, friend.Client.Room.Partner!.MatchingSceneState.Value);
    }

    [Fact]
    public void Whoever_has_pressed_leave_leaves_though_the_friend_starts_in_that_moment()
    {
        Make<FakeServer>();
        friend.Place.Cut("self");
        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        friend.Client.Room!.RoomProperties.PlayerId.SetValue(5);
        Steps(300);
        Friend.MatchingSceneState.Set(MatchingSceneState.SyncStart);
        Steps(60);
        Scenes.FindAll<Button>().First(button => button.Name == "Back").Tap();
        Steps(30);

        Scenes.FindAll<Button>().First(button => button.Name == "ok").Tap();
        session.Client!.Room!.Partner!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        Steps(200);
        Assert.Null(session.Client.Room);
        Assert.Empty(KeptRoom.Name);
    }

    [Fact]
    public void One_of_two_tells_the_server_that_their_story_goes_on()
    {
        Make<FakeServer>();
        Make<AppManager>();
        friend.Place.Cut("self");
        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        Steps(300);
        Friend.MatchingSceneState.Set(MatchingSceneState.SyncStart);
        friend.Client.Room!.RoomProperties.PlayerId.SetValue(5);
        Steps(60);

        Friend.MatchingSceneState.Set(MatchingSceneState.GotoRestartEpisode);
        Steps(120);
        Assert.True(GameHeaderUI.Request_BallonHelp_PauseStop);
        Assert.False(ServerLogContext.RestartPending);
    }

    [Theory]
    [InlineData(true, 1, "VERSION_FRIEND_NEWER", false)]
    [InlineData(true, 2, "VERSION_FRIEND_OLDER", true)]
    [InlineData(false, 1, "VERSION_FRIEND_OLDER", true)]
    [InlineData(false, 2, "VERSION_FRIEND_NEWER", false)]
    public void Of_two_versions_each_hears_what_is_true_of_its_own(bool isMaster, int older, string message, bool stays)
    {
        Make<UserDataManager>();
        FakeServer server = Make<FakeServer>();
        server.Answer = _ => WireValue.Map(("010008", WireValue.Map(("error", WireValue.Map(("version_check", WireValue.Map(("error_type", older))))))));
        if (!isMaster)
            friend.Place.Cut("self");

        Friend.AppVersion.Set(new AppVersion("1.0", "2"));
        Steps(300);
        lobby.StartButton!.Tap();
        Steps(30);
        Friend.MatchingSceneState.Set(MatchingSceneState.SyncStart);
        Steps(120);
        Friend.MatchingSceneState.Set(
            isMaster ? MatchingSceneState.None : older == 1 ? MatchingSceneState.VersionErrorSelf : MatchingSceneState.VersionErrorPartner);
        Steps(120);
        Assert.Equal((MasterDataManager.I18N(message), stays), (Scenes.Find<ModalMessage>()?.Data[ModalMessage.PARAM_MESSAGE_TEXT], session.Client?.Room is not null));
    }
}
