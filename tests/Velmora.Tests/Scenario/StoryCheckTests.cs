using Velmora.Data.Stories;
using Velmora.Scenario.Checking;

namespace Velmora.Tests.Scenario;

public sealed class StoryCheckTests
{
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 1)]
    public void An_episode_that_no_player_comes_to_is_told(int episodes, int mistakes)
    {
        var story = new StoryCheck(new ScenarioManifest { Episodes = [.. Enumerable.Range(1, episodes).Select(id => new ManifestEpisode { Id = id })] });
        Assert.Equal(mistakes, story.FindMistakes("script.txt", []).Count(mistake => mistake.Contains("first episode")));
    }
}
