using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;

namespace Velmora.LocalServer.Guests;

/// <summary>The way in for players on other machines. It is opened when a player asks for it, and stays open until the server ends.</summary>
/// <param name="data">The server's data file; certificate and code lie beside it.</param>
/// <param name="log">Hears that the door is open.</param>
/// <param name="answer">Answers what comes in.</param>
internal sealed class GuestDoor(string data, ServerLog log, Func<HttpContext, Door, Task> answer)
{
    private const int UsualPort = 8443;

    /// <summary>Strangers in the network must not take what the server needs for its own players.</summary>
    private const int MostConnections = 300;

    private readonly GuestLines lines = new();
    private readonly SemaphoreSlim gate = new(1);
    private GuestPass? pass;
    private WebApplication? application;

    /// <summary>Stands behind the machine's address: the port, and the code for it.</summary>
    private string wayIn = "";

    /// <summary>Opens the door, unless it is open.</summary>
    /// <returns>What a friend's game has to know: address, port and code. The address is that of now, for a machine changes networks.</returns>
    public async Task<string> Open()
    {
        await gate.WaitAsync();
        try
        {
            if (application is null)
            {
                pass ??= GuestPass.Of(data, log);
                // Friends who come back after a new start of the server look for it where it was.
                application = await Start(pass, UsualPort) ?? await Start(pass, UsualPort + 1) ?? await Start(pass, port: 0)
                    ?? throw new IOException("There is no free port.");
                string address = application.Services.GetRequiredService<IServer>().Features.GetRequiredFeature<IServerAddressesFeature>().Addresses.First();
                wayIn = $"{new Uri(address.Replace("[::]", "localhost", StringComparison.Ordinal)).Port}/{pass.Code}";
            }

            string invitation = $"{FindOwnAddress()}:{wayIn}";
            log.Write($"Players on other machines can come in at {invitation.Split('/')[0]}");
            return invitation;
        }
        finally
        {
            gate.Release();
        }
    }

    public async Task Close(CancellationToken patience)
    {
        // Windows keeps its key in the user's profile until somebody disposes it.
        using X509Certificate2? certificate = pass?.Certificate;
        if (application is not null)
            await application.StopAsync(patience);
    }

    /// <summary>Under this address the others of the same network see this machine.</summary>
    private static IPAddress FindOwnAddress() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(network => network.OperationalStatus is OperationalStatus.Up && network.NetworkInterfaceType is not NetworkInterfaceType.Loopback)
        .Select(network => network.GetIPProperties())
        .OrderByDescending(network => network.GatewayAddresses.Count)
        .SelectMany(network => network.UnicastAddresses)
        .Select(address => address.Address)
        .FirstOrDefault(address => address.AddressFamily is AddressFamily.InterNetwork) ?? IPAddress.Loopback;

    /// <summary>None when somebody else has the port, or the system keeps it for itself.</summary>
    private async Task<WebApplication?> Start(GuestPass pass, int port)
    {
        WebApplicationBuilder builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.UseKestrelHttpsConfiguration();
        builder.WebHost.ConfigureKestrel(options =>
        {
            options.AddServerHeader = false;
            options.Limits.MaxRequestBodySize = GameServer.LargestRequest;
            options.Limits.MaxConcurrentConnections = options.Limits.MaxConcurrentUpgradedConnections = MostConnections;
            options.ListenAnyIP(port, listen =>
            {
                listen.Use(next => line => lines.Hold(line, next));
                listen.Protocols = HttpProtocols.Http1;
                listen.UseHttps(pass.Certificate);
            });
        });
        WebApplication made = builder.Build();
        var door = new Door { ClientSecret = pass.Code.Characters, IsForGuests = true };
        made.Run(context => answer(context, door));
        try
        {
            await made.StartAsync();
            return made;
        }
        catch (Exception refusal) when (refusal is IOException or SocketException)
        {
            await made.DisposeAsync();
            return null;
        }
    }
}
