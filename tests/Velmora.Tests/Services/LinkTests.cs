using Velmora.Engine.Tests;
using Velmora.Services.Platform;

namespace Velmora.Tests.Services;

public sealed class LinkTests : EngineTest
{
    [Theory]
    [InlineData("velmora://referrer?referrer=a%20poster", "a poster")]
    [InlineData("velmora://referrer?referrer=poster=3", "poster")]
    [InlineData("velmora://referrer?referrer=one&referrer=two", "before")]
    [InlineData("velmora://referrer?referrer", "before")]
    [InlineData("velmora://plovra?referrer=poster", "before")]
    [InlineData("poster", "before")]
    public void A_link_says_where_the_player_has_heard_of_the_game(string link, string referrer)
    {
        AppUtility.SetReferrer("before");
        DeeplinksManager.OnDeeplink(link);
        Assert.Equal(referrer, AppUtility.GetReferrer());
    }
}
