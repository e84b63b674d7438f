using Velmora.Core.Constants.Server;
using Velmora.Data.Master;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Server.Transport;

namespace Velmora.Tests.LocalServer;

/// <summary>The game's own operations, in the order of a first run, to the real server.</summary>
public sealed class FirstRunTests : EngineTest, IDisposable
{
    private const int Story = TestStories.Id;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-first-run-");
    private readonly FakeDialogs dialogs = new();
    private readonly GroupScenarioIdentity alone = new();
    private readonly UserDataManager user;
    private readonly NetworkManager network;
    private readonly ApiManager api;
    private readonly ServerProcess server;

    public FirstRunTests()
    {
        string stories = TestStories.Write(
            Path.Combine(folder.FullName, "stories"),
            """
            "chapterBonus": { "rubies": 3 }, "products": [{ "key": "logbook", "rubies": 4 }],
            "endings": [{ "id": 1, "title": "Dark" }, { "id": 2, "title": "Light", "isTrue": true, "chapter": 2, "flags": { "EFLG_met": 1 } }]
            """,
            """{ "start": { "rubies": 5 }, "constants": { "max_name_size": "12" } }""");
        server = ServerProcess.Start(Path.Combine(folder.FullName, "server.db"), "--stories", stories);
        AppUrlConstants.GameServer = server.Address;
        user = Make<UserDataManager>();
        Make<MasterDataManager>();
        Make<DownloadManager>();
        Make<GameManager>().SetPackageName(TestStories.Package, isSolo: true);
        network = Make<NetworkManager>();
        api = Make<ApiManager>();
    }

    [Fact]
    public void A_story_is_begun_played_to_its_end_and_gone_on_with_at_the_next_start()
    {
        SignInAndLogIn(isKnown: false);
        Assert.Equal("12", MasterDataManager.GetStringConstant("max_name_size", ""));

        Assert.False(Ask(api.RequestRoomConfirmSolo(Story, "1.0", "2")).IsExistScenarioSaveData);
        alone.PlayerId = user.PlayerData!.PlayerId;
        Do(api.RequestAvaterChoice(alone, Story, new() { Name = "Mira" }, new("mira", "1")));
        Begin(chapter: 0, isResumed: true);
        Assert.Equal(("Mira", 0), (user.UserScenarioSaveDataIndividual!.CharaName, user.UserScenarioSaveDataIndividual.ChapterId));

        Begin(chapter: 1);
        Assert.Equal((1, 1), (user.UserScenarioSaveDataIndividual.ChapterId, user.UserScenarioSaveDataIndividual.CommandId));
        Do(api.RequestPlovraResource(Story, TestStories.Package, ["abc"]));
        Assert.Equal(["abc"], MasterDataManager.Instance.PlovraResourceResponseData.Keys);
        LocalProductData logbook = MasterDataManager.GetLocalProduct(1, "logbook")!;
        Do(api.RequestLocalPurchase(alone, logbook, 1));
        Assert.Equal((1, 1), (user.GetLocalProductNum(logbook), user.UserStatus.Ruby));

        Assert.Equal(0, Clear(chapter: 1, flags: "")!.ClearEndingId);
        Begin(chapter: 2);
        GroupEpisodeClearResponse end = Clear(chapter: 2, flags: """{"CFLG_ending":2.0}""")!;
        Assert.Equal((2, 3), (end.ClearEndingId, end.ClearBonuses[0].AssetNum));

        var place = new UserScenarioSaveData { PlovraID = Story };
        Do(api.RequestGetPlayerData(place));
        Assert.Equal([2], user.PlayerData!.OpenEndingIds);
        Assert.Equal(
            ["Dark", "Light"],
            Ask(api.RequestGetEndingList(alone.PlayerId, place))!.Endings.Select(ending => ending.TitleKey));

        // Once more from where the way to the true ending begins, and then a new game, left in its second chapter.
        GameManager.Instance.GiveUpPlace();
        Begin(chapter: 0, ending: 2);
        Assert.Equal((2, 1), (user.UserScenarioSaveDataIndividual!.ChapterId, user.PlayerData!.EndFlags.Get("EFLG_met")));
        Do(api.RequestStartOver(alone, Story, 1));
        Begin(chapter: 1);
        Begin(chapter: 2);

        SignInAndLogIn(isKnown: true);
        Assert.True(Ask(api.RequestRoomConfirmSolo(Story, "1.0", "2")).IsExistScenarioSaveData);
        Begin(chapter: 0, isResumed: true);
        Assert.Equal(2, user.UserScenarioSaveDataIndividual.ChapterId);
        Assert.Equal(7, user.UserStatus.Ruby);
    }

    void IDisposable.Dispose()
    {
        server.Dispose();
        folder.Delete(recursive: true);
        Dispose();
    }

    private void SignInAndLogIn(bool isKnown)
    {
        Do(network.OauthRequest());
        Assert.Equal(isKnown, network.IsInitializedUser);
        Assert.Equal(TestStories.Package, Assert.Single(Ask(api.RequestPlovraGroup(""))).PackageName);
        if (!isKnown)
            Do(api.RequestLanguageSelect(MasterDataManager.Instance.LanguageList[0].LanguageId));

        Do(api.RequestStartupLogin());
        Assert.Equal(isKnown, user.GetIsFinishTutorial());
        Do(api.RequestLogin());
        Assert.NotNull(MasterDataManager.GetPlovraMasterData(Story));
    }

    private void Begin(int chapter, int ending = 0, bool isResumed = false) =>
        Do(api.RequestGroupEpisodeStart(Story, 1, chapter, ending, alone, isResumed));

    private GroupEpisodeClearResponse? Clear(int chapter, string flags)
    {
        var save = new UserSaveData("") { PlovraId = Story, EpisodeId = 1, ChapterId = chapter, CommandId = 9, ChapterFlags = ScenarioFlags.Parse(flags) };
        Do(api.RequestGroupEpisodeSave(alone, GroupSaveType.ScenarioEnd, save));
        return Ask(api.RequestGroupEpisodeClear(Story, 1, chapter, alone));
    }

    private void Do(ServerAnswer answer)
    {
        StepUntil(() =>
        {
            Assert.Empty(dialogs.Messages);
            return answer.IsDone;
        });
        Assert.True(answer.IsAccepted);
    }

    /// <summary>Runs the game until the operation has succeeded.</summary>
    private T Ask<T>(ServerAnswer<T> answer)
    {
        Do(answer);
        return answer.Value!;
    }
}
