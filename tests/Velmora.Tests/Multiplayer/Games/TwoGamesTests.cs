/*
 * Plays a small story with prices in separate game processes against one server, and kills, cuts
 * off or replaces players on the way to see whether both still agree and pay once. The constructor
 * writes balances, prices and story into a temporary folder before it starts the server and the
 * first player's line. Start launches a player, who adds each deed to a file in their own folder;
 * WaitFor polls that file, and ReadBalances looks into the server's database. A player started
 * again finds the same folder, with its saves and its old lines.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Microsoft.Data.Sqlite;
using Velmora.Tests.LocalServer;
using Velmora.Tests.Stories;

namespace Velmora.Tests.Multiplayer.Games;

/// <summary>Two whole games, each in a process of its own, and one real server. The second player comes to it as a guest from the network.</summary>
[Collection("Games in processes of their own")]
public sealed class TwoGamesTests : IDisposable
{
    private const string Package = "story.test.two";

    private readonly string folder = Directory.CreateTempSubdirectory("velmora-two-").FullName;
    private readonly ServerProcess server;

    /// <summary>On it the first player reaches the server.</summary>
    private readonly CutLine firstLine;

    /// <summary>
    /// A player who is started again gets another entry, so the last one under a name is the
    /// current game.
    /// </summary>
    private readonly List<(string Player, Process Game)> games = [];

    /// <summary>What the games say when they cannot go on.</summary>
    private readonly ConcurrentQueue<string> faults = new();

    public TwoGamesTests()
    {
        File.WriteAllText(Path.Combine(folder, "players.json"), """{ "start": { "rubies": 5, "tickets": 5 } }""");
        // The boat takes 2 of the 5 rubies, and going on after the game over takes 1 ticket. A
        // whole play is expected to leave 3 rubies and 3 tickets, so a second payment shows as a
        // lower number.
        File.WriteAllText(
            Path.Combine(folder, $"{Package}.json"),
            """
            {
              "id": 1, "players": 2, "prices": { "continue": { "tickets": 1 } }, "products": [{ "key": "boat", "rubies": 2 }],
              "endings": [
                { "id": 1, "title": "Alone", "rubies": 1, "flags": { "EFLG_way": 1 } }, { "id": 2, "title": "Together", "flags": { "EFLG_way": 2 } }
              ]
            }
            """);
        // The story sets tries and fallen before the jumps they guard, so the choice restarts once
        // and the game over comes once; set after them, they would not be reached and the play
        // would go round in circles. The restart offers the boat again, which may still cost its 2
        // rubies only once. Chapter two sets the flag that players write down as "end
        // [CFLG_ending, 2]".
        PlayableStory.Write(
            folder,
            Package,
            [
                """
                () One.
                check_point(pier)
                choice
                {
                Take the boat @if(boat)
                {
                if(exp:tries==0)
                {
                set_expression(tries = 1)
                choice_restart
                }
                }
                Swim
                {
                () You swim.
                }
                }
                if(exp:fallen==0)
                {
                set_expression(fallen = 1)
                game_over(revert:pier)
                }
                choice(ans:wren)
                {
                Speak
                {
                () Hello?
                }
                }
                """,
                """
                () Two.
                wait_sync
                set_expression(CFLG_ending = 2)
                """,
            ],
            "wren", "finn");
        server = ServerProcess.Start(Path.Combine(folder, "server.db"), "--stories", folder);
        firstLine = new CutLine(() => server.Address);
    }

    /// <summary>
    /// The second player dies just after a choice in chapter one, while the first plays on. Equal
    /// last lines show that both ended with the same flags, and the balances show that coming back
    /// cost nothing more.
    /// </summary>
    [Fact]
    public void Both_come_to_one_ending_and_pay_once_though_one_is_killed_on_the_way()
    {
        Start("first");
        Process second = Start("second");
        WaitFor("second", "> Take");
        second.Kill();
        second.WaitForExit();
        Start("second");

        string end = WaitFor("first", "end");
        Assert.Equal(end, WaitFor("second", "end"));
        Assert.Equal("end [CFLG_ending, 2]", end);
        Assert.Equal("3 rubies, 3 tickets", ReadBalances());
    }

    [Fact]
    public void Whoever_has_looked_at_the_endings_reads_on_when_the_friend_opens_the_lock()
    {
        PlayableStory.Write(folder, Package, ["cryptograph(\"dial_lock_data:A,B\", \"dial_lock_code:B,A,A,A\", chara:wren)\n{\n}\n() Open."], "wren", "finn");
        Start("first");
        Start("second");
        WaitFor("first", "end");
        WaitFor("second", "end");
        // The first player stands still at the lock until this file exists, and the second writes
        // it on tapping Back, so it proves that the detour came before the lock was opened.
        Assert.True(File.Exists(Path.Combine(folder, "room.seen")));
    }

    [Fact]
    public void Both_go_back_to_a_place_that_neither_has_lost_and_pay_for_no_game_over_twice()
    {
        Start("first");
        Process second = Start("second");
        string[] places = [.. new[] { "first", "second" }.Select(player => Path.Combine(folder, player, "data/app/gsdata/1/common/1/1/1"))];
        WaitFor("first", "> Speak");
        second.Kill();
        second.WaitForExit();

        // The third place is where both went on after the game over.
        File.Delete(Path.Combine(places[0], "4"));
        // Of the places 3, 4 and 5 none is left to both now: the first player lacks 4, the second
        // 3 and 5. They have to meet further back and run into the game over again.
        File.Delete(Path.Combine(places[1], "3"));
        File.Delete(Path.Combine(places[1], "5"));

        // Older games wrote nothing but the number of a place on their receipts.
        string receipt = Path.Combine(places[1], "paid");
        File.WriteAllBytes(receipt, File.ReadAllBytes(receipt)[..sizeof(int)]);
        Start("second");

        string end = WaitFor("first", "end");
        Assert.Equal(end, WaitFor("second", "end"));

        // A game over that is still to be paid for is written down as "(game over with a price)",
        // so this line shows one that was free.
        Assert.Contains("(game over)", LinesOf("first", "read"));
        Assert.Equal("3 rubies, 3 tickets", ReadBalances());
    }

    /// <summary>
    /// The command goes over the first player's line, whoever is killed. If it is heard, the server
    /// carries it out and only the answer is lost; if not, the server never sees it. The balances
    /// must come out the same.
    /// </summary>
    [Theory]
    [InlineData("first", true)]
    [InlineData("first", false)]
    [InlineData("second", true)]
    public void Both_pay_for_a_game_over_once_though_one_is_killed_while_they_do(string victim, bool isHeard)
    {
        Dictionary<string, Process> players = new() { ["first"] = Start("first"), ["second"] = Start("second") };
        Process killed = players[victim];
        firstLine.CutAt("050027", isHeard, killed.Kill);
        WaitUntil(() => killed.HasExited, "The game is never cut off.");
        // The old file may already hold the game over with its price, which must not turn up after
        // the restart.
        File.Delete(Path.Combine(folder, "first", "read"));
        Start(victim);

        string end = WaitFor("first", "end");
        Assert.Equal(end, WaitFor("second", "end"));
        Assert.DoesNotContain("(game over with a price)", LinesOf("first", "read"));
        Assert.Equal("3 rubies, 3 tickets", ReadBalances());
    }

    /// <summary>
    /// Place 0 is the ending for 1 ruby, so the 3 rubies left after the story become 2. Place 1 has
    /// no price in rubies and takes one more ticket, so 3 tickets become 2. The server has carried
    /// the command out when both games die, and neither has heard of it.
    /// </summary>
    [Theory]
    [InlineData("0", "050025", "2 rubies, 3 tickets")]
    [InlineData("1", "050033", "3 rubies, 2 tickets")]
    public void Both_take_the_way_to_an_ending_and_pay_once_though_both_are_killed_when_one_is_heard(string ending, string command, string left)
    {
        Process[] games = [Start("first", ending), Start("second", ending)];
        firstLine.CutAt(command, isHeard: true, () => Array.ForEach(games, game => game.Kill()));
        WaitUntil(() => Array.TrueForAll(games, game => game.HasExited), "The games are never cut off.");
        Start("first", ending);
        Start("second", ending);

        // Players who look for an ending write this line only after a save with EFLG_way was
        // loaded, so their first arrival at the title doesn't count.
        Assert.Equal(WaitFor("first", "end"), WaitFor("second", "end"));
        Assert.Equal(left, ReadBalances());
    }

    /// <summary>
    /// The second player keeps still under the review window until a notice comes, while the first
    /// goes on to the ending. WaitFor answers the earliest line that begins with "notice", so
    /// another notice before this one would fail the test.
    /// </summary>
    [Fact]
    public void Whoever_is_asked_for_stars_hears_which_way_the_friend_would_like_to_go()
    {
        Start("first", "1");
        Start("second", "1");
        Assert.Equal("notice Your friend would like to look for an ending", WaitFor("second", "notice"));
        WaitFor("second", "end");
    }

    [Fact]
    public void Whoever_closes_the_window_on_a_page_on_the_way_can_come_back()
    {
        Start("first");
        foreach (string page in new[] { "MatchingJoinPage", "AvatarCharacterSelectPage", "AvatarCharacterSelectStylePage", "AvatarCharacterInputNamePage", "AvatarCharacterConfirmPage" })
        {
            Process second = Start("second");
            WaitFor("second", $"page {page}");
            second.Kill();
            second.WaitForExit();
            // Otherwise a line from an earlier run could satisfy the next wait.
            File.Delete(Path.Combine(folder, "second", "read"));
        }

        Start("second");
        WaitFor("second", "> Take");
        WaitFor("first", "> Take");
    }

    [Fact]
    public void Somebody_else_can_come_in_the_place_of_a_friend_who_has_gone()
    {
        Start("first");
        Process second = Start("second");
        WaitFor("second", "> Take");
        second.Kill();
        second.WaitForExit();

        // Any role but "first" plays as the second player does. This one has a new folder without
        // saves, and reaches the server over the first player's line, not as a guest.
        Start("third");
        string end = WaitFor("third", "end");
        Assert.Equal("end [CFLG_ending, 2]", end);
        Assert.Equal(end, WaitFor("first", "end"));
    }

    [Fact]
    public void Both_go_on_in_the_last_chapter_that_is_left_when_the_author_takes_theirs_away()
    {
        PlayableStory.Write(folder, Package, ["() One.", "choice\n{\nRow\nSwim\n}\nwait_sync\n() Three."], "wren", "finn");
        Start("first");
        Process second = Start("second");
        WaitFor("second", "> Row");
        second.Kill();
        second.WaitForExit();

        // The first player still reads what was there.
        PlayableStory.Write(folder, Package, ["choice\n{\nFly\n}\nwait_sync\nset_expression(CFLG_ending = 2)"], "wren", "finn");
        Start("second");
        Assert.Equal("end [CFLG_ending, 2]", WaitFor("second", "end"));
        // Only the new chapter sets this flag, so the first player, too, must have left the old
        // text.
        Assert.Equal("end [CFLG_ending, 2]", WaitFor("first", "end"));
        Assert.All(new[] { "first", "second" }, player => Assert.Single(LinesOf(player, "read"), line => line == "> Fly"));
    }

    [Fact]
    public void Whoever_closes_the_window_between_two_chapters_comes_back_there()
    {
        // While this file exists, the second player doesn't go on from GameClearUI. It has to be
        // there before the games start and may go only after the kill, or the player could already
        // be in chapter two.
        string wait = Path.Combine(folder, "room.wait");
        File.WriteAllText(wait, "");
        Start("first");
        Process second = Start("second");
        WaitFor("second", "page GameClearUI");
        second.Kill();
        second.WaitForExit();
        File.Delete(wait);

        Start("second");
        Assert.Equal(WaitFor("first", "end"), WaitFor("second", "end"));
        Assert.Single(LinesOf("first", "read"), line => line == "> Speak");
    }

    public void Dispose()
    {
        foreach ((_, Process game) in games)
        {
            game.Kill();
            game.WaitForExit();
            game.Dispose();
        }

        firstLine.Dispose();
        server.Dispose();
        // A pooled connection from ReadBalances could keep server.db open and stop the folder from
        // being deleted.
        SqliteConnection.ClearAllPools();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>What both players have; nothing where it isn't the same.</summary>
    private string ReadBalances()
    {
        using var database = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Mode=ReadOnly");
        database.Open();
        using SqliteCommand command = database.CreateCommand();
        // Two accounts with 3 rubies and 3 tickets form one group of two and give "3 rubies, 3
        // tickets". If one had 2 tickets, there would be two groups of one, no row, and an empty
        // text in the end.
        command.CommandText = "select rubies || ' rubies, ' || tickets || ' tickets' from accounts group by rubies, tickets having count(*) = 2";
        return $"{command.ExecuteScalar()}";
    }

    /// <param name="player">Who it is.</param>
    /// <param name="ending">The place of the ending that the player looks for at the end, if any.</param>
    private Process Start(string player, params string[] ending)
    {
        // The order after the assembly is the one that OneOfTwo.Play takes apart: "0" is the
        // option the player likes, "4" the speed.
        string[] arguments =
        [
            typeof(TwoGamesTests).Assembly.Location, player == "second" ? server.LetGuestsIn() : firstLine.Address, Path.Combine(folder, player), Path.Combine(folder, "bin"),
            Path.Combine(folder, "room"), player, "0", "4", .. ending,
        ];
        // A game ends itself when its input closes, so it doesn't outlive the test process.
        Process game = Process.Start(new ProcessStartInfo("dotnet", arguments)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        // The output is read only to be dropped; left unread, a full pipe would hold up the game.
        game.OutputDataReceived += static (_, _) => { };
        game.ErrorDataReceived += (_, line) => faults.Enqueue($"{player}: {line.Data}");
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
        games.Add((player, game));
        return game;
    }

    /// <summary>Waits until a player has done something, and answers how it is written down.</summary>
    private string WaitFor(string player, string deed)
    {
        Process game = games.FindLast(game => game.Player == player).Game;
        string? found = null;
        WaitUntil(
            () =>
            {
                // The last words of a game that has ended count, too.
                bool hasExited = game.HasExited;
                // Whether the game has exited is asked before this reading, so lines written just
                // before the end are not missed.
                found = LinesOf(player, "read").FirstOrDefault(line => line.StartsWith(deed, StringComparison.Ordinal));
                return found is not null || hasExited;
            },
            $"""The {player} player never comes to "{deed}".""");
        return found ?? throw new InvalidOperationException($"""The {player} player's game ends before "{deed}".{Environment.NewLine}{DescribeGames()}""");
    }

    /// <summary>Waits as long as the players do anything: a whole play on a busy machine takes its time.</summary>
    private void WaitUntil(Func<bool> isThere, string fault)
    {
        // The clock starts again whenever the number of lines changes, even when a test deletes a
        // file. Patience.Limit therefore bounds the time without a deed, not the whole wait, and a
        // stuck game that only writes to its log still runs into it.
        int done = 0;
        for (long start = Stopwatch.GetTimestamp(); !isThere(); Thread.Sleep(50))
        {
            int deeds = LinesOf("first", "read").Length + LinesOf("second", "read").Length + LinesOf("third", "read").Length;
            if (deeds != done)
                (done, start) = (deeds, Stopwatch.GetTimestamp());
            else if (Stopwatch.GetElapsedTime(start) > Patience.Limit)
                throw new TimeoutException($"{fault}{Environment.NewLine}{DescribeGames()}");
        }
    }

    private string DescribeGames()
    {
        return $"""
            {string.Join('\n', faults.TakeLast(20))}
            {Tail("first")}
            {Tail("second")}
            {Tail("third")}
            """;

        string Tail(string name) => string.Join('\n', LinesOf(name, "log").Where(line => !line.Contains("AudioManager")).TakeLast(8));
    }

    private string[] LinesOf(string player, string file) => Path.Combine(folder, player, file) is var path && File.Exists(path)
        ? SharedFile.ReadText(path).Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
        : [];
}
