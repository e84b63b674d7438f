using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.WebSockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;
using Velmora.LocalServer.State;

namespace Velmora.LocalServer.Rooms;

/// <summary>Holds the lines of players to the rooms. Who plays alone has none.</summary>
internal sealed class RoomSockets(Database database, ServerLog log)
{
    private static readonly TimeSpan BetweenSweeps = TimeSpan.FromSeconds(1);

    private static readonly IOptions<WebSocketOptions> Options = Microsoft.Extensions.Options.Options.Create(new WebSocketOptions
    {
        KeepAliveInterval = TimeSpan.FromSeconds(10),
        KeepAliveTimeout = TimeSpan.FromSeconds(30),
    });

    private readonly RoomServer rooms = new(TimeProvider.System, log.Write);
    private readonly CancellationTokenSource closing = new();
    private int lineCount;

    /// <summary>Takes a call. It ends with the line.</summary>
    public Task Answer(HttpContext context, Door door)
    {
        Account? account;
        lock (database.Gate)
            account = new Accounts(database).FindCaller(context.Request);

        if (account is null)
        {
            log.Write("A line to the rooms without a valid token is refused.");
            context.Response.StatusCode = StatusCodes.Status401Unauthorized;
            return Task.CompletedTask;
        }

        var guest = new RoomGuest($"{account.Id}", account.Identifier, door.IsDeveloper);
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
        if (Interlocked.Increment(ref lineCount) == 1)
            _ = KeepSweeping();

        var player = new RoomLine(guest, line.Send, line.Close);
        try
        {
            await line.Run(message => rooms.Receive(player, message));
        }
        finally
        {
            rooms.Drop(player);
            Interlocked.Decrement(ref lineCount);
        }
    }

    /// <summary>Goes on as long as somebody is there to see what has changed.</summary>
    private async Task KeepSweeping()
    {
        while (Volatile.Read(ref lineCount) > 0)
        {
            await Task.Delay(BetweenSweeps);
            rooms.Sweep();
        }
    }
}
