using Velmora.Tests.LocalServer;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>Two come to the end of a chapter, and one of them takes a while to go on.</summary>
public sealed class ChapterTogetherTests : IDisposable
{
    private const string Package = "story.test.chapters";

    private readonly string folder = Directory.CreateTempSubdirectory("velmora-chapters-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Nobody_has_to_press_twice_because_the_friend_takes_forty_seconds()
    {
        string[][] read = await Play<LateReader>(tickets: 5);
        Assert.Equal(["One.", "(reads on with 5)", "(still has 5) The story goes on", "Two."], read[0]);
        Assert.Equal(["One.", "(at the endings) the friend would like to read on", "(reads on with 5)", "Two."], read[1]);
    }

    [Fact]
    public async Task Whoever_wants_to_read_on_can_give_the_friend_the_last_ticket()
    {
        string[][] read = await Play<GenerousReader>(tickets: 1);
        Assert.Equal(["One.", "(gives a ticket, and has 0)", "Two."], read[0]);
        Assert.Equal(["One.", "(reads on with 2)", "Two."], read[1]);
    }

    private async Task<string[][]> Play<TPlayer>(int tickets)
        where TPlayer : PairedPlayer
    {
        File.WriteAllText(Path.Combine(folder, "players.json"), $$"""{ "start": { "tickets": {{tickets}} } }""");
        File.WriteAllText(Path.Combine(folder, $"{Package}.json"), """
            { "id": 1, "players": 2, "prices": { "continue": { "tickets": 1 } }, "endings": [{ "id": 1, "title": "Dark" }, { "id": 2, "title": "Light" }] }
            """);
        PlayableStory.Write(folder, Package, ["() One.", "() Two."], "wren", "finn");
        using ServerProcess server = ServerProcess.Start(Path.Combine(folder, "server.db"), "--stories", folder);
        var room = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        using var failure = new CancellationTokenSource();
        string[] news = [""];
        return await Task.WhenAll(
            PairedPlayer.Start<TPlayer>(server.Address, Package, "Two.", opensRoom: true, news, room, failure),
            PairedPlayer.Start<TPlayer>(server.Address, Package, "Two.", opensRoom: false, news, room, failure));
    }
}
