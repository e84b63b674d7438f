using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Engine.Sound;
using Velmora.Multiplayer;
using Velmora.Tests.Multiplayer;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Game.Menu;

namespace Velmora.Tests.Stories;

/// <summary>The player looks at how the story ended.</summary>
public sealed class LastPageTests() : ServedStoryTest(
    "story.end", "{}", """{ "id": 1, "endings": [{ "id": 1, "title": "Home" }] }""", ["() One."])
{
    [Fact]
    public void Whoever_leaves_the_last_page_hears_of_no_place_that_is_kept()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<EndingRankPageWindow>()?.Title?.Text == "Home");
        ModalCommonMenu.Show();
        Steps(60);
        Reader.Press("Leave");
        Steps(60);
        Assert.Equal(MasterDataManager.I18N("STORY_IS_READ"), Scenes.Find<ModalMessage>()?.Data[ModalMessage.PARAM_MESSAGE_TEXT]);
    }

    [Fact]
    public void A_story_whose_last_chapter_brings_nothing_ends_with_one_sound()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<EndingRankPageWindow>()?.Title?.Text == "Home");
        AudioClip? sound = Resources.Load<AudioClip>("Interface/Reward");
        Assert.Single(Scenes.FindAll<AudioSource>(), source => source.Clip == sound);
    }

    [Fact]
    public void A_story_that_names_no_endings_ends_with_what_its_last_chapter_has_brought()
    {
        File.WriteAllText(Path.Combine(Folder, "story.end.json"), """{ "id": 1, "chapterBonus": { "tickets": 2 } }""");
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<EndingRankPageWindow>() is { Ways.IsActive: true });
        EndingRankPageWindow page = Scenes.Find<EndingRankPageWindow>()!;
        Assert.Equal(("The End", "+2"), (page.Title!.Text, page.Bonus!.TextAssetNum!.Text));
        Assert.True(page.Bonus.AssetIconTicket!.IsActiveInTree);
        Assert.False(page.AlternateEnd!.IsActive);
    }

    [Fact]
    public void An_ending_can_be_read_before_the_partner_is_met_again()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<EndingRankPageWindow>()?.Title?.Text == "Home");
        EchoPartner.Join(GroupScenarioManager.Instance, Pass);
        GameManager.Instance.SetPackageName(GameManager.Instance.PackageName, isSolo: false);
        Steps(100);
        Assert.NotNull(Scenes.Find<EndingRankPageWindow>());

        Reader.GoOnUntil(() => GlobalSceneManager.Instance.CurrentScene == SceneNames.Matching);
    }
}
