using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;

namespace Velmora.LocalServer;

/// <summary>Listens on the loopback address and hands each request to the one who knows it.</summary>
internal static class GameServer
{
    private const long LargestRequest = 4 * 1024 * 1024;

    /// <summary>Serves until it is told to end or, when a game started it, until its last game has gone.</summary>
    public static async Task Run(ServerOptions options)
    {
        using var log = new ServerLog(ServerFolder.LogFile(options.Data), showsOnConsole: !options.IsForGame);
        using Database database = Database.Open(options.Data, log);
        var library = new Library(options.Stories, log);
        var languages = new Languages(options.Content);
        var games = new Games(log);
        var signIn = new SignIn(database, library, languages, log, options.ClientSecret);
        var batches = new Batches(database, library, languages, log, options.IsDeveloper);

        await using WebApplication app = await Start(options.Port, context => (context.Request.Method, context.Request.Path.Value) switch
        {
            ("GET", "/game") => games.Stay(context),
            ("POST", "/oauth/token") => signIn.Answer(context),
            ("POST", "/api") => batches.Answer(context),
            ("GET", { } path) when path.StartsWith(StoryFiles.Folder, StringComparison.Ordinal) => StoryFiles.Answer(context, library),
            _ => Refuse(context),
        });

        string addressFile = ServerFolder.AddressFile(options.Data);
        string address = app.Urls.First();
        await File.WriteAllTextAsync(addressFile, address);
        log.Write($"Serving {options.Data} at {address}");

        // Games are told to go elsewhere before the last of them can come too late.
        app.Lifetime.ApplicationStopping.Register(() => File.Delete(addressFile));
        if (options.IsForGame)
            _ = games.WaitForEnd().ContinueWith(_ => app.Lifetime.StopApplication(), TaskScheduler.Default);

        await app.WaitForShutdownAsync();
        log.Write("The server ends.");
    }

    /// <summary>Where a stranger has the port, any other one will do; so it does for port 0.</summary>
    private static async Task<WebApplication> Start(int port, RequestDelegate answer)
    {
        try
        {
            if (port != 0)
                return await Start(answer, kestrel => kestrel.ListenLocalhost(port));
        }
        catch (IOException error) when (error.InnerException is AddressInUseException)
        {
        }

        return await Start(answer, kestrel => kestrel.Listen(IPAddress.Loopback, 0));
    }

    private static async Task<WebApplication> Start(RequestDelegate answer, Action<KestrelServerOptions> listen)
    {
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = LargestRequest;
            listen(kestrel);
        });
        WebApplication app = builder.Build();
        app.Run(answer);
        await app.StartAsync();
        return app;
    }

    private static Task Refuse(HttpContext context)
    {
        context.Response.StatusCode = StatusCodes.Status404NotFound;
        return Task.CompletedTask;
    }
}
