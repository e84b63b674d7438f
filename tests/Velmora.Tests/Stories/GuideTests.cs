using Velmora.Data.User;
using Velmora.UI.Login;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories;

/// <summary>A new player is shown how a story is read, once and to the end.</summary>
public sealed class GuideTests() : ServedStoryTest(
    "story.guide",
    """{ "questionnaires": [{ "id": 1, "pages": [{ "question": "Why?", "options": ["So", "Or so"] }] }] }""",
    """{ "id": 82 }""",
    ["() One, [name:mira]."])
{
    private static bool IsInGuide => Scenes.Find<TitleTutorialPageWindow>() is not null;

    private static bool IsAskedForName => Scenes.Find<InputNamePageWindow>() is not null;

    [Fact]
    public void A_guide_that_was_left_comes_again_and_one_that_was_seen_does_not()
    {
        StartGame();
        Reader.GoOnUntil(() => IsInGuide);
        Reader.Press("Next");

        StartGame();
        Reader.WaitUntil(() => IsInGuide);
        Reader.GoOnUntil(() => IsAskedForName);

        StartGame();
        Reader.WaitUntil(() => IsAskedForName);

        LoseServerData();
        StartGame();
        Reader.WaitUntil(() => IsAskedForName);
    }

    [Fact]
    public void Who_has_read_a_story_is_not_shown_how_to_by_a_server_that_has_lost_its_data()
    {
        StartGame();
        Reader.GoOnUntil(() => StoryReader.Line.Length > 0);

        // Older games did not keep the answers.
        UserDataManager.Instance.Memory.Questionnaires.Clear();
        UserDataManager.Instance.SaveMemory();
        LoseServerData();
        StartGame();
        Reader.GoOnUntil(() => IsInGuide || StoryReader.Line.Length > 0);
        Assert.False(IsInGuide);
    }

    private void LoseServerData()
    {
        Server.Kill();
        foreach (string file in Directory.GetFiles(Folder, "server.db*"))
            File.Delete(file);

        RestartServer();
    }
}
