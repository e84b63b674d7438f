using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Engine.Tests;
using Velmora.Scenario.Checking;
using Velmora.Scenario.Parsing;

namespace Velmora.Tests.Scenario;

public sealed class StoryCheckTests : EngineTest
{
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 1)]
    public void An_episode_that_no_player_comes_to_is_told(int episodes, int mistakes)
    {
        var story = new StoryCheck(new ScenarioManifest { Episodes = [.. Enumerable.Range(1, episodes).Select(id => new ManifestEpisode { Id = id })] });
        Assert.Equal(mistakes, story.FindMistakes("script.txt", []).Count(mistake => mistake.Contains("first episode")));
    }

    [Theory]
    [InlineData("choice|{|Row @if(boat)|Swim @if(suit)|}", 1)]
    [InlineData("choice|{|Row @if(boat)@cnd(a==1)|}", 1)]
    [InlineData("choice|{|Row @if(boat)|{|choice|{|Swim @if(suit)|}|}|Stay|}", 5)]
    [InlineData("choice|{|Stay|Row @if(boat)|{|choice|{|East @if(boat)|West @if(boat)|}|}|}")]
    [InlineData("choice|{|Row @if(boat)|Stay|}")]
    [InlineData("choice|{|Row @if(boat)|Wave @if(hand)|}")]
    [InlineData("choice(timeLimit:9)|{|Row @if(boat)|}")]
    [InlineData("choice(type:objects)|{|boat @if(boat)|}")]
    public void A_choice_without_a_free_option_is_told_to_the_author_of_a_story_for_two(string script, params int[] lines) =>
        Assert.Equal(lines, FindLines(players: 2, script, "has a price"));

    [Theory]
    [InlineData("choice|{|Row @if(boat)|Look|{|() Water.|choice_restart|}|}", 1)]
    [InlineData("choice(saveSelection:true)|{|Row @if(boat)|Look|{|choice_restart|}|}")]
    [InlineData("choice|{|Row @if(boat)|Look|{|if(exp:a==1)|{|game_over|}|choice_restart|}|}")]
    [InlineData("choice|{|Row @if(boat)|Look|{|choice_restart|}|Swim|}")]
    [InlineData("choice|{|Row @if(boat)|}")]
    public void A_choice_that_only_a_price_leads_out_of_is_told(string script, params int[] lines) =>
        Assert.Equal(lines, FindLines(players: 1, script, "stays at this choice"));

    private static IEnumerable<int> FindLines(int players, string script, string mistake)
    {
        StoryFiles.PackageFolder = Path.Combine(AppPaths.Data, "bin");
        File.WriteAllText(Path.Combine(AppPaths.Data, "duet.json"), $$"""
            { "players": {{players}}, "products": [{ "key": "boat", "tickets": 1 }, { "key": "suit", "rubies": 2 }, { "key": "hand" }] }
            """);
        return new StoryCheck(new ScenarioManifest { Package = "duet" })
            .FindMistakes("script.txt", ScriptParserV1.Parse(script.Replace('|', '\n'), "script.txt"))
            .Where(found => found.Contains(mistake))
            .Select(found => int.Parse(found.Split(':')[1]));
    }
}
