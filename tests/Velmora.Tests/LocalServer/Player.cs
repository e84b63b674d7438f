using System.Net;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Text.Json;
using Velmora.Server.Transport;
using Velmora.Wire;

namespace Velmora.Tests.LocalServer;

/// <summary>One command of a batch.</summary>
public sealed record Line(string Id, params (string Key, WireValue Value)[] Fields)
{
    public WireValue ToWire() => WireValue.Map(Fields.Prepend(("id", Id)));
}

/// <summary>Somebody who speaks with the server as games do, but writes each command by hand.</summary>
/// <param name="name">The name of the account.</param>
/// <param name="host">The server of another machine whose guest this is; none at home.</param>
/// <param name="machine">The address that the server sees.</param>
public sealed class Player(string name, GuestServer? host = null, string machine = "127.0.0.1")
{
    private readonly HttpClient http = new(new SocketsHttpHandler
    {
        UseProxy = false,
        ConnectCallback = async (server, cancellation) =>
        {
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            socket.Bind(new IPEndPoint(IPAddress.Parse(machine), 0));
            await socket.ConnectAsync(server.DnsEndPoint, cancellation);
            return new NetworkStream(socket, ownsSocket: true);
        },
        SslOptions = { RemoteCertificateValidationCallback = host is null ? null : host.IsGenuine },
    });

    /// <summary>Where the server is, which may change when it starts anew.</summary>
    public string Address { get; set; } = "";

    /// <summary>The name by which a partner finds this player.</summary>
    public string Identifier { get; private set; } = "";

    public string Token => http.DefaultRequestHeaders.Authorization?.Parameter ?? "";

    public async Task<HttpStatusCode> SignIn(string address, string password = "password")
    {
        Address = address;
        using HttpResponseMessage answer = await http.PostAsync($"{address}/oauth/token", new FormUrlEncodedContent(new Dictionary<string, string>
        {
            ["grant_type"] = "password",
            ["client_id"] = "2",
            ["client_secret"] = host?.ClientSecret ?? "",
            ["username"] = name,
            ["password"] = password,
        }));
        if (!answer.IsSuccessStatusCode)
            return answer.StatusCode;

        using JsonDocument json = JsonDocument.Parse(await answer.Content.ReadAsStringAsync());
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", json.RootElement.GetProperty("access_token").GetString());
        Identifier = await Ask("050001", "matching_identifier");
        return answer.StatusCode;
    }

    /// <summary>Sends a batch that must be accepted, and answers what the server said to it.</summary>
    public async Task<WireValue> Send(params IEnumerable<Line> commands)
    {
        byte[] body = WireFormat.Write(WireValue.List(commands.Select(command => command.ToWire())));
        (string status, byte[] answer) = await SendBytes(body);
        Assert.Equal("1", status);
        return WireFormat.Read(answer);
    }

    /// <summary>Sends one command and answers a member of what the server said, in readable form.</summary>
    public async Task<string> Ask(string command, string member, params (string Key, WireValue Value)[] fields)
    {
        WireValue answer = (await Send(new Line(command, fields))).Find(command)!;
        return (answer.IsList ? answer.AsList()![0] : answer).Find(member)!.ToString();
    }

    public async Task<(string Status, byte[] Answer)> SendBytes(byte[] body)
    {
        using HttpResponseMessage answer = await http.PostAsync($"{Address}/api", new ByteArrayContent(body));
        return (answer.Headers.GetValues("X-Status").Single(), await answer.Content.ReadAsByteArrayAsync());
    }

    public Task<HttpResponseMessage> Get(string file, params (string Name, string Value)[] headers)
    {
        var request = new HttpRequestMessage(HttpMethod.Get, file);
        foreach ((string header, string value) in headers)
            request.Headers.Add(header, value);

        return http.SendAsync(request);
    }
}
