using System.Numerics;
using Velmora.Data.Master;
using Velmora.Debug;
using Velmora.Engine.UI;
using Velmora.UI.Endings;
using Velmora.UI.Game.Menu;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories;

/// <summary>Who has read a story begins it again, from its title or from within.</summary>
public sealed class BeginAgainTests : ServedStoryTest
{
    private const string Package = "story.again";

    private const string Start =
        """
        if(exp:EFLG_met==1)
        {
        () As if we had met.
        }
        () One.
        """;

    private const string End =
        """
        set_expression(CFLG_ending = 2)
        set_expression(EFLG_met = 1)
        () Two.
        """;

    public BeginAgainTests()
        : base(
            Package,
            "{}",
            """
            {
              "id": 79, "products": [{ "key": "lamp", "rubies": 7 }],
              "endings": [{ "id": 1, "title": "Gone" }, { "id": 2, "title": "Stayed", "chapter": 1, "flags": { "EFLG_met": 1 } }]
            }
            """,
            [Start, End])
    {
    }

    [Fact]
    public void Who_has_read_a_story_to_its_end_goes_on_when_it_gets_another_chapter()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);

        File.Delete(Path.Combine(Folder, "bin", $"{Package}.zip"));
        PlayableStory.Write(Folder, Package, [Start, End, "if(exp:EFLG_met==1)\n{\n() Three, as friends.\n}"]);
        RestartServer();
        StartGame();
        Assert.Equal("Three, as friends.", Reader.ReadLine());
    }

    [Fact]
    public void Whoever_begins_again_from_the_title_knows_of_the_ending_that_is_marked_there()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        Reader.WaitUntil(() => Scenes.Find<TitlePageWindow>() is { EndingList.IsActive: true, NewMark.IsActive: true });
        ReadTo("One.");
        GameManager.Instance.BackToHome();
        Reader.WaitUntil(() => Scenes.Find<TitlePageWindow>() is { EndingList.IsActive: true });
        Assert.False(Scenes.Find<TitlePageWindow>()!.NewMark!.IsActive);
    }

    [Fact]
    public void A_story_ends_before_its_player_becomes_a_new_one_also_where_the_server_refuses()
    {
        StartGame();
        ReadTo("One.");
        Server.Kill();
        DebugManager.Instance.InitUser();
        Steps(40);
        Reader.Press("ok");
        Reader.WaitUntil(() => Scenes.FindAll<Label>().Any(label => label.Text.Contains("The game server isn’t answering.")));
        Assert.NotNull(Scenes.Find<TitlePageWindow>());
        Assert.False(GameManager.Instance.IsInGame);
        Assert.False(Directory.Exists(GameManager.SaveDataPath));
    }

    [Fact]
    public void Who_leaves_a_story_finds_it_in_front_of_the_others_and_can_go_on_from_its_slot()
    {
        StartGame();
        ReadTo("Two.");
        var row = new TopPlovraGroup { Name = "VELMORA_TITLE" };
        row.BannerList.AddRange([TopPlovraGroup.MakeBanner(5, 0, 4), TopPlovraGroup.MakeBanner(79, 0, 4)]);
        MasterDataManager.Instance.TopPlovraList.Add(row);

        GameManager.Instance.BackToHome();
        Reader.WaitUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        Assert.Equal([79, 5], row.BannerList.Select(banner => banner["plovra_id"]));

        GameManager.Instance.RequestGameStart(79, MasterDataManager.GetPlovraMasterData(79)!.FirstEpisodeId, GameManager.DEFAULT_SAVE_SLOT);
        Assert.Equal("Two.", Reader.ReadLine());
    }

    [Fact]
    public void Who_starts_the_game_after_the_end_of_a_story_finds_its_shop_in_the_menu()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        StartGame();
        Reader.WaitUntil(() => Scenes.Find<TitlePageWindow>() is not null && MasterDataManager.Instance.LocalProducts.Count > 0);
        Reader.Press("Menu");
        Assert.True(Scenes.Find<ModalCommonMenu>()!.Shop!.IsActive);
    }

    [Fact]
    public void The_flags_of_an_ending_that_was_opened_end_with_its_play()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        Reader.Press("EndingList");
        Reader.WaitUntil(() => FindEnding() is not null);
        Tap(FindEnding()!.Value);
        ReadTo("As if we had met.");

        Reader.Press("Menu");
        Reader.Press("Restart");
        Reader.Press("ok");
        Reader.WaitUntil(() => StoryReader.Line.Length == 0);
        Assert.Equal("One.", Reader.ReadLine());

        static Vector2? FindEnding() => StoryReader.Find(Scenes.FindAll<EndingListItem>().ElementAtOrDefault(1)?.Button);
    }
}
