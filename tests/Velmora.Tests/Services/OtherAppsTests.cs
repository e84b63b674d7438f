using Velmora.Engine.Tests;
using Velmora.Services.Platform;

namespace Velmora.Tests.Services;

public sealed class OtherAppsTests : EngineTest
{
    [Fact]
    public void Where_no_app_opens_its_page_does_after_a_moment_and_once()
    {
        List<string> opened = [];
        Browser.Opener = address =>
        {
            opened.Add(address.AbsoluteUri);
            return true;
        };
        GameManager game = Make<GameManager>();
        game.StartTask(OtherApps.OpenAppOrUrl("https://app.example/", "https://page.example/"));
        game.StartTask(OtherApps.OpenAppOrUrl("https://app.example/", "https://other.example/"));
        Assert.Equal(["https://app.example/"], opened);

        Step(1.1f);
        Step();
        Assert.Equal(["https://app.example/", "https://page.example/"], opened);

        // This build has no page in a social network.
        OtherApps.OpenFacebookApp();
        Assert.Equal(2, opened.Count);
    }
}
