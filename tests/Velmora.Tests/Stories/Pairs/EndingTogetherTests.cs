using Velmora.Tests.LocalServer;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>Two leave a story together for another ending of it.</summary>
public sealed class EndingTogetherTests : IDisposable
{
    private const string Package = "story.test.ways";

    private readonly string folder = Directory.CreateTempSubdirectory("velmora-ways-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("wait_sync")]
    [InlineData("choice\n{\nLeft\n{\n}\nRight\n{\n}\n}")]
    public async Task Whoever_waits_for_the_partner_can_agree_and_the_story_goes_on_by_itself(string wait)
    {
        File.WriteAllText(
            Path.Combine(folder, $"{Package}.json"),
            """{ "id": 1, "players": 2, "endings": [{ "id": 1, "title": "Alone" }, { "id": 2, "title": "Together", "chapter": 1, "flags": { "EFLG_way": 2 } }] }""");
        PlayableStory.Write(
            folder,
            Package,
            [
                $$"""
                () One.
                if(exp:EFLG_way==2)
                {
                () Another way.
                () It goes on.
                () Home.
                }
                if(character:wren)
                {
                () Ahead.
                }
                else
                {
                () Behind.
                () Far behind.
                }
                {{wait}}
                () Never.
                """,
            ],
            "wren", "finn");
        using ServerProcess server = ServerProcess.Start(Path.Combine(folder, "server.db"), "--stories", folder);
        var room = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        using var failure = new CancellationTokenSource();
        string[][] read = await Task.WhenAll(
            PairedPlayer.Start<EndingSeeker>(server.Address, Package, "Home.", opensRoom: true, [], room, failure),
            PairedPlayer.Start<EndingSeeker>(server.Address, Package, "Home.", opensRoom: false, [], room, failure));

        Assert.Equal(["One.", "Ahead.", "One.", "Another way.", "It goes on.", "Home."], read[0]);
        Assert.Equal(["One.", "Behind.", "Far behind.", "One.", "Another way.", "It goes on.", "Home."], read[1]);
    }
}
