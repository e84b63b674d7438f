using Velmora.Tests.LocalServer;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>Reads the sample story for two with two games, from the start of both on.</summary>
public sealed class CrossedLinesTests
{
    private const string Story = "story.velmora.crossedlines";
    private const string LastLine = "Now tell each other what you saw.";

    /// <summary>Three pairs read at the same time, each in a room of its own.</summary>
    [Fact]
    public async Task Every_ending_can_be_reached()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-pairs-");
        using (ServerProcess server = ServerProcess.Start(Path.Combine(folder.FullName, "server.db")))
        {
            await Task.WhenAll(
                Read(server, "It would only have taken four minutes.", ["Row to Farrow"], ["Row for the yellow"]),
                Read(server, "It was only the rest.", ["Stay by the lamp"], ["Put down the oars", "Wait in the telephone"]),
                Read(server, "That night there were two windows", ["Row to Farrow"], ["Put down the oars", "Wait in the telephone"]));
        }

        folder.Delete(recursive: true);
    }

    private static async Task Read(ServerProcess server, string ending, string[] wren, string[] finn)
    {
        var room = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        using var failure = new CancellationTokenSource();
        string[][] read = await Task.WhenAll(
            PairedPlayer.Start(server.Address, Story, LastLine, opensRoom: true, ["Forty-one", .. wren], room, failure),
            PairedPlayer.Start(server.Address, Story, LastLine, opensRoom: false, ["Forty-one", .. finn], room, failure));

        Assert.All(read, lines => Assert.Contains(lines, line => line.Contains(ending)));

        // Each game knows the names that both players have.
        string?[] names = [.. read.Select(lines => Array.Find(lines, line => line.EndsWith(", by the way.", StringComparison.Ordinal)))];
        Assert.Equal(names[0], names[1]);
        Assert.NotEqual("I’m , by the way.", names[0]);
    }
}
