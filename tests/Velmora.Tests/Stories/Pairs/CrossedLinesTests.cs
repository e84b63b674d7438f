using Velmora.Tests.LocalServer;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>Reads the sample story for two with two games, from the start of both on.</summary>
public sealed class CrossedLinesTests
{
    [Theory]
    [InlineData("It would only have taken four minutes.", "Row for the yellow", "Row to Farrow", "Cross over")]
    [InlineData("It was only the rest.", "Put down the oars", "Stay by the lamp", "Wait in the telephone")]
    [InlineData("That night there were two windows", "Put down the oars", "Row to Farrow", "Wait in the telephone")]
    public async Task Every_ending_can_be_reached(string end, string atNine, string wren, string finn)
    {
        using ServerProcess server = ServerProcess.Start(Path.Combine(Directory.CreateTempSubdirectory("velmora-pair-").FullName, "server.db"));
        var room = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        const string LastLine = "Now tell each other what you saw.";
        string[][] read = await Task.WhenAll(
            PairedPlayer.Start(server.Address, "story.velmora.crossedlines", LastLine, opensRoom: true, ["Forty-one", wren], room),
            PairedPlayer.Start(server.Address, "story.velmora.crossedlines", LastLine, opensRoom: false, ["Forty-one", atNine, finn], room));

        Assert.All(read, lines => Assert.Contains(lines, line => line.Contains(end)));

        // Each game knows the names that both players have.
        string?[] names = [.. read.Select(lines => Array.Find(lines, line => line.EndsWith(", by the way.", StringComparison.Ordinal)))];
        Assert.Equal(names[0], names[1]);
        Assert.NotEqual("I’m , by the way.", names[0]);
    }
}
