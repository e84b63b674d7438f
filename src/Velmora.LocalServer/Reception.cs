using Microsoft.Data.Sqlite;
using Velmora.LocalServer.Guests;
using Velmora.LocalServer.Rooms;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;

namespace Velmora.LocalServer;

/// <summary>Hands each request to the one who knows it.</summary>
internal sealed class Reception : IDisposable
{
    /// <summary>So much of what the players did is lost at most when the data is.</summary>
    private static readonly TimeSpan BetweenCopies = TimeSpan.FromMinutes(1);

    private readonly ServerLog log;
    private readonly Database database;
    private readonly Library library;
    private readonly SignIn signIn;
    private readonly Batches batches;
    private readonly RoomSockets rooms;
    private readonly Lazy<GuestDoor> guests;
    private readonly Games games;
    private readonly ServerLife life;
    private readonly Timer copying;

    private Reception(ServerOptions options, ServerLog log, Games games, ServerLife life, Database database, Library library)
    {
        var languages = new Languages(options.Content);
        this.log = log;
        this.database = database;
        this.library = library;
        this.games = games;
        this.life = life;
        signIn = new SignIn(database, library, languages, log);
        copying = new Timer(_ => CopyData(), null, TimeSpan.Zero, BetweenCopies);
        batches = new Batches(database, library, languages, log);
        rooms = new RoomSockets(database, log);
        guests = new Lazy<GuestDoor>(() => new GuestDoor(options.Data, log, Answer));
    }

    public static async Task<Reception> Open(ServerOptions options, ServerLog log, Games games, ServerLife life)
    {
        var database = new Lazy<Database>(() => Database.Open(options.Data, log));
        Task<Library> library = Task.Run(() => new Library(options.Stories, database, log));
        return new Reception(options, log, games, life, database.Value, await library);
    }

    /// <param name="context">The request.</param>
    /// <param name="door">Where it comes in.</param>
    public async Task Answer(HttpContext context, Door door)
    {
        try
        {
            if (door.LetsIn(context))
                await Choose(context, door);
            else
                Refuse(context, StatusCodes.Status403Forbidden, "It comes from a web page, or looks for another server.");
        }
        catch (BadHttpRequestException fault)
        {
            Refuse(context, fault.StatusCode, fault.Message);
        }
        catch (Exception error) when (!context.RequestAborted.IsCancellationRequested)
        {
            log.Write($"{context.Request.Path} FAILED: {error}");
            if (!context.Response.HasStarted)
                context.Response.StatusCode = StatusCodes.Status500InternalServerError;

            EndIfDamaged(error);
        }
    }

    /// <summary>Ends what would stay open for ever.</summary>
    public async Task SendAway(CancellationToken patience)
    {
        games.SendAway();
        rooms.SendAway();
        if (guests.IsValueCreated)
            await guests.Value.Close(patience);
    }

    public void Dispose()
    {
        // A copy that is being made needs the data.
        copying.DisposeAsync().AsTask().Wait();
        CopyData();
        database.Dispose();
    }

    private void CopyData()
    {
        try
        {
            database.Copy();
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            log.Write($"The data is not copied. {error.Message}");
            EndIfDamaged(error);
        }
    }

    /// <summary>The next server finds the damage when it opens the file, and takes the copy. Each minute until then would be lost.</summary>
    private void EndIfDamaged(Exception error)
    {
        if (Database.IsDamage(error))
            life.End();
    }

    private void Refuse(HttpContext context, int status, string reason)
    {
        log.Write($"A request is refused. {reason}");
        if (!context.Response.HasStarted)
            context.Response.StatusCode = status;
    }

    /// <summary>Only games of this machine's user know the secret that proves the wish.</summary>
    private async Task LetGuestsIn(HttpContext context)
    {
        if (!games.IsOwn(context.Request, "guests"))
        {
            Refuse(context, StatusCodes.Status403Forbidden, "Somebody wants to let guests in.");
            return;
        }

        await context.Response.WriteAsync(await guests.Value.Open());
    }

    private Task Choose(HttpContext context, Door door)
    {
        switch (context.Request.Method, context.Request.Path.Value)
        {
            case ("GET", "/game") when !door.IsForGuests:
                return games.Stay(context);
            case ("POST", "/guests") when !door.IsForGuests:
                return LetGuestsIn(context);
            case ("POST", "/oauth/token"):
                return signIn.Answer(context, door);
            case ("GET", "/rooms"):
                return rooms.Answer(context, door);
            case ("POST", "/api"):
                return batches.Answer(context, door);
            case ("GET", { } path) when path.StartsWith(StoryFiles.Folder, StringComparison.Ordinal):
                return StoryFiles.Answer(context, library);
            default:
                context.Response.StatusCode = StatusCodes.Status404NotFound;
                return Task.CompletedTask;
        }
    }
}
