using Velmora.Audio;
using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Server;
using Velmora.Tests.Server;
using Velmora.UI.Login;

namespace Velmora.Tests.UI.Pages;

public sealed class LoginThemeTests : EngineTest
{
    /// <summary>A story that begins in a moment would cut the theme off.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void The_theme_begins_at_once_but_for_who_may_be_back_in_a_story_in_a_moment(int lastStory, bool isAtOnce)
    {
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        Steps(64);
        AudioManager.StopAll(0);
        ApiManager.Instance.Destroy();
        Step();
        Make<FakeServer>().IsSlow = true;

        UserDataManager.Instance.UserLocal.LastPlayedPlovraId = lastStory;
        LoginScreen.SkipsSignIn = true;
        GlobalSceneManager.ReloadLoginScene();
        StepUntil(() => Scenes.Find<LoginScreen>() is not null);
        Steps(32);
        Assert.Equal(isAtOnce, BgmController.IsPlayingMainTheme());

        Steps(64);
        Assert.True(BgmController.IsPlayingMainTheme());
    }
}
