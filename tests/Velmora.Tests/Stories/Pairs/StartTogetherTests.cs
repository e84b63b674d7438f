using Velmora.Tests.LocalServer;
using Velmora.Tests.Multiplayer.Games;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>Two games go from the lobby into their story, while lines are cut that carry everything: requests, files and the room.</summary>
[Collection("Games that run in turns")]
public sealed class StartTogetherTests(StartTogetherTests.Table table) : IClassFixture<StartTogetherTests.Table>
{
    private const string Package = "story.test.start";
    private const float Frame = 1f / 32;

    /// <summary>A start takes a tenth of that, and a line that was cut is made again within seconds.</summary>
    private const int MostFrames = 4000;

    /// <param name="place">Where the player is in that moment who made the room; see <see cref="SteppedPlayer"/>.</param>
    /// <param name="friendsPlace">Where the other one is.</param>
    /// <param name="seconds">For how long the first player's line is cut.</param>
    /// <param name="friendsSeconds">The same for the other one; below 0 it is not.</param>
    [Theory]
    [InlineData("MatchingScene SyncStart", "MatchingScene SyncStart", 4, -1)]
    [InlineData("MatchingScene GotoAvatar", "MatchingScene SyncStart", -1, 4)]
    [InlineData("MatchingScene GotoAvatar", "MatchingScene SyncStart", 4, -1)]
    [InlineData("AvatarScene GotoAvatar Ready", "", 4, -1)]
    [InlineData("AvatarScene GotoAvatar Sync", "AvatarScene GotoAvatar Sync", 0, 4)]
    [InlineData("AvatarScene GotoAvatar FinalDecision", "", 4, -1)]
    [InlineData("AvatarScene GotoAvatar CharaChoiceReqComp", "", -1, 4)]
    [InlineData("GameScene", "", 4, 2)]
    public void Two_come_into_their_story_though_lines_are_cut(string place, string friendsPlace, float seconds, float friendsSeconds)
    {
        using CutLine own = new(() => table.Server.Address), friends = new(() => table.Server.Address);
        (CutLine Line, float Seconds)[] lines = [(own, seconds), (friends, friendsSeconds)];
        SynchronizationContext? ownThread = SynchronizationContext.Current;
        string[] room = [""];
        string folder = Directory.CreateTempSubdirectory("velmora-start-").FullName;
        Func<float, (string Place, string Read)>[] games =
        [
            .. lines.Select((line, player) => SteppedPlayer.Start(table.Players[player], Path.Combine(folder, $"{player}"), line.Line.Address, Package, player == 0, room)),
        ];

        try
        {
            (string Place, string Read)[] now = [("", ""), ("", "")];
            HashSet<string>[] read = [[], []];
            (int Frame, string Room)? cut = null;
            for (int frame = 0; Array.Exists(now, player => player.Read != "Both."); frame++)
            {
                Assert.True(frame < MostFrames, $"The first player ends at {now[0]}, the second one at {now[1]}.");
                for (int player = 0; player < games.Length; player++)
                {
                    now[player] = games[player](Frame);
                    read[player].Add(now[player].Read);
                }

                if (cut is null && now[0].Place.StartsWith(place, StringComparison.Ordinal) && now[1].Place.StartsWith(friendsPlace, StringComparison.Ordinal))
                {
                    cut = (frame, room[0]);
                    foreach ((CutLine each, _) in lines.Where(line => line.Seconds >= 0))
                        each.Break();
                }

                foreach ((CutLine each, _) in lines.Where(line => line.Seconds >= 0 && frame == cut?.Frame + 1 + (int)(line.Seconds / Frame)))
                    each.Mend();

                // The games wait by their own time for a server that works by the real one.
                Thread.Sleep(5);
            }

            // Nobody had to look for the other one again.
            Assert.Equal(cut?.Room, room[0]);
            Assert.Equal(["Finn.", "Wren."], read.Select(texts => Assert.Single(texts, text => text is "Wren." or "Finn.")).Order());
        }
        finally
        {
            Array.ForEach(games, game => game(-1));
            SynchronizationContext.SetSynchronizationContext(ownThread);
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>What all starts share: to bring it up takes longer than they do.</summary>
    public sealed class Table : IDisposable
    {
        private readonly string stories = Directory.CreateTempSubdirectory("velmora-start-").FullName;

        public Table()
        {
            PlayableStory.Write(stories, Package, ["if(character:wren)\n{\n() Wren.\n}\nelse\n{\n() Finn.\n}\nwait_sync\n() Both."], "wren", "finn");
            File.WriteAllText(Path.Combine(stories, $"{Package}.json"), """{ "id": 1, "players": 2 }""");
            Server = ServerProcess.Start(Path.Combine(stories, "server.db"), "--stories", stories);
        }

        internal GameCode[] Players { get; } = [new(), new()];

        internal ServerProcess Server { get; }

        public void Dispose()
        {
            Server.Dispose();
            Directory.Delete(stories, recursive: true);
        }
    }
}
