using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Tests.LocalServer;
using Velmora.Tests.Multiplayer;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Screens;
using Velmora.UI.Matching;
using Velmora.Wire;

namespace Velmora.Tests.Stories;

/// <summary>Two begin a story, and each hears where the other one stands.</summary>
public sealed class MeetPartnerTests() : ServedStoryTest(
    "story",
    """{ "start": { "rubies": 10, "tickets": 5 } }""",
    """{ "id": 1, "prices": {}, "endings": [{ "id": 1, "title": "Alone" }, { "id": 2, "title": "Together", "chapter": 1, "rubies": 7 }] }""",
    ["() One.\n() Two.", "() Three."])
{
    [Fact]
    public void A_place_that_cannot_be_leads_both_to_the_start()
    {
        StartGame();
        ReadTo("Two.");
        MeetInStory().Change = value => value with { Text = "-2147483647:" };
        List<LogEntry> faults = [];
        Log.Written += entry =>
        {
            if (entry.Kind is LogKind.Exception)
                faults.Add(entry);
        };
        GameManager.Instance.SetPackageName(GameManager.Instance.PackageName, isSolo: false);
        GameManager.Instance.RequestGroupGameStart(plovraId: 1, episodeId: 1, endingId: 0, isResume: true);
        Reader.WaitUntil(() => StoryReader.Line == "One.");
        Assert.Empty(faults);
    }

    /// <summary>Both had wished that ending, but the server was silent when this player's game ended, and was given up perhaps.</summary>
    [Fact]
    public void Whoever_follows_the_partner_on_the_way_to_an_ending_hears_its_price_first()
    {
        StartGame();
        ReadTo("Two.");
        MeetInStory();
        GameManager game = GameManager.Instance;
        game.SetPackageName(game.PackageName, isSolo: false);
        string player = UserDataManager.Instance.UserStatus.MatchingIdentifier!;
        (string partner, int play) = BeginEndingWith(player);
        game.EnterPlay(play, partner);
        game.RequestGroupGameStart(plovraId: 1, episodeId: 1, endingId: 0, isResume: true);

        Reader.WaitUntil(() => Scenes.FindAll<Label>().Any(label => label.Text.EndsWith("It costs 7 rubies.", StringComparison.Ordinal)));
        Assert.Equal("10", ReadRubies());
        Reader.Press("ok");
        Reader.WaitUntil(() => StoryReader.Line == "One.");
        Assert.Equal("3", ReadRubies());

        string ReadRubies() => Read($"select rubies from accounts where identifier = '{player}'");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_leaves_since_the_server_is_silent_is_led_to_the_room_where_the_partner_will_look(bool isRoomLost)
    {
        EchoPartner partner = ReadWithPartner();
        KeptRoom.IsAwaited = false;

        if (isRoomLost)
            partner.Place.Close();
        else
            GameManager.WayOutOfRoom.Take();

        // A player who is asked again answers the same.
        Reader.WaitUntil(() => GroupScenarioManager.Instance.Client!.Room is null);
        GameManager.WayOutOfRoom.Take();
        Reader.WaitUntil(() => Scenes.Find<MatchingJoinPageWindow>() is not null);
    }

    [Fact]
    public void Whoever_leaves_the_partner_is_asked_with_whom_to_go_on_until_the_two_meet_again()
    {
        ReadWithPartner();
        GameManager.Instance.LeaveRoom();
        Reader.WaitUntil(() => Scenes.Find<MatchingInviteFriendPageWindow>() is not null);

        // They have read the whole story, so no chapter begins: both come to its title, and one of them goes on alone from there.
        KeptRoom.Remember(KeptRoom.Name, "partner");
        GlobalSceneManager.ReloadMatchingScene();
        Reader.WaitUntil(() => Scenes.Find<MatchingJoinPageWindow>() is not null);
    }

    /// <summary>The server was lost before the story with somebody new had begun.</summary>
    [Fact]
    public void Whoever_was_to_read_with_somebody_new_is_not_led_to_the_room_of_an_older_friend()
    {
        EchoPartner partner = ReadWithPartner();
        KeptRoom.Remember("story_00002", "older friend");
        partner.Place.Close();
        Reader.WaitUntil(() => GroupScenarioManager.Instance.Client!.Room is null);
        GameManager.WayOutOfRoom.Take();
        Reader.WaitUntil(() => UIManager.FindInstance() is not null && UIManager.GetActiveWindow() is MatchingPageWindow);
        Assert.IsType<MatchingInviteFriendPageWindow>(UIManager.GetActiveWindow());
    }

    /// <summary>Both have chosen to read on, and the server answers when the player has just given up waiting for it.</summary>
    [Fact]
    public void Whoever_leaves_between_two_chapters_begins_none_though_the_server_answers_at_last()
    {
        ReadWithPartner();
        Reader.GoOnUntil(() => Scenes.Find<GameClearUI>() is { Price.SceneObject.IsActive: true } page && StoryReader.Find(page.WayOn) is not null);
        PressWhileServerHangs("WayOn");
        Reader.WaitUntil(() => GlobalSceneManager.IsShowModal<ModalLoading>());

        Server.Thaw();
        Thread.Sleep(500);
        GameManager.WayOutOfRoom.Take();
        Steps(64);
        Reader.WaitUntil(() => Scenes.Find<MatchingJoinPageWindow>() is not null);
    }

    /// <summary>Reads a chapter with a partner, in the room that both will remember.</summary>
    private EchoPartner ReadWithPartner()
    {
        StartGame();
        ReadTo("Two.");
        EchoPartner partner = MeetInStory();
        GameManager.Instance.SetPackageName(GameManager.Instance.PackageName, isSolo: false);
        KeptRoom.Remember(GroupScenarioManager.Instance.Client!.Room!.Name, "partner");
        return partner;
    }

    private EchoPartner MeetInStory()
    {
        EchoPartner partner = EchoPartner.Join(GroupScenarioManager.Instance, Pass);
        partner.Client.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        GroupScenarioManager.Instance.Client!.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        Reader.WaitUntil(() => GroupScenarioManager.Instance.Client.Room!.Partner!.MatchingSceneState.Value == MatchingSceneState.GotoAvatar);
        return partner;
    }

    /// <summary>The partner opens the second ending, and is on the way there.</summary>
    private (string Partner, int Play) BeginEndingWith(string player)
    {
        return Task.Run(Begin).GetAwaiter().GetResult();

        async Task<(string, int)> Begin()
        {
            var partner = new Player("partner");
            await partner.SignIn(Server.Address);
            (string, WireValue) story = ("plovra_id", "1");
            (string, WireValue) pair = ("partner_matching_identifiers", WireValue.List([player]));
            await partner.Send(new Line("010008", story, pair, ("player_id", -1)));
            string play = await partner.Ask("010009", "player_id", story, pair);
            await partner.Send(new Line("050025", story, ("player_id", play), ("ending_id", "2"), ("round", "1")));
            return (partner.Identifier, int.Parse(play));
        }
    }
}
