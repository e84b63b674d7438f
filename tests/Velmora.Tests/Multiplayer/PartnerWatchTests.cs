/*
 * Lets the game's real scene, session and playback managers share a room with an echoing partner
 * client, and checks which dialogs come up and which scene is reached once that partner is lost.
 * The constructor builds the common start: both players are in the room, both say GotoAvatar, and
 * a group story is running in the game scene. Each test then changes one thing, mostly through
 * partner.Client, and gives the managers time to react: Steps runs many short frames, while Step
 * with a number makes one frame of that many seconds. What came of it is read from
 * dialogs.Messages, CurrentScene and the room as either side sees it.
 */
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Engine.Tests;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Tests.Server;
using Velmora.UI.Dialogs;

namespace Velmora.Tests.Multiplayer;

/// <summary>What a player is told, and where the game leads, when the partner of a story is not there any more.</summary>
public sealed class PartnerWatchTests : EngineTest
{
    /// <summary>
    /// Stands in for the player: Messages collects the texts in the order in which they were shown,
    /// and calling OnOk presses the button.
    /// </summary>
    private readonly FakeDialogs dialogs;
    private readonly GroupScenarioManager session;
    private readonly EchoPartner partner;

    /// <summary>
    /// Content and StartScene have to be there before the managers that read them are made. The
    /// session must exist before the partner can join it.
    /// </summary>
    public PartnerWatchTests()
    {
        dialogs = new FakeDialogs();
        var content = new ContentFolder();
        foreach (string scene in new[] { SceneNames.Game, SceneNames.Matching })
            content.Write($"Scenes/{scene}.xml", $"<Scene><Object name='{scene}' /></Scene>");

        // Only one text is translated, so every other message appears in the assertions as its
        // bare key, such as KVS31_DLG_9_DESC. The placeholder makes visible which room the player
        // is asked about.
        content.Write("Languages/languages.json", """[{ "IsoName": "en" }]""");
        content.Write("Languages/en.json", """{ "KVS24_SESSION_ALERT1_DESC": "Leave room {0}?" }""");
        GlobalSceneManager.StartScene = SceneNames.Game;
        Make<GlobalSceneManager>();
        Make<MasterDataManager>();
        GameManager game = Make<GameManager>();
        game.SetPackageName("test.story", isSolo: true);
        Make<GroupScenarioPlaybackController>();
        session = Make<GroupScenarioManager>();
        partner = EchoPartner.Join(session, () => Step());
        partner.Client.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        session.Client!.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        Steps(30);
        // The story counts as solo until both players have said GotoAvatar and thirty frames have
        // carried that across. A partner whose state is still None would otherwise send the game
        // to the lobby, as a test below shows.
        game.SetPackageName("test.story", isSolo: false);
    }

    private static string CurrentScene => GlobalSceneManager.Instance.CurrentScene;

    /// <summary>
    /// The one who leaves goes to the lobby without a dialog. The partner learns of it by the room
    /// property IsMatchingEnd, read here from the partner's own copy.
    /// </summary>
    [Fact]
    public void Who_leaves_hears_nothing_and_the_partner_hears_of_it()
    {
        GameManager.Instance.LeaveRoom();
        Steps(200);

        Assert.Empty(dialogs.Messages);
        Assert.Equal(SceneNames.Matching, CurrentScene);
        Assert.True(partner.Client.Room!.RoomProperties.IsMatchingEnd.GetValue());
    }

    /// <summary>
    /// Leaving must not hang on the flag staying true: the partner sets it back before the game has
    /// had another frame, and the game still has to get out of the room.
    /// </summary>
    [Fact]
    public void Who_leaves_does_not_wait_for_a_partner_who_is_in_the_lobby_and_has_taken_the_end_back()
    {
        CustomProperty<bool> end = partner.Client.Room!.RoomProperties.IsMatchingEnd;
        GameManager.Instance.LeaveRoom();
        while (!end.GetValue())
            Step();

        // The window stands still meanwhile.
        end.SetValue(false);
        // Only the clock and the partner move here. A Step would also run the game, which could
        // then leave before the flag is back at false.
        for (int frame = 0; frame < 30; frame++)
        {
            Time.Advance(TimeSpan.FromSeconds(Frame));
            partner.Client.Update();
        }

        Assert.False(end.GetValue());
        Steps(200);
        Assert.Null(session.Client!.Room);
    }

    /// <summary>
    /// After the drop, 58 seconds bring no question and two more do. Left unanswered, it is not
    /// repeated within the next 1200 seconds; at 1800 another text follows. The short Step after a
    /// long one gives the managers a frame to act on the time that has passed.
    /// </summary>
    [Fact]
    public void Who_waits_too_long_may_leave_or_wait_on()
    {
        partner.Client.RoomClient.Disconnect();
        Steps(30);
        Step(58);
        Step();
        Assert.Empty(dialogs.Messages);

        Step(2);
        Step();
        Assert.Equal(["Leave room 00001?"], dialogs.Messages);

        Step(600);
        Step(600);
        Assert.Single(dialogs.Messages);

        Step(600);
        Step();
        Assert.Equal("KVS31_DLG_11_DESC", dialogs.Messages[^1]);
    }

    /// <summary>
    /// Destroying the dialog imitates a scene change that takes the unanswered question with it.
    /// The question has to come back, but not while the curtain is closed.
    /// </summary>
    [Fact]
    public void Who_was_asked_to_leave_while_a_chapter_changed_is_asked_again()
    {
        partner.Client.RoomClient.Disconnect();
        Steps(30);
        Step(62);
        Step();
        Scenes.Find<ModalMessage>()!.SceneObject.Destroy();
        // Keeps the action that CloseCurtain hands over. Until it is called the curtain stays
        // down, so the thirty frames below must add no message.
        Action? open = null;
        GlobalSceneManager.CloseCurtain(onClosed => open = onClosed, () => { });
        Steps(30);
        Assert.Single(dialogs.Messages);

        open!();
        Steps(30);
        Assert.Equal(["Leave room 00001?", "Leave room 00001?"], dialogs.Messages);

        dialogs.OnOk!();
        Steps(200);
        Assert.Equal(SceneNames.Matching, CurrentScene);
        Assert.Equal(2, dialogs.Messages.Count);
    }

    /// <summary>
    /// The question withdraws itself: nobody presses OK, yet the dialog is gone once the partner
    /// has joined again. The room's name is noted first, while the partner's client still has the
    /// room.
    /// </summary>
    [Fact]
    public void Nobody_is_asked_to_leave_a_partner_who_is_back()
    {
        string room = partner.Client.Room!.Name;
        partner.Client.RoomClient.Disconnect();
        Steps(30);
        Step(62);
        Step();
        Assert.NotNull(Scenes.Find<ModalMessage>());

        partner.Client.Connect("velmora");
        Steps(30);
        partner.Client.JoinRoom(room);
        Steps(30);
        Assert.True(session.Client!.IsRoomReady);
        Assert.Null(Scenes.Find<ModalMessage>());
    }

    /// <summary>
    /// The partner is still connected here, only no longer at GotoAvatar. So the game goes to the
    /// lobby without a word and keeps the room, unlike after a partner who has left.
    /// </summary>
    [Theory]
    [InlineData(MatchingSceneState.None)]
    [InlineData(MatchingSceneState.GotoTitle)]
    public void A_partner_who_has_started_the_game_again_or_was_sent_elsewhere_is_met_in_the_lobby(MatchingSceneState place)
    {
        partner.Client.LocalPlayer!.MatchingSceneState.Set(place);
        Steps(60);

        Assert.Equal(SceneNames.Matching, CurrentScene);
        Assert.NotNull(session.Client!.Room);
        Assert.Empty(dialogs.Messages);
    }

    /// <summary>
    /// Both lobbies have the same scene name, so the Scene object itself is kept for comparison.
    /// NotSame proves that the lobby was loaded afresh, and IsStarting that the begun start was
    /// given up.
    /// </summary>
    [Fact]
    public void A_partner_who_is_lost_while_the_story_begins_is_met_in_the_lobby_again()
    {
        GlobalSceneManager.LoadMatchingScene();
        Steps(10);
        Scene lobby = Scenes.Active;
        Make<FakeServer>().Answer = _ => null;
        GameManager.Instance.RequestGroupGameStart(plovraId: 1, episodeId: 1, endingId: 0, isResume: true);
        Steps(30);
        Assert.Same(lobby, Scenes.Active);

        partner.Client.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.None);
        Steps(60);
        Assert.Equal(SceneNames.Matching, Scenes.Active.Name);
        Assert.NotSame(lobby, Scenes.Active);
        Assert.False(GameManager.Instance.IsStarting);
    }

    /// <summary>
    /// Here the partner ends the matching on purpose. The player is told once, and after OK the
    /// game leaves the room as well as the story.
    /// </summary>
    [Fact]
    public void A_partner_who_leaves_ends_the_story_of_both()
    {
        partner.Client.Room!.RoomProperties.IsMatchingEnd.SetValue(true);
        Steps(30);
        Assert.Equal(["KVS31_DLG_9_DESC"], dialogs.Messages);

        dialogs.OnOk!();
        Steps(200);
        Assert.Equal(SceneNames.Matching, CurrentScene);
        Assert.Null(session.Client!.Room);
        Assert.Single(dialogs.Messages);
    }

    /// <summary>
    /// The wish is answered with false, not left open: Assert.False also fails on null, the value
    /// before any answer. The 768 frames leave room for a second message, which must not come.
    /// </summary>
    [Fact]
    public void A_wish_ends_without_a_further_word_when_the_partner_leaves()
    {
        bool? isAgreed = null;
        GameManager.Instance.StartTask(GameManager.Instance.AskPartner(CommonWish.NewGame, agreed => isAgreed = agreed));
        partner.Client.Room!.RoomProperties.IsMatchingEnd.SetValue(true);
        Steps(10);
        partner.Client.LeaveRoom();
        Steps(64 * 12);
        Assert.False(isAgreed);
        Assert.Equal(["KVS31_DLG_9_DESC"], dialogs.Messages);
    }

    /// <summary>
    /// The open Ask is seen as PartnerWish first, so that the null at the end shows a wish
    /// withdrawn and not one that never arrived.
    /// </summary>
    [Fact]
    public void A_partner_who_has_left_wishes_nothing_any_more()
    {
        partner.Client.LocalPlayer!.Ask.Set(new() { Attempt = 1, Wish = CommonWish.NewGame, IsOpen = true });
        Steps(30);
        Assert.Equal(CommonWish.NewGame, GameManager.Instance.PartnerWish);

        partner.Client.Room!.RoomProperties.IsMatchingEnd.SetValue(true);
        Steps(30);
        partner.Client.LeaveRoom();
        Steps(30);
        Assert.Null(GameManager.Instance.PartnerWish);
    }

    /// <summary>
    /// The player reads the message only after a stranger has taken the free place. OK then leads
    /// to the lobby with the room kept, whereas without a newcomer the room is left.
    /// </summary>
    [Fact]
    public void Somebody_else_who_comes_when_the_partner_has_left_is_met_in_the_lobby()
    {
        partner.Client.Room!.RoomProperties.IsMatchingEnd.SetValue(true);
        Steps(30);
        partner.GiveWayTo("other", () => Step());
        Steps(30);

        dialogs.OnOk!();
        Steps(60);
        Assert.Equal(SceneNames.Matching, CurrentScene);
        Assert.Equal("other", session.GetPartnerNickname());
        Assert.True(session.Client!.IsRoomReady);
        Assert.Single(dialogs.Messages);
    }

    /// <summary>
    /// Remember ties the nickname to this room before the partner goes. When the same name returns,
    /// the lobby is reached although OnOk is not called.
    /// </summary>
    [Fact]
    public void A_friend_who_has_left_and_comes_back_is_met_in_the_lobby_without_a_button()
    {
        KeptRoom.Remember(partner.Client.Room!.Name, "partner");
        partner.Client.Room.RoomProperties.IsMatchingEnd.SetValue(true);
        Steps(30);
        Assert.Equal(["KVS31_DLG_9_DESC"], dialogs.Messages);

        partner.GiveWayTo("partner", () => Step());
        Steps(60);
        Assert.Equal(SceneNames.Matching, CurrentScene);
        Assert.True(session.Client!.IsRoomReady);
    }

    /// <summary>
    /// A message that vanished unread is shown a second time. Once it has been confirmed, a third
    /// must not follow.
    /// </summary>
    [Fact]
    public void Who_has_not_read_that_the_partner_left_is_told_again()
    {
        partner.Client.Room!.RoomProperties.IsMatchingEnd.SetValue(true);
        Steps(30);
        Scenes.Find<ModalMessage>()!.SceneObject.Destroy();
        Steps(30);
        Assert.Equal(["KVS31_DLG_9_DESC", "KVS31_DLG_9_DESC"], dialogs.Messages);

        dialogs.OnOk!();
        Steps(200);
        Assert.Equal(SceneNames.Matching, CurrentScene);
        Assert.Equal(2, dialogs.Messages.Count);
    }

    /// <summary>
    /// StartGameV1 returns false for this text. After the player confirms the dialog, the partner
    /// must see the end flag too, or it would wait for a story that cannot go on.
    /// </summary>
    [Fact]
    public void The_partner_hears_of_a_chapter_that_this_game_cannot_read()
    {
        GameManager.Instance.LoadComponents();
        Assert.False(GameManager.Instance.StartGameV1("timing_QTE(pointInterval:fast)", "chapter"));
        dialogs.OnOk!();
        Steps(60);
        Assert.True(partner.Client.Room!.RoomProperties.IsMatchingEnd.GetValue());
        Assert.Equal(SceneNames.Matching, CurrentScene);
    }

    /// <summary>
    /// The wish is checked from the partner's side, where Room.Partner is this game. It has to be
    /// closed there as well as answered with false here, and no dialog may tell of it.
    /// </summary>
    [Fact]
    public void A_wish_ends_when_the_partner_is_met_in_the_lobby()
    {
        bool? isAgreed = null;
        GameManager.Instance.StartTask(GameManager.Instance.AskPartner(CommonWish.NewGame, agreed => isAgreed = agreed));
        Steps(30);
        Assert.True(partner.Client.Room!.Partner!.Ask.Value.IsOpen);

        partner.Client.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.None);
        Steps(60);
        Assert.False(isAgreed);
        Assert.False(partner.Client.Room.Partner.Ask.Value.IsOpen);
        Assert.Empty(dialogs.Messages);
    }
}
