using Velmora.Data.User;
using Velmora.Debug;
using Velmora.Debug.Settings;
using Velmora.Multiplayer;
using Velmora.Tests.Multiplayer;
using Velmora.Tests.Server;
using Velmora.Tests.UI.Game;
using Velmora.UI.Dialogs;
using Velmora.UI.Game.Menu;
using Velmora.Wire;

namespace Velmora.Tests.Debug;

public sealed class AccountToolsTests : EpisodeTest
{
    private readonly DebugManager tools;
    private readonly FakeServer server;

    private static UserDataManager User => UserDataManager.Instance;

    public AccountToolsTests()
    {
        tools = Make<DebugManager>();
        server = Make<FakeServer>();
    }

    [Theory]
    [InlineData("rubies", "12", """[ { "id" : "012003", "asset_id" : "5", "asset_num" : "12" }, { "id" : "050001" } ]""")]
    [InlineData("tickets", "3", """[ { "id" : "012003", "asset_id" : "7", "asset_num" : "3" }, { "id" : "050001" } ]""")]
    [InlineData("points", "1", """[ { "id" : "012003", "asset_id" : "9", "asset_num" : "1" }, { "id" : "050001" } ]""")]
    [InlineData("points", "", "")]
    [InlineData("ending", null, "\"ending_ids\" : [ 1 ]")]
    public void A_number_is_asked_for_and_reaches_the_server(string tool, string? typed, string sent)
    {
        (tool switch { "rubies" => tools.AddRubies, "tickets" => tools.AddTickets, "points" => tools.AddPoint, _ => (Action)tools.OpenEnding })();
        Steps(40);
        ModalInput dialog = Scenes.Find<ModalInput>()!;
        dialog.Field!.Text = "-5";
        Assert.False(dialog.OkButton!.Interactable);
        dialog.Field.Text = typed ?? "1";
        Assert.Equal(typed != "", dialog.OkButton.Interactable);
        Tap(dialog.OkButton.SceneObject);
        Steps(40);
        Assert.Contains(sent, string.Concat(server.Batches));
        Assert.Equal(sent.Length > 0, server.Batches.Count > 0);
    }

    [Fact]
    public void A_new_balance_is_asked_for_at_once()
    {
        tools.InitAsset();
        Steps(4);
        Assert.Equal("""[ { "id" : "012002" }, { "id" : "050001" } ]""", Assert.Single(server.Batches));
    }

    [Theory]
    [InlineData(true, "AUTO, CHAPTER CHANGE, JUMP TO, SHOW DEBUG INFO")]
    [InlineData(false, "")]
    public void Templates_can_have_a_list_that_players_find_empty(bool isDevelopment, string rows)
    {
        Build.IsDevelopment = isDevelopment;
        GlobalSceneManager.ShowModal<GameSettingUI>("Prefabs/Modals/GameSettingUI");
        Steps(4);
        Assert.Equal(rows, string.Join(", ", Scenes.FindAll<SettingItem>().Select(row => row.Title!.Text)));

        GlobalDebugUI mark = Make<GlobalDebugUI>();
        Step();
        Assert.True(mark.SceneObject.IsDestroyed);
    }

    [Fact]
    public void Only_the_true_endings_are_opened()
    {
        server.Answer = ListEndings;
        tools.OpenOnlyTrueEndingAndPrepareToJumpTitle();
        Steps(40);
        Assert.Contains("\"ending_ids\" : [ 11, 13 ]", server.Batches[^1]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Neither_the_story_nor_the_friend_is_left_behind(bool isNewPlayer)
    {
        server.Answer = ListEndings;
        EchoPartner partner = EchoPartner.Join(Make<GroupScenarioManager>(), () => Step());
        Game.IsSolo = false;
        Game.SetInGameFlg(new UserSaveData(""));
        (isNewPlayer ? tools.InitUser : (Action)tools.OpenOnlyTrueEndingAndPrepareToJumpTitle)();
        Steps(40);
        PressOk();
        Steps(100);
        Assert.False(Game.IsWithPartner);
        Assert.False(Game.IsInGame);
        Assert.True(partner.Client.Room!.RoomProperties.IsMatchingEnd.GetValue());
    }

    [Fact]
    public void Whoever_makes_a_new_player_of_this_one_is_asked_first()
    {
        string save = Path.Combine(GameManager.SaveDataPath, "1");
        Directory.CreateDirectory(save);
        User.UserLocal.LangCode = "ja";
        User.Memory.Endings.Add(new() { Package = "test.story" });
        User.SaveMemory();
        tools.InitUser();
        Steps(40);
        Assert.True(Directory.Exists(save));
        Assert.Empty(server.Batches);

        PressOk();
        Steps(40);
        Assert.Contains("012001", Assert.Single(server.Batches));
        Assert.False(Directory.Exists(save));

        // What the game still knew it would tell the server of the new player.
        Assert.Equal((null, 0), (User.UserLocal.LangCode, User.Memory.Endings.Count));
    }

    private static WireValue ListEndings(string batch) => batch.Contains("050023")
        ? WireValue.Map(("050023", WireValue.Map(("endings", WireValue.List(new[] { 0, 1, 2, 1 }.Select((type, index) =>
            WireValue.Map(("ending_id", index + 10), ("ending_type", type))))))))
        : WireValue.Map();

    private void PressOk() => Tap(Scenes.Find<ModalMessage>()!.SceneObject.Child<Engine.UI.Controls.Button>("ok")!.SceneObject);
}
