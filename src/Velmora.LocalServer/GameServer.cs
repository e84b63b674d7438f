using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Velmora.LocalServer;

/// <summary>
/// Listens on the loopback address from start to end. A player waits for it, so it goes without the services that web applications
/// usually have around them: they take as long to start as all the rest.
/// </summary>
internal sealed class GameServer : IHttpApplication<HttpContext>, IDisposable
{
    public const long LargestRequest = 4 * 1024 * 1024;
    private static readonly TimeSpan PatienceForAnswers = TimeSpan.FromSeconds(5);

    private readonly KestrelServer kestrel;
    private readonly RequestDelegate answer;

    private GameServer(RequestDelegate answer, Action<KestrelServerOptions> listen)
    {
        this.answer = answer;
        var options = new KestrelServerOptions { AddServerHeader = false, Limits = { MaxRequestBodySize = LargestRequest } };
        listen(options);
        var sockets = new SocketTransportFactory(Options.Create(new SocketTransportOptions()), NullLoggerFactory.Instance);
        kestrel = new KestrelServer(Options.Create(options), sockets, NullLoggerFactory.Instance);
    }

    /// <summary>Serves until it is told to end or, when a game started it, until its last game has gone.</summary>
    public static async Task Run(ServerOptions options)
    {
        using var log = new ServerLog(ServerFolder.LogFile(options.Data), showsOnConsole: !options.IsForGame);
        using var life = new ServerLife(options.IsForGame);
        var games = new Games(log, options.IsForGame);

        var door = new Door { ClientSecret = options.ClientSecret, IsDeveloper = options.IsDeveloper };

        // Data and stories are read while the port opens. Games are on their way by then, and their first request waits for the rest.
        Task<Reception> opening = Task.Run(() => Reception.Open(options, log, games, life));
        using GameServer server = await Start(options.Port, async context => await (await opening).Answer(context, door));
        string address = server.kestrel.Features.GetRequiredFeature<IServerAddressesFeature>().Addresses.First();
        new ServerAddress(address, games.Secret).Write(options.Data);

        using Reception reception = await opening;
        log.Write($"Serving {options.Data} at {address}");
        await (options.IsForGame ? Task.WhenAny(life.Ended, games.WaitForEnd()) : life.Ended);

        // From here on games look elsewhere, so that none comes too late.
        ServerAddress.Delete(options.Data);
        using var patience = new CancellationTokenSource(PatienceForAnswers);
        await reception.SendAway(patience.Token);
        await server.kestrel.StopAsync(patience.Token);
        log.Write("The server ends.");
    }

    public HttpContext CreateContext(IFeatureCollection contextFeatures) => new DefaultHttpContext(contextFeatures);

    public Task ProcessRequestAsync(HttpContext context) => answer(context);

    public void DisposeContext(HttpContext context, Exception? exception)
    {
    }

    public void Dispose() => kestrel.Dispose();

    /// <summary>Where a stranger has the port, or the system keeps it for itself, any other one will do; so it does for port 0.</summary>
    private static async Task<GameServer> Start(int port, RequestDelegate answer)
    {
        try
        {
            if (port != 0)
                return await Start(answer, options => options.ListenLocalhost(port));
        }
        catch (Exception refusal) when (refusal is IOException or SocketException)
        {
        }

        return await Start(answer, options => options.Listen(IPAddress.Loopback, 0));
    }

    private static async Task<GameServer> Start(RequestDelegate answer, Action<KestrelServerOptions> listen)
    {
        var server = new GameServer(answer, listen);
        await server.kestrel.StartAsync(server, CancellationToken.None);
        return server;
    }
}
