using Velmora.Core.Util.Texts;
using Velmora.Data.User;
using Velmora.Engine.Tests;

namespace Velmora.Tests.Stories;

/// <summary>Somebody puts the game aside for long, and comes back.</summary>
public sealed class LongPauseTests() : ServedStoryTest("story.pause", "{}", """{ "id": 81 }""", ["() One.\n() Two."])
{
    private static UserLocalData Player => UserDataManager.Instance.UserLocal;

    [Theory]
    [InlineData(3605, true)]
    [InlineData(3000, false)]
    public void After_an_hour_the_game_logs_in_again_and_the_story_stays(int secondsSinceLogin, bool logsIn)
    {
        StartGame();
        ReadTo("One.");
        double before = ComeBack(secondsSinceLogin);
        for (int i = 0; i < 200 && Player.LastLoginAt == before; i++)
            Pass();

        Assert.Equal(logsIn, Player.LastLoginAt > before);
        Assert.Equal("One.", StoryReader.Line);
    }

    [Theory]
    [InlineData("MainScene", "LoginScene")]
    [InlineData("TitleScene", "TitleScene")]
    public void Pages_around_the_stories_begin_with_the_login_and_the_title_in_their_place_stays(string scene, string expected)
    {
        StartGame();
        ReadTo("One.");
        var build = new ContentFolder();
        foreach (string name in new[] { scene, "LoginScene" })
            build.Write($"Scenes/{name}.xml", "<Scene />");

        AppManager.GoToMainScene();
        Steps(64);
        Assert.Equal(scene, Scenes.Active.Name);

        ComeBack(3605);
        Steps(6);
        Assert.Equal(expected, Scenes.Active.Name);
    }

    /// <returns>When the last login was.</returns>
    private double ComeBack(int secondsSinceLogin)
    {
        double before = Player.LastLoginAt = DateTimeUtility.NowUnixSeconds() - secondsSinceLogin;
        Backend.IsPaused = true;
        Steps(1);
        Backend.IsPaused = false;
        Steps(1);
        return before;
    }
}
