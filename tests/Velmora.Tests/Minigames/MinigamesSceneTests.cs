using Velmora.Core.Constants;
using Velmora.Minigames;
using Velmora.Tests.Stories;
using Velmora.UI.Framework;

namespace Velmora.Tests.Minigames;

public sealed class MinigamesSceneTests : PlayTest
{
    [Fact]
    public void The_way_back_leads_into_the_story_that_was_left()
    {
        WriteStory("() One.\n() Two.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Count == 1);
        GlobalSceneManager.LoadScene(SceneNames.MiniGames);
        Steps(60);

        GlobalSceneManager.ShowShop([]);
        Assert.False(GlobalSceneManager.IsShowModal<HXUIModal>());

        Reader.Press("Back");
        Steps(120);
        Reader.ReadUntil(() => Reader.Read.Count == 2);
        Assert.Equal(": Two.", Reader.Read[^1]);
        Assert.Null(MinigamesUIManager.FindInstance());
    }
}
