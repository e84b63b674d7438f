using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Velmora.LocalServer;

/// <summary>Listens on the loopback address from start to end.</summary>
internal static class GameServer
{
    private const long LargestRequest = 4 * 1024 * 1024;

    /// <summary>Serves until it is told to end or, when a game started it, until its last game has gone.</summary>
    public static async Task Run(ServerOptions options)
    {
        using var log = new ServerLog(ServerFolder.LogFile(options.Data), showsOnConsole: !options.IsForGame);
        var games = new Games(log);

        // A game is waiting, so data and stories are read while the port opens.
        Task<Reception> opening = Task.Run(() => Reception.Open(options, log, games));
        await using WebApplication app = await Start(options, async context => await (await opening).Answer(context));
        using Reception reception = await opening;

        string addressFile = ServerFolder.AddressFile(options.Data);
        string address = app.Urls.First();
        await File.WriteAllLinesAsync(addressFile, [address, games.Greeting]);
        log.Write($"Serving {options.Data} at {address}");

        // From here on games look elsewhere, so that none comes too late.
        app.Lifetime.ApplicationStopping.Register(() => File.Delete(addressFile));
        if (options.IsForGame)
            _ = games.WaitForEnd().ContinueWith(_ => app.Lifetime.StopApplication(), TaskScheduler.Default);

        await app.WaitForShutdownAsync();
        log.Write("The server ends.");
    }

    /// <summary>Where a stranger has the port, any other one will do; so it does for port 0.</summary>
    private static async Task<WebApplication> Start(ServerOptions options, RequestDelegate answer)
    {
        try
        {
            if (options.Port != 0)
                return await Start(options, answer, kestrel => kestrel.ListenLocalhost(options.Port));
        }
        catch (IOException error) when (error.InnerException is AddressInUseException)
        {
        }

        return await Start(options, answer, kestrel => kestrel.Listen(IPAddress.Loopback, 0));
    }

    private static async Task<WebApplication> Start(ServerOptions options, RequestDelegate answer, Action<KestrelServerOptions> listen)
    {
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = LargestRequest;
            listen(kestrel);
        });
        if (options.IsForGame)
            builder.Services.AddSingleton<IHostLifetime, GameLifetime>();

        WebApplication app = builder.Build();
        app.Run(answer);
        await app.StartAsync();
        return app;
    }
}
