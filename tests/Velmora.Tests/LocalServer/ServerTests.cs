using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Xml.Linq;
using Microsoft.Data.Sqlite;
using Velmora.LocalServer;
using Velmora.LocalServer.State;
using Velmora.Tests.Stories;
using Velmora.Wire;

namespace Velmora.Tests.LocalServer;

/// <summary>The real server over real HTTP, each time with new data.</summary>
public sealed class ServerTests : IDisposable
{
    private static readonly (string, WireValue) Story = ("plovra_id", $"{TestStories.Id}");
    private static readonly (string, WireValue) Episode = ("episode_id", "1");

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-server-");
    private ServerProcess? server;

    private string Data => Path.Combine(folder.FullName, "server.db");

    public void Dispose()
    {
        server?.Dispose();
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData("1", "The Last Lamp", "The last boat")]
    [InlineData("2", "最後の灯", "最後の舟")]
    public async Task A_game_finds_its_story_and_all_of_its_files_in_the_players_language(string language, string title, string ending)
    {
        server = ServerProcess.Start(Data);
        var player = new Player("reader");
        await player.SignIn(server.Address);
        await player.Send(new Line("050007", ("language_id", language)));

        string package = await player.Ask("020008", "package_name");
        WireValue story = (await player.Send(new Line("020001", ("package_name", package)))).Find("020001")!;
        Assert.Equal(title, story.Find("title")!.AsText());
        Assert.Contains(ending, await player.Ask("050023", "endings", ("plovra_id", 1)));
        WireValue edition = story.Find("manifest_list")!.AsList()![0];
        string address = edition.Find("url")!.AsText()!;
        Assert.Equal(HttpStatusCode.Forbidden, (await player.Get(address)).StatusCode);

        string key = Convert.ToBase64String(Encoding.UTF8.GetBytes(edition.Find("key")!.AsText()!));
        HttpResponseMessage manifest = await player.Get(address, ("x-amz-server-side-encryption-customer-key", key));
        string[] hashes = [.. XDocument.Parse(await manifest.Content.ReadAsStringAsync())
            .Descendants("asset").Select(asset => asset.Attribute("hash")!.Value).Distinct()];
        WireValue files = (await player.Send(new Line("020002", ("hash_list", WireValue.List(hashes)), ("plovra_id", 1)))).Find("020002")!;
        Assert.Equal(hashes, files.AsList()!.Select(file => file.AsList()![2].AsText()));

        foreach (WireValue file in files.AsList()!)
        {
            byte[] content = await (await player.Get(file.AsList()![0].AsText()!)).Content.ReadAsByteArrayAsync();
            Assert.Equal(file.AsList()![2].AsText(), Convert.ToHexStringLower(SHA256.HashData(content)));
        }
    }

    [Fact]
    public async Task Whoever_denies_the_server_its_port_and_its_log_keeps_no_player_out()
    {
        // Most systems keep this port for themselves.
        Directory.CreateDirectory(ServerFolder.LogFile(Data));
        server = ServerProcess.Start(Data, "--port", "1");
        await new Player("reader").SignIn(server.Address);
    }

    [Fact]
    public async Task A_language_that_the_story_is_not_told_in_says_so()
    {
        var player = new Player("reader");
        await Start(player, "");
        WireValue languages = (await player.Send(new Line("070001", ("package_name", TestStories.Package)))).Find("070001")!;
        Assert.Equal(["English", "日本語（物語はEnglish）"], languages.AsList()!.Select(language => language.Find("title")!.AsText()));
    }

    [Fact]
    public async Task A_chapter_begins_with_the_story_as_its_author_has_left_it()
    {
        var player = new Player("reader");
        await Start(player);
        Assert.Equal("", await player.Ask("020001", "desc", ("package_name", TestStories.Package)));

        File.WriteAllText(Path.Combine(folder.FullName, "stories", $"{TestStories.Package}.json"), $$"""{ "id": {{TestStories.Id}}, "about": "Better now." }""");
        Assert.Equal("Better now.", await player.Ask("020001", "desc", ("package_name", TestStories.Package)));
    }

    [Fact]
    public async Task A_new_story_keeps_its_number_though_the_batch_that_met_it_first_failed()
    {
        string content = Path.Combine(folder.FullName, "content");
        string languages = Path.Combine(Directory.CreateDirectory(Path.Combine(content, "Languages")).FullName, "languages.json");
        File.WriteAllText(languages, """[{ "LanguageId": 1, "IsoName": "en", "Title": "English" }]""");
        string texts = Path.Combine(content, "Languages", "en.json");
        File.WriteAllText(texts, "{}");
        server = ServerProcess.Start(Data, "--stories", folder.FullName, "--content", content);
        var player = new Player("reader");
        await player.SignIn(server.Address);

        // A translator is just saving.
        AddStory("tide");
        File.Delete(texts);
        Line[] login = [new("020001", ("package_name", "tide")), new("070001")];
        Assert.Equal("2", (await player.SendBytes(WireFormat.Write(WireValue.List(login.Select(line => line.ToWire()))))).Status);
        File.WriteAllText(texts, "{}");
        Assert.Equal("5", await player.Ask("020001", "plovra_id", ("package_name", "tide")));

        // A copy whose file looks older.
        AddStory("kite");
        File.SetLastWriteTimeUtc(Path.Combine(folder.FullName, "kite.json"), DateTime.UnixEpoch);
        Assert.NotEqual("5", await player.Ask("020001", "plovra_id", ("package_name", "kite")));
        Assert.Equal("5", await player.Ask("020001", "plovra_id", ("package_name", "tide")));

        void AddStory(string package)
        {
            File.WriteAllText(Path.Combine(folder.FullName, $"{package}.json"), """{ "id": 5 }""");
            PlayableStory.Write(folder.FullName, package, ["() One."]);
        }
    }

    [Fact]
    public async Task A_story_is_played_to_its_end_though_the_server_crashes_after_all_that_it_keeps()
    {
        var player = new Player("reader");
        await Start(player, """ "chapterBonus": { "rubies": 3 }, "endings": [{ "id": 1, "title": "Bad" }, { "id": 2, "title": "Good", "isTrue": true }] """);

        // What is asked, and what the answer says.
        (Line Command, string Answer, string Expected)[] road =
        [
            (new("050007", ("language_id", "2")), "", ""),
            (new("010001"), "is_finish_tutorial", "0"),
            (new("011007", ("question_id", "1"), ("is_skip", true), ("answer_data", "[]")), "", ""),
            (new("010001"), "is_finish_tutorial", "1"),
            (new("050001"), "lang", "2"),
            (new("010008", Story), "is_exist_scenario_save_data", "false"),
            (new("010010", Story, ("player_id", 1), ("chara_name", "Mira"), ("chara_resource_id", "mira,1,style_0")), "", ""),
            (new("050019", Story), "chapter_id", "0"),
            (new("050031", Story, Episode, ("chapter_id", "1")), "", ""),
            (new("050019", Story), "command_id", "1"),
            (new("050020", Place(1, 40, "")), "", ""),
            (new("050030", Story, Episode, ("chapter_id", "1")), "clear_ending_info", """{ "ending_id" : 0 }"""),
            (new("050001"), "ruby", "3"),
            (new("050031", Story, Episode, ("chapter_id", "2")), "", ""),
            (new("050019", Story), "chara_name", "Mira"),
            (new("050020", Place(2, 55, """{"CFLG_ending":2.0}""")), "", ""),
            (new("010008", Story), "is_exist_scenario_save_data", "true"),
            (new("050019", Story), "command_id", "55"),
            (new("050020", Place(2, 0, """{"CFLG_ending":2.0}""")), "", ""),
            (new("050031", Story, Episode, ("chapter_id", "2")), "", ""),
            (new("050019", Story), "command_id", "1"),
            (new("050030", Story, Episode, ("chapter_id", "2")), "clear_ending_info", """{ "ending_id" : 2 }"""),
            (new("010009", Story), "open_ending_ids", "[ 2 ]"),
            (new("010009", Story), "is_ending_new", "1"),
            (new("050024", Story), "", ""),
            (new("010009", Story), "is_ending_new", "0"),
            (new("050019", Story), "chapter_id", "0"),
            (new("050032", Story, Episode), "", ""),
            (new("050031", Story, Episode, ("chapter_id", "1")), "", ""),
            (new("050019", Story), "chapter_id", "1"),
            (new("010009", Story), "is_clear", "1"),

            // The server's copy may be older than the game's own place, which holds.
            (new("050030", Story, Episode, ("chapter_id", "2")), "clear_ending_info", """{ "ending_id" : 1 }"""),
            (new("050020", Place(2, 7, "")), "", ""),
            (new("050019", Story), "chapter_id", "2"),
        ];
        foreach ((Line command, string answer, string expected) in road)
        {
            if (answer.Length > 0)
                Assert.Equal((command.Id, expected), (command.Id, await player.Ask(command.Id, answer, command.Fields)));
            else
                await player.Send(command);

            if (answer.Length == 0 || command.Id == "050030")
                Crash(player);
        }
    }

    [Fact]
    public async Task Nothing_is_paid_twice_and_nobody_owes_anything()
    {
        var player = new Player("reader");
        await Start(player,
            """
            "prices": { "continue": { "rubies": 2 } },
            "chapterBonus": { "rubies": 1 },
            "products": [{ "key": "cheap", "rubies": 4 }, { "key": "dear", "rubies": 100 }],
            "endings": [{ "id": 1, "title": "One", "rubies": 3 }]
            """,
            """{ "start": { "rubies": 10, "tickets": 2, "videos": 1 }, "video": { "tickets": 3 } }""");

        Line[] begin = [new("050031", Story, Episode, ("chapter_id", "1")), new("050031", Story, Episode, ("chapter_id", "2"))];
        Line[] buy = [Buy("cheap"), Buy("dear")];
        foreach ((Line command, int rubies, int tickets) in new[]
        {
            (begin[0], 10, 2),
            (begin[1], 10, 1),
            (begin[1], 10, 1),
            (new Line("050031", Story, Episode, ("chapter_id", "3")), 10, 1),
            (buy[0], 6, 1),
            (buy[0], 6, 1),
            (buy[1], 6, 1),
            (new Line("050027", Story), 6, 1),
            (new Line("050026", Story), 6, 1),
            (new Line("050027", Story), 4, 1),
            (new Line("050027", Story), 4, 1),
            (new Line("050025", Story, ("ending_id", "1")), 1, 1),
            (new Line("050025", Story, ("ending_id", "1")), 1, 1),
            (new Line("050033", Story, Episode, ("ending_id", "1")), 1, 1),
            (new Line("050020", Place(2, 9, "")), 1, 1),
            (new Line("050033", Story, Episode, ("ending_id", "1")), 1, 0),
            (new Line("050026", Story), 1, 0),
            (new Line("050027", Story), 0, 0),
            (new Line("050021", Story, Episode, ("chapter_id", "1")), 0, 0),
            (new Line("050030", Story, Episode, ("chapter_id", "1")), 1, 0),
            (new Line("050030", Story, Episode, ("chapter_id", "1")), 1, 0),
            (new Line("050021", Story, Episode, ("chapter_id", "1")), 1, 3),
            (new Line("050021", Story, Episode, ("chapter_id", "1")), 1, 3),
        })
        {
            WireValue status = (await player.Send(command, new Line("050001"))).Find("050001")!;
            Assert.Equal((command.ToWire().ToString(), rubies, tickets), (command.ToWire().ToString(), status.Find("ruby")!.AsInt(), status.Find("ticket")!.AsInt()));
        }

        WireValue products = (await player.Send(new Line("080001", Story, Episode))).Find("080001")!;
        Assert.Equal([1, 0], products.AsList()!.Select(product => product.AsList()![8].AsInt()));
    }

    [Fact]
    public async Task Who_has_as_much_as_there_can_be_loses_none_by_a_gift()
    {
        var player = new Player("reader");
        await Start(player, """ "chapterBonus": { "rubies": 3 } """, """{ "start": { "rubies": 2147483647, "tickets": 2147483647 } }""");
        Edit(player, data => data.Run($"update accounts set next_ticket = 1"));
        await player.Send(new Line("050030", Story, Episode, ("chapter_id", "1")), new Line("050011"));
        Assert.Equal(("2147483647", "2147483647"), (await player.Ask("050001", "ruby"), await player.Ask("050001", "ticket")));
    }

    [Fact]
    public async Task A_last_chapter_whose_end_only_the_server_knows_of_is_not_paid_again()
    {
        var player = new Player("reader");
        await Start(player, """ "prices": {} """, """{ "start": { "tickets": 5 } }""");
        await player.Send(new Line("050031", Story, Episode, ("chapter_id", "2")), new Line("050020", Place(2, 55, "")));
        await player.Send(new Line("050030", Story, Episode, ("chapter_id", "2")));

        // The answer was lost, so the game is still at the last line, and says so before it goes on.
        await player.Send(new Line("050020", Place(2, 55, "")));
        await player.Send(new Line("050031", Story, Episode, ("chapter_id", "2")));
        Assert.Equal(("4", "2"), (await player.Ask("050001", "ticket"), await player.Ask("050019", "chapter_id", Story)));
    }

    [Fact]
    public async Task Two_players_share_a_play_whoever_asks_and_keep_places_of_their_own()
    {
        var (host, guest) = (new Player("host"), new Player("guest"));
        await Start(host, """ "players": 2, "chapterBonus": { "rubies": 5 } """, """{ "start": { "rubies": 10 } }""");
        await guest.SignIn(host.Address);
        (string, WireValue) withGuest = ("partner_matching_identifiers", WireValue.List([guest.Identifier]));
        (string, WireValue) withHost = ("partner_matching_identifier", host.Identifier);

        await host.Send(new Line("010008", Story, withGuest, ("player_id", -1)));
        await guest.Send(new Line("010008", Story, withHost, ("player_id", -1)));
        await host.Send(new Line("050031", Story, Episode, withGuest, ("chapter_id", "2")));
        await host.Send(new Line("050022", Story, withGuest, ("end_flags", "{\"EFLG_a\":1.0}")));
        Assert.Equal("""{"EFLG_a":1.0}""", await guest.Ask("010009", "end_flags", Story, withHost));

        WireValue records = (await guest.Send(new Line("050019", Story, withHost))).Find("050019")!;
        Assert.Equal(
            [(guest.Identifier, 0), (host.Identifier, 2)],
            records.AsList()!.Select(record => (record.Find("matching_identifier")!.AsText()!, record.Find("chapter_id")!.AsInt())));

        // The chapter's end comes from the host alone and counts for both. The guest plays alone meanwhile, and gives that up.
        await guest.Send(new Line("050031", Story, Episode, ("chapter_id", "1")));
        await host.Send(new Line("050030", Story, Episode, ("chapter_id", "2"), withGuest));
        Assert.Equal("1", await guest.Ask("010009", "is_clear", Story, withHost));
        Assert.Equal("15", await guest.Ask("050001", "ruby"));
        await guest.Send(new Line("050006", Story, Episode, ("save_slot", "0")));
        Assert.Equal("0", await guest.Ask("050019", "chapter_id", Story));

        // A present moves what there is, and never the other way.
        (string, WireValue) rubies = ("asset_group_id", "2");
        await host.Send(new Line("060007", Story, ("partner_matching_identifier", guest.Identifier), rubies, ("present_num", "-9")));
        Assert.Equal("15", await guest.Ask("050001", "ruby"));
        await host.Send(new Line("060007", Story, ("partner_matching_identifier", guest.Identifier), rubies, ("present_num", "99")));
        Assert.Equal("30", await guest.Ask("050001", "ruby"));
        Assert.Equal("0", await host.Ask("050001", "ruby"));
    }

    /// <summary>One of them opens the room, where the server sees that there is more to read.</summary>
    [Fact]
    public async Task Neither_of_two_pays_for_the_chapter_that_a_finished_story_has_got()
    {
        var (host, guest) = (new Player("host"), new Player("guest"));
        await Start(host, """ "players": 2, "prices": {} """, """{ "start": { "tickets": 5 } }""");
        await guest.SignIn(host.Address);
        Line confirm = new("010008", Story, ("partner_matching_identifiers", WireValue.List([guest.Identifier])), ("player_id", -1));
        await host.Send(confirm);
        (string, WireValue) play = ("player_id", await host.Ask("010009", "player_id", Story, confirm.Fields[1]));
        await Begin("1");
        await host.Send(new Line("050030", Story, Episode, play, ("chapter_id", "2")));

        await host.Send(confirm);
        await host.Send(confirm);
        await Begin("2");
        Assert.Equal(("5", "5"), (await host.Ask("050001", "ticket"), await guest.Ask("050001", "ticket")));

        async Task Begin(string chapter)
        {
            foreach (Player player in new[] { host, guest })
                await player.Send(new Line("050031", Story, Episode, play, ("chapter_id", chapter)));
        }
    }

    [Fact]
    public async Task Two_players_hear_who_cannot_play_and_leave_each_others_place_alone()
    {
        var (host, guest) = (new Player("host"), new Player("guest"));
        await Start(host,
            """
            "players": 2, "prices": { "continue": { "rubies": 2 } }, "products": [{ "key": "hint", "rubies": 1 }],
            "endings": [{ "id": 1, "title": "One" }, { "id": 2, "title": "Two", "rubies": 3, "flags": { "EFLG_b": 1 } }]
            """,
            """{ "start": { "rubies": 10, "tickets": 5 } }""");
        await guest.SignIn(host.Address);
        (string, WireValue) withHost = ("partner_matching_identifiers", WireValue.List([host.Identifier]));
        (string, WireValue) withGuest = ("partner_matching_identifiers", WireValue.List([guest.Identifier]));

        // Who is too old is told from the asker's side.
        foreach ((string own, string others, string error) in new[] { ("1.2", "1.2", ""), ("1.2", "1.10", "1"), ("2.0", "1.10", "2"), ("", "1.2", "") })
        {
            WireValue answer = (await host.Send(
                new Line("010008", Story, withGuest, ("player_id", -1), ("app_version", own), ("partner_app_version", others)))).Find("010008")!;
            Assert.Equal((own, error), (own, $"{answer.Find("error")?.Find("version_check")?.Find("error_type")}"));
        }

        WireValue alone = (await host.Send(new Line("010008", Story, withHost, ("player_id", -1)))).Find("010008")!;
        Assert.NotNull(alone.Find("error")!.Find("same_user"));

        // Both name the play by its number, whatever form that has.
        (string, WireValue) play = ("player_id", await guest.Ask("010009", "player_id", Story, withHost));
        Assert.Equal(play.Item2.ToString(), await host.Ask("010009", "player_id", Story, withGuest));
        Line begin = new("050031", Story, Episode, play, ("chapter_id", "1"));
        await host.Send(begin);
        await guest.Send(begin);
        await host.Send(new Line("050020", [.. Place(1, 30, """{"CFLG_a":1.0}"""), play]));
        await guest.Send(new Line("050020", [.. Place(1, 31, ""), play]));
        Assert.Equal(("30", "31"), (await host.Ask("050019", "command_id", Story, play), await guest.Ask("050019", "command_id", Story, play)));
        Assert.Equal("0", await host.Ask("050034", "penalty_num", Story, play, ("event_type", "CODE")));

        // Each pays for the own purse, the own things and the own way back.
        await host.Send(new Line("080002", Story, Episode, play, ("product_key", "hint"), ("product_num", 1)), new Line("050026", Story, play));
        await host.Send(new Line("050027", Story, play));
        await guest.Send(new Line("050027", Story, play));
        Assert.Equal(("7", "10"), (await host.Ask("050001", "ruby"), await guest.Ask("050001", "ruby")));
        Assert.Equal((1, 0), (await Owned(host), await Owned(guest)));

        // The way to an ending has its flags for both, and a new game takes them from both.
        await host.Send(new Line("050033", Story, Episode, play, ("ending_id", "2")));
        Assert.Equal("""{"EFLG_b":1}""", await guest.Ask("010009", "end_flags", Story, withHost));
        await host.Send(new Line("050032", Story, Episode, play));
        Assert.Equal("", await guest.Ask("010009", "end_flags", Story, withHost));
        Assert.Equal(("0", "1"), (await host.Ask("050019", "chapter_id", Story, play), await guest.Ask("050019", "chapter_id", Story, play)));

        async Task<int> Owned(Player player) =>
            (await player.Send(new Line("080001", Story, Episode, play))).Find("080001")!.AsList()![0].AsList()![8].AsInt();
    }

    [Fact]
    public async Task The_way_to_an_ending_that_two_have_agreed_on_begins_once_for_each()
    {
        var (host, guest) = (new Player("host"), new Player("guest"));
        await Start(host,
            """ "players": 2, "prices": {}, "endings": [{ "id": 1, "title": "One" }, { "id": 2, "title": "Two", "rubies": 3, "chapter": 1 }] """,
            """{ "start": { "rubies": 10, "tickets": 5 } }""");
        await guest.SignIn(host.Address);
        (string, WireValue) withGuest = ("partner_matching_identifiers", WireValue.List([guest.Identifier]));
        await host.Send(new Line("010008", Story, withGuest, ("player_id", -1)));
        (string, WireValue) play = ("player_id", await host.Ask("010009", "player_id", Story, withGuest));
        (string, WireValue) ending = ("ending_id", "2");
        (string, WireValue) before = ("round", "0");
        (string, WireValue) agreed = ("round", "1");

        Line open = new("050025", Story, play, ending, agreed);
        Line begin = new("050033", Story, Episode, play, ending, agreed);
        Line left = new("050020", [.. Place(2, 55, ""), play, before]);
        foreach (Player player in new[] { host, guest })
        {
            await player.Send(new Line("050031", Story, Episode, play, ("chapter_id", "2")), left);
            Assert.Equal(("0", "2"), (await player.Ask("010009", "round", Story, play), await player.Ask("050019", "chapter_id", Story, play)));

            // Answers are lost, and the place that the two have left comes late.
            foreach (Line command in new[] { open, open, begin, left, new("050020", [.. Place(1, 7, ""), play, agreed]), begin })
                await player.Send(command);

            Assert.Equal(("7", "4"), (await player.Ask("050001", "ruby"), await player.Ask("050001", "ticket")));
            Assert.Equal(("1", "7"), (await player.Ask("050019", "chapter_id", Story, play), await player.Ask("050019", "command_id", Story, play)));
            Assert.Equal(("1", "2"), (await guest.Ask("010009", "latest_round", Story, play), await guest.Ask("010009", "latest_ending_id", Story, play)));
        }

        // They think again on the way there, before a place on it was saved.
        foreach (string round in new[] { "2", "3" })
            await host.Send(new Line("050033", Story, Episode, play, ("ending_id", "1"), ("round", round)));

        Assert.Equal("2", await host.Ask("050001", "ticket"));
    }

    [Fact]
    public async Task A_story_with_a_page_is_told_of_to_the_readers_of_others()
    {
        var player = new Player("reader");
        await Start(player, """ "about": "A line.", "page": "https://example.org/test" """);

        WireValue banner = Assert.Single((await player.Send(new Line("010004"))).Find("010004")!.Find("plovras")!.AsList()!);
        Assert.Equal("https://example.org/test", banner.Find("url")!.AsText());
        Assert.Equal("A line.", banner.Find("detail_key")!.AsText());

        WireValue own = await player.Send(new Line("020001", ("package_name", TestStories.Package)), new Line("010004"));
        Assert.Empty(own.Find("010004")!.Find("plovras")!.AsList()!);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(70)]
    public async Task A_clock_that_was_ahead_for_a_while_makes_nobody_wait_for_years(int years)
    {
        var player = new Player("reader");
        await Start(player);
        long later = DateTimeOffset.UtcNow.AddYears(years).ToUnixTimeSeconds();
        Edit(player, data => data.Run($"update accounts set next_ticket = {later}, next_video = {later}"));
        long soon = DateTimeOffset.UtcNow.AddHours(2).ToUnixTimeSeconds();
        WireValue status = (await player.Send(new Line("050001"))).Find("050001")!;
        Assert.InRange(status.IntAt("free_ticket_time_stamp"), 1, soon);
        Assert.InRange(status.IntAt("video_bonus_time_stamp"), 1, soon);
    }

    [Fact]
    public async Task A_ticket_that_an_author_lets_nobody_see_in_a_lifetime_locks_nobody_out()
    {
        var player = new Player("reader");
        await Start(player, players: """{ "freeTicket": { "minutes": 99999999, "upTo": 1 } }""");
        await player.Send(new Line("050001"));
        Assert.InRange((await player.Send(new Line("050001"))).Find("050001")!.IntAt("free_ticket_time_stamp"), 1, int.MaxValue);
    }

    [Theory]
    [InlineData("{}", true)]
    [InlineData("""{ "freeTicket": { "upTo": 0 } }""", false)]
    public async Task Whoever_has_no_ticket_waits_for_one_unless_the_author_gives_none(string players, bool comes)
    {
        var player = new Player("reader");
        await Start(player, players: players);
        Assert.Equal(comes, await player.Ask("050001", "free_ticket_time_stamp") != "0");
        Assert.Equal(comes, await player.Ask("010006", "free_tickets") != "0");
    }

    [Fact]
    public async Task A_free_ticket_comes_when_it_is_due_but_only_to_who_has_few()
    {
        var player = new Player("reader");
        await Start(player, players: """{ "freeTicket": { "minutes": 0, "upTo": 1 } }""");
        Assert.NotEqual("0", await player.Ask("050001", "free_ticket_time_stamp"));
        await player.Send(new Line("050011"));
        await player.Send(new Line("050011"));
        Assert.Equal(("1", "0"), (await player.Ask("050001", "ticket"), await player.Ask("050001", "free_ticket_time_stamp")));
    }

    [Fact]
    public async Task Places_that_an_older_server_has_kept_are_still_there()
    {
        var player = new Player("reader");
        await Start(player);
        await player.Send(new Line("050031", Story, Episode, ("chapter_id", "2")), new Line("050020", Place(2, 55, "")));
        Edit(player, data => data.RunScript("drop table stories; alter table records drop column round; alter table records drop column ending; pragma user_version = 1"));
        Assert.Equal(("2", "55"), (await player.Ask("050019", "chapter_id", Story), await player.Ask("050019", "command_id", Story)));
    }

    [Theory]
    [InlineData(90, 2, 30)]
    [InlineData(24 * 60, 4, 0)]
    public async Task Whoever_was_away_finds_the_tickets_that_came_due_up_to_the_most(int minutesLate, int tickets, int minutesToNext)
    {
        var player = new Player("reader");
        await Start(player, players: """{ "freeTicket": { "minutes": 60, "upTo": 4 } }""");
        long due = DateTimeOffset.UtcNow.AddMinutes(-minutesLate).ToUnixTimeSeconds();
        Edit(player, data => data.Run($"update accounts set next_ticket = {due}"));

        WireValue status = (await player.Send(new Line("050011"), new Line("050001"))).Find("050001")!;
        long next = status.IntAt("free_ticket_time_stamp");
        Assert.Equal((tickets, minutesToNext * 60), (status.IntAt("ticket"), next == 0 ? 0 : next - due - (minutesLate * 60)));
    }

    [Fact]
    public async Task A_slot_save_begins_anew_only_once()
    {
        var player = new Player("reader");
        await Start(player);
        (string, WireValue)[] slot = [Story, Episode, ("save_slot", "0")];

        async Task<string> Open(string command, int chapter)
        {
            WireValue answer = await player.Send(new Line(command, [.. slot, ("chapter_id", $"{chapter}")]), new Line("050005", Story, Episode));
            WireValue save = Assert.Single(answer.Find("050005")!.AsList()!);
            return $"{save.Find("chapter_id")}:{save.Find("command_id")}";
        }

        Assert.Equal("1:1", await Open("050008", 1));
        await player.Send(new Line("050004", [.. slot, ("chapter_id", "1"), ("command_id", "30"), ("data", "")]));
        Assert.Equal("1:30", await Open("050008", 1));
        Assert.Equal("1:0", await Open("050009", 1));
        Assert.Equal("1:1", await Open("050008", 1));
        Assert.Equal("2:1", await Open("050008", 2));

        // Without it the story begins anew, but not the game: nobody is introduced twice.
        await player.Send(new Line("050031", Story, Episode, ("chapter_id", "2")), new Line("050006", slot));
        Assert.Equal("0", await player.Ask("050019", "chapter_id", Story));
        Assert.Equal("1", await player.Ask("010001", "is_finish_tutorial"));
    }

    [Theory]
    [InlineData(null)]
    [InlineData(0)]
    [InlineData(4096)]
    public async Task Data_that_is_damaged_or_gone_comes_back_from_its_copy(int? soundBytes)
    {
        server = ServerProcess.Start(Data);
        var player = new Player("reader");
        await player.SignIn(server.Address);
        string identifier = player.Identifier;
        server.Kill();

        // Each server begins with a copy.
        DateTime before = DateTime.UtcNow;
        server = ServerProcess.Start(Data);
        Patience.WaitUntil(() => File.GetLastWriteTimeUtc($"{Data}.copy") > before);
        server.Kill();
        byte[] bytes = File.ReadAllBytes(Data);
        File.Delete(Data);
        if (soundBytes is { } sound)
            File.WriteAllBytes(Data, [.. bytes[..sound], .. new byte[sound > 0 ? bytes.Length - sound : 0]]);

        server = ServerProcess.Start(Data);
        await player.SignIn(server.Address);
        Assert.Equal(identifier, player.Identifier);
    }

    [Fact]
    public async Task Players_go_on_while_their_data_is_copied_and_the_next_copy_has_what_they_did_meanwhile()
    {
        using var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false);
        using (Database data = Database.Open(Data, log))
        {
            data.Run($"insert into accounts values (1, 'reader', {new byte[20 << 20]}, '', 'somebody', 0, 0, 6, 7, 0, 0, 8)");
            bool goesOn = false;
            for (int attempt = 0; attempt < 20 && !goesOn; attempt++)
            {
                data.Run($"update accounts set tickets = tickets + 1");
                Task copy = Task.Run(data.Copy);
                while (!copy.IsCompleted && !goesOn)
                {
                    lock (data.Gate)
                        goesOn = File.Exists($"{Data}.copy.new") && data.Run($"update accounts set rubies = 5") == 1;
                }

                await copy;
            }

            Assert.True(goesOn);
            data.Copy();
        }

        File.Delete(Data);
        using Database again = Database.Open(Data, log);
        Assert.Equal(5, again.Find($"select rubies from accounts", row => row.GetInt32(0)));
    }

    [Fact]
    public void After_a_crash_one_wrong_byte_costs_no_more_than_the_time_since_the_last_copy()
    {
        string crashed = Path.Combine(folder.FullName, "crashed.db");
        using var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false);
        using (Database sound = Database.Open(Data, log))
        {
            sound.RunScript("insert into accounts values (1, 'reader', '', '', 'somebody', 0, 5, 6, 7, 0, 0, 8)");
            sound.Copy();
            sound.Run($"update accounts set rubies = 9");
            File.Copy(Data, crashed);
            byte[] news = SharedFile.ReadBytes($"{Data}-wal");
            news[40] ^= 1;
            File.WriteAllBytes($"{crashed}-wal", news);
        }

        using Database again = Database.Open(crashed, log);
        Assert.Equal(5, again.Find($"select rubies from accounts", row => row.GetInt32(0)));
    }

    [Theory]
    [InlineData(18, 3)]
    [InlineData(47, 5)]
    [InlineData(63, 0)]
    public void One_wrong_byte_that_makes_the_data_look_foreign_brings_back_the_copy(int place, byte value)
    {
        using var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false);
        using (Database sound = Database.Open(Data, log))
        {
            sound.RunScript("insert into accounts values (1, 'reader', '', '', 'somebody', 0, 5, 6, 7, 0, 0, 8)");
            sound.Copy();
        }

        byte[] bytes = File.ReadAllBytes(Data);
        bytes[place] = value;
        File.WriteAllBytes(Data, bytes);

        using Database again = Database.Open(Data, log);
        Assert.Equal(1, again.Run($"update accounts set rubies = rubies + 1 where rubies = 5"));
    }

    [Theory]
    [InlineData("rubies integer")]
    [InlineData("accounts, second integer")]
    public void One_wrong_letter_in_a_name_of_the_tables_brings_back_the_copy_and_never_gets_into_it(string name)
    {
        using var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false);
        using (Database sound = Database.Open(Data, log))
        {
            sound.RunScript("insert into accounts values (1, 'reader', '', '', 'somebody', 0, 5, 6, 7, 0, 0, 8)");
            sound.Copy();
            sound.RunScript("alter table accounts rename column rubies to rubier; update accounts set tickets = 9");
            Assert.Throws<SqliteException>(sound.Copy);
            sound.RunScript("alter table accounts rename column rubier to rubies");
        }

        byte[] bytes = File.ReadAllBytes(Data);
        bytes[bytes.AsSpan().IndexOf(Encoding.UTF8.GetBytes(name))] ^= 2;
        File.WriteAllBytes(Data, bytes);

        using Database again = Database.Open(Data, log);
        Assert.Equal(6, again.Find($"select tickets from accounts where rubies = 5", row => row.GetInt32(0)));
    }

    [Fact]
    public void Tables_that_a_tool_has_left_in_the_data_are_no_damage()
    {
        using var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false);
        using (Database sound = Database.Open(Data, log))
        {
            sound.RunScript("insert into accounts values (1, 'reader', '', '', 'somebody', 0, 5, 6, 7, 0, 0, 8); analyze; create table notes (text)");
            sound.Copy();
            sound.Run($"update accounts set rubies = 9");
        }

        using Database again = Database.Open(Data, log);
        Assert.Equal(9, again.Find($"select rubies from accounts", row => row.GetInt32(0)));
    }

    [Fact]
    public void Data_of_a_later_edition_is_kept_and_copied_as_it_is()
    {
        using var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false);
        using (Database later = Database.Open(Data, log))
            later.RunScript("alter table accounts rename column rubies to gems; pragma user_version = 99");

        using (Database own = Database.Open(Data, log))
            own.Copy();

        File.Delete(Data);
        using Database copy = Database.Open(Data, log);
        Assert.False(copy.Has($"select gems from accounts"));
    }

    [Fact]
    public async Task Strangers_and_broken_messages_are_refused_and_unknown_commands_passed_over()
    {
        var player = new Player("reader");
        await Start(player);
        Assert.Equal(HttpStatusCode.Unauthorized, await new Player("reader").SignIn(player.Address, "guess"));
        Assert.Equal("4", (await new Player("nobody") { Address = player.Address }.SendBytes([0x90])).Status);
        Assert.Equal("2", (await player.SendBytes([0xDD, 0xFF, 0xFF, 0xFF, 0xFF])).Status);
        Assert.NotNull((await player.Send(new Line("999999"), new Line("050001"))).Find("050001"));

        // Debug tools need the server's own setting.
        await player.Send(new Line("012003", ("asset_id", "5"), ("asset_num", "1000")));
        Assert.Equal("0", await player.Ask("050001", "ruby"));
    }

    [Fact]
    public async Task Web_pages_endless_names_and_oversized_requests_are_refused()
    {
        server = ServerProcess.Start(Data);
        var page = new Player("page");
        string door = $"{server.Address}/game";
        Assert.Equal(HttpStatusCode.Forbidden, (await page.Get(door, ("Origin", "https://example.org"))).StatusCode);
        Assert.Equal(HttpStatusCode.Forbidden, (await page.Get(door, ("Host", "example.org"))).StatusCode);
        Assert.Equal(HttpStatusCode.BadRequest, (await page.Get(door)).StatusCode);
        Assert.Equal(HttpStatusCode.Unauthorized, await new Player(new string('a', 101)).SignIn(server.Address));

        var player = new Player("reader");
        await player.SignIn(server.Address);
        using var http = new HttpClient { DefaultRequestHeaders = { ExpectContinue = true, Authorization = new("Bearer", player.Token) } };
        using HttpResponseMessage answer = await http.PostAsync($"{server.Address}/api", new ByteArrayContent(new byte[5 << 20]));
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, answer.StatusCode);

        if (!OperatingSystem.IsWindows())
        {
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(ServerFolder.AddressFile(Data)));

            // In a folder of its own the rest is closed to others, too.
            string home = Path.Combine(folder.FullName, "new");
            using IDisposable? claim = ServerClaim.Take(Path.Combine(home, "server.db"));
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(home));
        }
    }

    private static (string, WireValue)[] Place(int chapter, int command, string flags) =>
    [
        Story, Episode, ("chapter_id", $"{chapter}"), ("command_id", $"{command}"), ("sync_command_id", $"{command}"), ("serial", "3"),
        ("chapter_flags", flags),
    ];

    private static Line Buy(string product) => new("080002", Story, Episode, ("product_key", product), ("product_num", 1));

    private async Task Start(Player player, string rules = "", string players = "{}")
    {
        string stories = TestStories.Write(Path.Combine(folder.FullName, "stories"), rules, players);
        server = ServerProcess.Start(Data, "--stories", stories);
        Assert.Equal(HttpStatusCode.OK, await player.SignIn(server.Address));
    }

    /// <summary>Changes what the server keeps, while it is down.</summary>
    private void Edit(Player player, Action<Database> change)
    {
        server!.Kill();
        using (var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false))
        using (Database data = Database.Open(Data, log))
            change(data);

        Crash(player);
    }

    private void Crash(Player player)
    {
        server!.Dispose();
        server = ServerProcess.Start(Data, "--stories", Path.Combine(folder.FullName, "stories"));
        player.Address = server.Address;
    }
}
