using System.Net;
using System.Net.Sockets;
using System.Text;
using Velmora.LocalServer;
using Velmora.Server.Transport;
using Velmora.Wire;

namespace Velmora.Tests.LocalServer;

/// <summary>Players of other machines at a server that one of its own players has opened to them.</summary>
public sealed class GuestTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-guests-");

    private string Data => Path.Combine(folder.FullName, "server.db");

    [Fact]
    public async Task Only_who_knows_the_code_gets_in_and_nobody_gets_at_the_server_itself()
    {
        using ServerProcess server = ServerProcess.Start(Data);
        Assert.Equal(HttpStatusCode.Forbidden, (await Invite(server, "what a stranger thinks of")).StatusCode);
        string invitation = await (await Invite(server, ServerAddress.Read(Data)!.Secret)).Content.ReadAsStringAsync();
        Assert.Equal(invitation, await (await Invite(server, ServerAddress.Read(Data)!.Secret)).Content.ReadAsStringAsync());

        GuestServer known = GuestServer.Read(invitation.ToUpperInvariant());
        known.Check();
        Assert.Throws<StartException>(GuestServer.Read(invitation[..^1] + (invitation[^1] == '0' ? '1' : '0')).Check);

        using var guest = new HttpClient(new SocketsHttpHandler { UseProxy = false, SslOptions = { RemoteCertificateValidationCallback = known.IsGenuine } })
        {
            BaseAddress = known.Address,
        };
        Assert.Equal(HttpStatusCode.Unauthorized, await SignIn(guest, "a guess"));
        Assert.Equal(HttpStatusCode.OK, await SignIn(guest, known.ClientSecret!));
        Assert.Equal(HttpStatusCode.Unauthorized, (await guest.GetAsync("/rooms")).StatusCode);
        Assert.Equal(HttpStatusCode.NotFound, (await guest.GetAsync("/game")).StatusCode);
        Assert.Equal(HttpStatusCode.NotFound, (await guest.PostAsync("/guests", null)).StatusCode);
    }

    [Theory]
    [InlineData("192.168.1.20/k3v9-2mqp-7xtd-r8wz", "https://192.168.1.20:8443/")]
    [InlineData("192.168.1.20:443/K3V92MQP7XTDR8WZ", "https://192.168.1.20/")]
    [InlineData("friend.example:9000", "https://friend.example:9000/")]
    [InlineData("192.168.1.20:8443/k3v9-2mqp-7xtd-r8wi", null)]
    [InlineData("me@192.168.1.20", null)]
    [InlineData("", null)]
    public void An_invitation_is_an_address_and_a_code(string text, string? address)
    {
        if (address is null)
            Assert.Throws<StartException>(() => GuestServer.Read(text));
        else
            Assert.Equal(address, $"{GuestServer.Read(text).Address}");
    }

    [Fact]
    public async Task What_a_stranger_sends_is_not_even_read()
    {
        using ServerProcess server = ServerProcess.Start(Data);
        Assert.Contains("X-Status: 4", await Announce(server, "/api"));
        Assert.StartsWith("HTTP/1.1 413", await Announce(server, "/oauth/token"));

        // A form of nothing but fields is refused like any other that says too little.
        using var stranger = new HttpClient();
        var fields = new StringContent(string.Join('&', Enumerable.Repeat("a", 5000)));
        Assert.Equal(HttpStatusCode.Unauthorized, (await stranger.PostAsync($"{server.Address}/oauth/token", fields)).StatusCode);
    }

    [Fact]
    public async Task A_guest_who_wants_too_much_at_once_gets_nothing_and_the_log_stays_short()
    {
        using ServerProcess server = ServerProcess.Start(Data);
        GuestServer host = GuestServer.Read(server.LetGuestsIn());
        var guest = new Player("guest", host);
        Assert.Equal(HttpStatusCode.OK, await guest.SignIn(host.Address.GetLeftPart(UriPartial.Authority)));

        byte[] hundred = Batch(Enumerable.Repeat(new Line("070002"), 100));
        Assert.Equal("1", (await guest.SendBytes(hundred)).Status);
        Assert.Equal("2", (await guest.SendBytes(Batch(Enumerable.Repeat(new Line("070002"), 101)))).Status);
        Assert.Equal("2", (await guest.SendBytes([0x91])).Status);

        for (int i = 0; i < 5; i++)
            await guest.Send(new Line($"{i}{new string('x', 900_000)}"), new Line("011005", ("type", "error"), ("trace", new string('y', 100_000))));

        string log = SharedFile.ReadText(ServerFolder.LogFile(Data));
        Assert.InRange(log.Length, 1, 1_000_000);
        Assert.DoesNotContain("   at ", log);
    }

    [Fact]
    public async Task A_guest_keeps_only_what_belongs_to_a_story_on_offer()
    {
        using ServerProcess server = ServerProcess.Start(Data, "--stories", TestStories.Write(Path.Combine(folder.FullName, "stories")));
        GuestServer host = GuestServer.Read(server.LetGuestsIn());
        var guest = new Player("guest", host);
        await guest.SignIn(host.Address.GetLeftPart(UriPartial.Authority));

        (string Key, WireValue Value)[] sound = [("plovra_id", TestStories.Id), ("episode_id", 1), ("save_slot", 9), ("question_id", 1)];
        string endless = new('x', 300_000);

        // Each of these could be said again with the next number, until the host's disk is full.
        foreach ((string command, string key, WireValue value) in new (string, string, WireValue)[]
        {
            ("010008", "plovra_id", 999), ("010010", "chara_name", endless), ("011007", "question_id", 99), ("011007", "answer_data", endless),
            ("050004", "plovra_id", 999), ("050004", "episode_id", 2), ("050004", "save_slot", 10), ("050004", "data", endless),
            ("050008", "save_slot", -1), ("050015", "plovra_id", 999), ("050015", "nickname", endless), ("050019", "plovra_id", 999),
            ("050020", "episode_id", 2), ("050020", "chapter_flags", endless), ("050022", "end_flags", endless),
        })
        {
            await guest.Send(new Line(command, sound));
            Line greedy = new(command, [.. sound.Where(field => field.Key != key), (key, value)]);
            Assert.Equal((command, key, "2"), (command, key, (await guest.SendBytes(Batch([greedy]))).Status));
        }
    }

    [Fact]
    public async Task One_machine_brings_only_so_many_new_guests_and_those_who_were_here_come_back()
    {
        using ServerProcess server = ServerProcess.Start(Data);
        GuestServer host = GuestServer.Read(server.LetGuestsIn());
        string address = host.Address.GetLeftPart(UriPartial.Authority);
        for (int i = 0; i < 10; i++)
            Assert.Equal(HttpStatusCode.OK, await new Player($"{i}", host).SignIn(address));

        Assert.Equal(HttpStatusCode.Unauthorized, await new Player("one more", host).SignIn(address));
        Assert.Equal(HttpStatusCode.OK, await new Player("0", host).SignIn(address));
        Assert.Equal(HttpStatusCode.OK, await new Player("one more").SignIn(server.Address));
    }

    [FactOn("Linux Windows", "On macOS a machine has but one address of its own.")]
    public async Task Silent_callers_from_one_machine_keep_nobody_else_out()
    {
        using ServerProcess server = ServerProcess.Start(Data);
        GuestServer host = GuestServer.Read(server.LetGuestsIn());
        TcpClient[] silent = [.. Enumerable.Range(0, 400).Select(_ => new TcpClient(host.Address.Host, host.Address.Port))];
        var guest = new Player("guest", host, machine: "127.0.0.2");
        Assert.Equal(HttpStatusCode.OK, await guest.SignIn(host.Address.GetLeftPart(UriPartial.Authority)));
        Array.ForEach(silent, line => line.Dispose());
    }

    public void Dispose() => folder.Delete(recursive: true);

    private static byte[] Batch(IEnumerable<Line> commands) => WireFormat.Write(WireValue.List(commands.Select(command => command.ToWire())));

    private static async Task<HttpResponseMessage> Invite(ServerProcess server, string secret)
    {
        using var http = new HttpClient();
        http.DefaultRequestHeaders.Add(ServerAddress.ProofHeader, ServerAddress.AnswerTo("guests", secret));
        return await http.PostAsync($"{server.Address}/guests", null);
    }

    /// <summary>Says that four MB will come, sends nothing of them, and waits for what the server answers.</summary>
    private static async Task<string> Announce(ServerProcess server, string path)
    {
        var address = new Uri(server.Address);
        using var line = new TcpClient(address.Host, address.Port);
        await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes($"POST {path} HTTP/1.1\r\nHost: {address.Authority}\r\nContent-Length: {4 << 20}\r\n\r\n"));
        byte[] answer = new byte[4096];
        return Encoding.ASCII.GetString(answer, 0, await line.GetStream().ReadAsync(answer));
    }

    private static async Task<HttpStatusCode> SignIn(HttpClient guest, string secret)
    {
        var form = new Dictionary<string, string>
        {
            ["grant_type"] = "password",
            ["client_secret"] = secret,
            ["username"] = "guest",
            ["password"] = "password",
        };
        return (await guest.PostAsync("/oauth/token", new FormUrlEncodedContent(form))).StatusCode;
    }
}
