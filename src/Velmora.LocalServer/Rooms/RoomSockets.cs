/*
 * Turns a web call into a line to the rooms. Answer finds the account by its token and hands the
 * call to the WebSocket middleware, which calls Hold. Hold ties a SocketLine, which moves the
 * bytes, to a RoomLine, which RoomServer knows, and stays until the line ends. The lines share one
 * RoomServer, one sweep timer and one cancellation source.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.WebSockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;
using Velmora.LocalServer.State;

namespace Velmora.LocalServer.Rooms;

/// <summary>Holds the lines of players to the rooms. Who plays alone has none.</summary>
internal sealed class RoomSockets
{
    private static readonly TimeSpan BetweenSweeps = TimeSpan.FromSeconds(1);

    /// <summary>
    /// A peer that stops answering pings is cut off, so Run ends and the player is dropped even if
    /// no close ever arrives.
    /// </summary>
    private static readonly IOptions<WebSocketOptions> Options = Microsoft.Extensions.Options.Options.Create(new WebSocketOptions
    {
        KeepAliveInterval = TimeSpan.FromSeconds(10),
        KeepAliveTimeout = TimeSpan.FromSeconds(30),
    });

    private readonly Database database;
    private readonly ServerLog log;
    private readonly RoomServer rooms;
    /// <summary>
    /// Linked into each SocketLine, so cancelling it ends those that run and any that begin later.
    /// </summary>
    private readonly CancellationTokenSource closing = new();

    /// <summary>Begins with the first line.</summary>
    private readonly Lazy<Timer> sweeping;

    public RoomSockets(Database database, ServerLog log)
    {
        this.database = database;
        this.log = log;
        rooms = new RoomServer(TimeProvider.System, log.Write);
        sweeping = new Lazy<Timer>(() => new Timer(_ => rooms.Sweep(), null, BetweenSweeps, BetweenSweeps));
    }

    /// <summary>Takes a call. It ends with the line.</summary>
    public Task Answer(HttpContext context, Door door)
    {
        Account? account;
        // Held for the lookup only, as the task returned below lasts as long as the line.
        lock (database.Gate)
            account = new Accounts(database).FindCaller(context.Request);

        if (account is null)
        {
            log.Write("A line to the rooms without a valid token is refused.");
            context.Response.StatusCode = StatusCodes.Status401Unauthorized;
            return Task.CompletedTask;
        }

        var guest = new RoomGuest($"{account.Id}", account.Identifier, door.IsDeveloper);
        // Made anew for each call, because its handler carries this guest.
        return new WebSocketMiddleware(accepted => Hold(accepted, guest), Options, NullLoggerFactory.Instance).Invoke(context);
    }

    /// <summary>Ends all lines.</summary>
    public void SendAway() => closing.Cancel();

    private async Task Hold(HttpContext context, RoomGuest guest)
    {
        if (!context.WebSockets.IsWebSocketRequest)
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }

        using var line = new SocketLine(await context.WebSockets.AcceptWebSocketAsync(), closing.Token);
        // Reading the value starts the timer; later reads change nothing.
        _ = sweeping.Value;
        var player = new RoomLine(guest, line.Send, line.Close);
        try
        {
            await line.Run(message => rooms.Receive(player, message));
        }
        finally
        {
            // Also runs when Run throws, or else the slot would keep a dead line and the player
            // would seem present. A second Drop does nothing, since the user is already cleared.
            rooms.Drop(player);
        }
    }
}
