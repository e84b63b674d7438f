/*
 * Talks to RoomServer in its own messages, without a game client, and compares the answers in a
 * short form such as "joined 2". Call opens a line and says hello. From then on a Caller speaks
 * with Say, and what the server sends to it, asked for or not, gathers until News is read. The
 * server answers within Receive, so no test has to wait. Time moves only by time.Advance, which
 * makes limits exact to the second.
 */
using Velmora.LocalServer.Rooms;
using Velmora.Wire;

namespace Velmora.Tests.Multiplayer.Rooms;

/// <summary>What the rooms answer, word by word, and what they do with those who say something else.</summary>
public sealed class RoomServerTests
{
    /// <summary>
    /// An empty table, for messages that must carry properties when the test has none to give.
    /// </summary>
    private static readonly WireValue Nothing = RoomMessage.Table([]);

    private readonly ManualTime time = new();
    private readonly List<string> log = [];
    private readonly RoomServer server;

    public RoomServerTests() => server = new RoomServer(time, log.Add);

    /// <summary>
    /// The room holds two. Ben's place still counts 29 seconds after he hung up, so Eve is refused
    /// and he gets his number 2 back. After a full 30 seconds his way back is refused, and Eve
    /// enters as 3 because his number is not given out again.
    /// </summary>
    [Fact]
    public void A_place_is_kept_for_half_a_minute_and_counts_as_taken()
    {
        Caller ada = Call("ada"), ben = Call("ben"), eve = Call("eve");
        ada.Create("room");
        ben.Join("room");
        Assert.Equal("refused 2", eve.Join("room"));

        ben.Hang();
        Assert.Equal(["entered 2", "gone 2"], ada.News);
        Assert.Equal("refused 2", eve.Join("room"));
        time.Advance(TimeSpan.FromSeconds(29));
        Assert.Equal("joined 2", Call("ben").Join("room"));
        Assert.Equal(["entered 2"], ada.News);

        Call("ben").Hang();
        time.Advance(TimeSpan.FromSeconds(30));
        Assert.Equal("refused 3", Call("ben").Say(new("rejoin", "room")));
        Assert.Equal("joined 3", eve.Join("room"));
    }

    /// <summary>
    /// Ben hears of the new master before he hears that the old one is gone. Ada is told 2 on her
    /// return. When both have gone and Ben comes back alone, he is master again.
    /// </summary>
    [Fact]
    public void The_master_moves_when_it_goes_and_does_not_move_back()
    {
        Caller ada = Call("ada"), ben = Call("ben");
        ada.Create("room");
        ben.Join("room");
        _ = ben.News;
        ada.Hang();
        Assert.Equal(["master 2", "gone 1"], ben.News);

        ada = Call("ada");
        ada.Say(new("rejoin", "room"));
        Assert.Equal(2, ada.Master);
        ben.Hang();
        ada.Hang();
        ben = Call("ben");
        ben.Say(new("rejoin", "room"));
        Assert.Equal(2, ben.Master);
    }

    /// <summary>
    /// Leaving removes an empty room at once, hanging up does not. After 299 seconds the name is
    /// still taken, at 300 it is free, and the new room counts its players from 1 again.
    /// </summary>
    [Fact]
    public void A_room_goes_with_the_last_who_leaves_it_or_after_five_minutes_alone()
    {
        Caller ada = Call("ada");
        ada.Create("room");
        Assert.Equal("refused 32766", Call("ben").Create("room"));
        ada.Say(new("leave"));
        Assert.Equal("refused 1", ada.Join("room"));

        ada.Create("room");
        ada.Hang();
        time.Advance(TimeSpan.FromSeconds(299));
        Assert.Equal("refused 32766", Call("ben").Create("room"));
        time.Advance(TimeSpan.FromSeconds(1));
        Assert.Equal("joined 1", Call("ben").Create("room"));
    }

    /// <summary>
    /// Eve makes nine rooms on one line without leaving any, and a hello with another version in
    /// between does not help her keep them. Only the last, named 8, stays beside Ada's room.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(600_000)]
    public void Of_all_rooms_that_somebody_makes_and_leaves_behind_one_stays(int keepTime)
    {
        Caller eve = Call("eve"), ada = Call("ada");
        ada.Create("room");
        for (int i = 0; i < 9; i++)
        {
            eve.Say(new("hello", "velmora", i % 2 == 0 ? "1.0" : "2.0", "eve"));
            Assert.Equal("joined 1", eve.Say(new("create", $"{i}", 2, keepTime, 600_000, Nothing, Nothing)));
        }

        eve.Hang();
        ada.Say(new("lobby", true));
        // The number after the name counts taken places. With a keepTime of 0 Eve's is free as
        // soon as she hangs up, and Sign gives 0; with 600,000 it is still kept, and Sign gives 1.
        Assert.Equal($"""[ "rooms", [ [ "room", 1, 2, false ], [ "8", {Math.Sign(keepTime)}, 2, false ] ] ]""", ada.Last);
    }

    /// <summary>
    /// Unlike hanging up, leaving frees the place at once, so Eve gets in without time passing. She
    /// is number 3, since 1 is not used again.
    /// </summary>
    [Fact]
    public void A_room_goes_on_without_its_maker()
    {
        Caller ada = Call("ada"), ben = Call("ben");
        ada.Create("room");
        ben.Join("room");
        ada.Say(new("leave"));
        ada.Create("other");
        Assert.Equal("joined 3", Call("eve").Join("room"));
    }

    /// <summary>
    /// Both lines carry the same account. The older is closed by the newer one's hello, and its
    /// place in the room passes on with the same number.
    /// </summary>
    [Fact]
    public void A_newer_line_of_the_same_player_takes_the_place_of_the_older()
    {
        Caller ada = Call("ada");
        ada.Create("room");
        Caller again = Call("ada");
        Assert.True(ada.IsClosed);
        Assert.Equal("joined 1", again.Join("room"));
    }

    /// <summary>
    /// Each entry holds the name, the taken places, the size and whether the room is gone. Ada's
    /// place lapses after 30 seconds, the room after 30 + 270 = 300. Nobody speaks meanwhile, so
    /// Sweep has to make the server act on the time that has passed.
    /// </summary>
    [Fact]
    public void The_lobby_shows_all_rooms_and_then_what_changes()
    {
        Caller ada = Call("ada"), eve = Call("eve");
        ada.Create("room");
        eve.Say(new("lobby", true));
        Assert.Equal("""[ "rooms", [ [ "room", 1, 2, false ] ] ]""", eve.Last);
        ada.Hang();
        time.Advance(TimeSpan.FromSeconds(30));
        server.Sweep();
        Assert.Equal("""[ "rooms", [ [ "room", 0, 2, false ] ] ]""", eve.Last);
        time.Advance(TimeSpan.FromSeconds(270));
        server.Sweep();
        Assert.Equal("""[ "rooms", [ [ "room", 0, 2, true ] ] ]""", eve.Last);
    }

    /// <summary>
    /// Who sets a property gets it back from the server like everybody else in the room. An event
    /// reaches only the others, so Say returns an empty text for it.
    /// </summary>
    [Fact]
    public void Properties_come_back_to_who_set_them_and_events_do_not()
    {
        Caller ada = Call("ada"), ben = Call("ben");
        ada.Create("room");
        ben.Join("room");
        _ = ben.News;
        Assert.Equal("room { \"pi\" : 7 }", ada.Say(new("room", RoomMessage.Table([new("pi", 7)]))));
        Assert.Equal("player 1", ada.Say(new("player", RoomMessage.Table([new("ci", 3)]))));
        Assert.Equal("", ada.Say(new("event", 199, Content(1, "hello"))));
        Assert.Equal(["room { \"pi\" : 7 }", "player 1", "event 1"], ben.News);
    }

    /// <summary>
    /// Each case has one thing wrong: a nickname that is not the line's own, another application,
    /// or no version. The Caller is made by hand because Call would already have said a proper
    /// hello.
    /// </summary>
    [Theory]
    [InlineData("velmora", "1.0", "ben")]
    [InlineData("velmora-test", "1.0", "ada")]
    [InlineData("velmora", "", "ada")]
    public void Nobody_is_somebody_else(string application, string version, string nickName)
    {
        var ada = new Caller(server, "ada");
        ada.Say(new("hello", application, version, nickName));
        Assert.True(ada.IsClosed);
    }

    /// <summary>Each of these is said by a player in a room whose partner must not notice more than that this player is gone.</summary>
    public static TheoryData<string, byte[]> Nonsense()
    {
        // Sixty lists, one inside the other, to be sent as the value of a single event.
        WireValue deep = "";
        for (int i = 0; i < 60; i++)
            deep = WireValue.List([deep]);

        // Each name is shown when its case fails. Some cases lie just past a limit: event code 200
        // is cut off while 199 passes in the test of events above, and key 256 is one more than a
        // byte holds.
        return new()
        {
            { "nothing", [] },
            { "half a message", [0x93, 0xA5] },
            { "a list that claims two billion items", [0xDD, 0x7F, 0xFF, 0xFF, 0xFF] },
            { "no list", WireFormat.Write("hello") },
            { "an unknown word", new RoomMessage("shout").Write() },
            { "a message without its values", new RoomMessage("player").Write() },
            { "a second room", new RoomMessage("create", "other", 2, 0, 0, Nothing, Nothing).Write() },
            { "an event of the service", new RoomMessage("event", 200, Content(1, 1)).Write() },
            { "an event whose key is none", new RoomMessage("event", 1, Content(256, 1)).Write() },
            { "a value that is a tree", new RoomMessage("event", 1, Content(1, deep)).Write() },
            { "properties without end", new RoomMessage("player", RoomMessage.Table([new("apn", new string('x', 70_000))])).Write() },
        };
    }

    /// <summary>
    /// Being cut off counts as a lost line and not as leaving: Ada hears only that 2 is gone, and
    /// Ben gets his place back. The log gains exactly one entry.
    /// </summary>
    [Theory]
    [MemberData(nameof(Nonsense))]
    public void Whoever_talks_nonsense_is_cut_off_and_nobody_else(string what, byte[] message)
    {
        Caller ada = Call("ada"), ben = Call("ben");
        ada.Create("room");
        ben.Join("room");
        _ = ada.News;

        server.Receive(ben.Line, message);

        Assert.True(ben.IsClosed, what);
        Assert.Equal(["gone 2"], ada.News);
        Assert.Single(log);
        Assert.Equal("joined 2", Call("ben").Join("room"));
    }

    /// <summary>
    /// The key is an int and not a byte, so that a key out of range can be written too.
    /// </summary>
    private static WireValue Content(int key, WireValue value) => WireValue.Map([KeyValuePair.Create((WireValue)key, value)]);

    /// <summary>
    /// The answer to the hello is thrown away, so that a test's first look at News shows only what
    /// came later.
    /// </summary>
    private Caller Call(string name)
    {
        var caller = new Caller(server, name);
        caller.Say(new("hello", "velmora", "1.0", name));
        _ = caller.News;
        return caller;
    }

    /// <summary>A player who speaks with the rooms by hand.</summary>
    private sealed class Caller
    {
        private readonly RoomServer server;
        private readonly List<RoomMessage> heard = [];

        /// <summary>
        /// The account is made from the name, so two Callers of one name are the same player to the
        /// server.
        /// </summary>
        public Caller(RoomServer server, string name)
        {
            this.server = server;
            Line = new RoomLine(new RoomGuest($"account of {name}", name), Hear, () => IsClosed = true);
        }

        public RoomLine Line { get; }

        public bool IsClosed { get; private set; }

        /// <summary>
        /// Taken from the last "joined" answer that was shortened. A later "master" message does
        /// not change it.
        /// </summary>
        public int Master { get; private set; }

        /// <summary>The last that was heard, in full.</summary>
        public string Last { get; private set; } = "";

        /// <summary>What was heard since the last look, in short.</summary>
        public string[] News
        {
            // Reading empties the list. Tests therefore read it once into a discard to forget what
            // came before.
            get
            {
                string[] news = [.. heard.Select(Shorten)];
                heard.Clear();
                return news;
            }
        }

        /// <summary>Says something, and tells in short what was answered.</summary>
        public string Say(RoomMessage message)
        {
            // News that nobody has read is dropped here, so the result belongs to this message. If
            // several messages come back, the last one counts; silence gives an empty text.
            heard.Clear();
            server.Receive(Line, message.Write());
            return News.LastOrDefault() ?? "";
        }

        /// <summary>
        /// Room for two, with the times in milliseconds: a lost player's place is kept for 30
        /// seconds, an empty room for 300.
        /// </summary>
        public string Create(string room) => Say(new("create", room, 2, 30_000, 300_000, Nothing, Nothing));

        public string Join(string room) => Say(new("join", room, Nothing));

        /// <summary>
        /// Breaks the line without saying "leave", so the place stays reserved for its time.
        /// </summary>
        public void Hang() => server.Drop(Line);

        private void Hear(byte[] bytes)
        {
            heard.Add(RoomMessage.Read(bytes));
            Last = $"{heard[^1]}";
        }

        private string Shorten(RoomMessage message)
        {
            if (message.Word == "joined")
                Master = message.IntAt(6);

            // "entered" carries the player as a list of its own, which is wrapped in a message to
            // reach its first value, the number. Words of which no value is wanted are named,
            // because the last case shows the first value, as in "gone 2".
            return message.Word switch
            {
                "joined" => $"joined {message[7]}",
                "refused" => $"refused {message[2]}",
                "entered" => $"entered {new RoomMessage(message[1])[0]}",
                "hello" or "left" or "rooms" => message.Word,
                _ => $"{message.Word} {message[1]}",
            };
        }
    }
}
