using System.Net;
using Velmora.LocalServer;
using Velmora.Server.Transport;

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

    public void Dispose() => folder.Delete(recursive: true);

    private static async Task<HttpResponseMessage> Invite(ServerProcess server, string secret)
    {
        using var http = new HttpClient();
        http.DefaultRequestHeaders.Add(ServerAddress.ProofHeader, ServerAddress.AnswerTo("guests", secret));
        return await http.PostAsync($"{server.Address}/guests", null);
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
