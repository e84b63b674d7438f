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

        Assert.False(Ask<RoomConfirmResponse>((done, failed) => api.RequestRoomConfirmSolo(Story, "1.0", "2", done, failed)).IsExistScenarioSaveData);
        alone.PlayerId = user.PlayerData!.PlayerId;
        Do((done, failed) => api.RequestAvaterChoice(alone, Story, new() { Name = "Mira" }, new("mira", "1"), done, failed));
        Begin(chapter: 0, isResumed: true);
        Assert.Equal(("Mira", 0), (user.UserScenarioSaveDataIndividual!.CharaName, user.UserScenarioSaveDataIndividual.ChapterId));

        Begin(chapter: 1);
        Assert.Equal((1, 1), (user.UserScenarioSaveDataIndividual.ChapterId, user.UserScenarioSaveDataIndividual.CommandId));
        Do((done, failed) => api.RequestPlovraResource(Story, TestStories.Package, ["abc"], done, failed));
        Assert.Equal(["abc"], MasterDataManager.Instance.PlovraResourceResponseData.Keys);
        LocalProductData logbook = MasterDataManager.GetLocalProduct(1, "logbook")!;
        Do((done, failed) => api.RequestLocalPurchase(alone, logbook, 1, done, failed));
        Assert.Equal((1, 1), (user.GetLocalProductNum(logbook), user.UserStatus.Ruby));

        Assert.Equal(0, Clear(chapter: 1, flags: "")!.ClearEndingId);
        Begin(chapter: 2);
        GroupEpisodeClearResponse end = Clear(chapter: 2, flags: """{"CFLG_ending":2.0}""")!;
        Assert.Equal((2, 3), (end.ClearEndingId, end.ClearBonuses[0].AssetNum));

        var place = new UserScenarioSaveData { PlovraID = Story };
        Do((done, failed) => api.RequestGetPlayerData(place, done, failed));
        Assert.Equal([2], user.PlayerData!.OpenEndingIds);
        Assert.Equal(
            ["Dark", "Light"],
            Ask<EndingListResponse?>((done, failed) => api.RequestGetEndingList(alone.PlayerId, place, done, failed))!.Endings.Select(ending => ending.TitleKey));

        // Once more from where the way to the true ending begins, and then a new game, left in its second chapter.
        Begin(chapter: 0, ending: 2);
        Assert.Equal((2, 1), (user.UserScenarioSaveDataIndividual!.ChapterId, user.PlayerData!.EndFlags.Get("EFLG_met")));
        Do((done, failed) => api.RequestStartOver(alone, Story, 1, done, failed));
        Begin(chapter: 1);
        Begin(chapter: 2);

        SignInAndLogIn(isKnown: true);
        Assert.True(Ask<RoomConfirmResponse>((done, failed) => api.RequestRoomConfirmSolo(Story, "1.0", "2", done, failed)).IsExistScenarioSaveData);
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
        Do((done, failed) => network.OauthRequest(done, failed));
        Assert.Equal(isKnown, network.IsInitializedUser);
        Assert.Equal(TestStories.Package, Assert.Single(Ask<List<PlovraPackage>>((done, failed) => api.RequestPlovraGroup("", done, failed))).PackageName);
        if (!isKnown)
            Do((done, failed) => api.RequestLanguageSelect(MasterDataManager.Instance.LanguageList[0].LanguageId, done, failed));

        Do((done, failed) => api.RequestStartupLogin(done, failed));
        Assert.Equal(isKnown, user.GetIsFinishTutorial());
        Do((done, failed) => api.RequestLogin(done, failed));
        Assert.NotNull(MasterDataManager.GetPlovraMasterData(Story));
    }

    private void Begin(int chapter, int ending = 0, bool isResumed = false) =>
        Do((done, failed) => api.RequestGroupEpisodeStart(Story, 1, chapter, ending, alone, isResumed, done, failed));

    private GroupEpisodeClearResponse? Clear(int chapter, string flags)
    {
        var save = new UserSaveData("") { PlovraId = Story, EpisodeId = 1, ChapterId = chapter, CommandId = 9, ChapterFlags = ScenarioFlags.Parse(flags) };
        Do((done, failed) => api.RequestGroupEpisodeSave(alone, GroupSaveType.ScenarioEnd, save, done, failed));
        return Ask<GroupEpisodeClearResponse?>((done, failed) => api.RequestGroupEpisodeClear(Story, 1, chapter, alone, done, failed));
    }

    private void Do(Action<Action, Action> operation) => Ask<bool>((done, failed) => operation(() => done(true), failed));

    /// <summary>Runs the game until the operation has succeeded.</summary>
    private T Ask<T>(Action<Action<T>, Action> operation)
    {
        (bool IsDone, T? Answer) result = default;
        operation(answer => result = (true, answer), () => Assert.Fail("The operation has failed."));
        StepUntil(() =>
        {
            Assert.Empty(dialogs.Messages);
            return result.IsDone;
        });
        return result.Answer!;
    }
}
