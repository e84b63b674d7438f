using System.Diagnostics;
using System.Globalization;
using Microsoft.AspNetCore.Http.Features;
using Velmora.LocalServer.Commands;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer;

/// <summary>Runs the commands of one request in their order. All of them count, or none.</summary>
internal sealed class Batches(Database database, Library library, Languages languages, ServerLog log)
{
    private const int Accepted = 1;
    private const int Failed = 2;
    private const int SignInAgain = 4;

    /// <summary>Nobody else is served meanwhile. The longest batch of a game has 15.</summary>
    private const int MostCommands = 100;

    /// <summary>Guests have no more to say at once than which files of a story they lack.</summary>
    private const int LargestOfGuest = 1024 * 1024;

    /// <summary>Guests take turns, so that the host's own game has to wait for one of them at most.</summary>
    private readonly SemaphoreSlim turnOfGuests = new(1);

    public async Task Answer(HttpContext context, Door door)
    {
        // What a stranger sends is not even read.
        (int status, byte[] answer) = IsFromPlayer(context.Request) ? await Read(context, door) : (SignInAgain, []);
        context.Response.Headers["X-Status"] = status.ToString(CultureInfo.InvariantCulture);
        context.Response.ContentType = status == Accepted ? "application/x-msgpack" : "text/plain";
        context.Response.ContentLength = answer.Length;
        await context.Response.Body.WriteAsync(answer);
    }

    private bool IsFromPlayer(HttpRequest request)
    {
        lock (database.Gate)
        {
            if (new Accounts(database).FindCaller(request) is not null)
                return true;
        }

        log.Write("A batch without a valid token is refused.");
        return false;
    }

    private async Task<(int Status, byte[] Answer)> Read(HttpContext context, Door door)
    {
        if (door.IsForGuests)
            context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = LargestOfGuest;

        using var body = new MemoryStream();
        await context.Request.Body.CopyToAsync(body);
        if (door.IsForGuests)
            await turnOfGuests.WaitAsync(context.RequestAborted);

        try
        {
            return Run(context.Request, body.GetBuffer().AsMemory(0, (int)body.Length), door);
        }
        finally
        {
            if (door.IsForGuests)
                turnOfGuests.Release();
        }
    }

    private (int Status, byte[] Answer) Run(HttpRequest request, ReadOnlyMemory<byte> body, Door door)
    {
        long start = Stopwatch.GetTimestamp();
        string who = "somebody";
        List<string> names = [];
        try
        {
            lock (database.Gate)
            {
                // The batch before may have changed what the account has.
                if (new Accounts(database).FindCaller(request) is not { } account)
                    return (SignInAgain, []);

                who = account.LogName;
                IReadOnlyList<WireValue> commands = WireFormat.Read(body).AsList() ?? [];
                if (commands.Count > MostCommands)
                    throw new FormatException($"A batch has {commands.Count} commands.");

                byte[] answer = WireFormat.Write(Run(commands, Open(account, request, door), names));
                string time = Stopwatch.GetElapsedTime(start).TotalMilliseconds.ToString("0.0", CultureInfo.InvariantCulture);
                log.Write($"{who}  {string.Join(", ", names)}  ({time} ms)");
                return (Accepted, answer);
            }
        }
        catch (Exception error) when (!Database.IsDamage(error))
        {
            // What cannot be read is no fault of the server, and needs no trace of one.
            string reason = error is FormatException ? error.Message : $"{error}";
            log.Write($"{who}  {string.Join(", ", names)}  FAILED: {reason}");
            return (Failed, "The server could not do this."u8.ToArray());
        }
    }

    private Session Open(Account account, HttpRequest request, Door door) => new()
    {
        Account = account,
        Database = database,
        Library = library,
        Languages = languages,
        Log = log,
        Address = $"{request.Scheme}://{request.Host}",
        IsDeveloper = door.IsDeveloper,
        IsGuest = door.IsForGuests,
        Now = DateTimeOffset.UtcNow,
    };

    private WireValue Run(IReadOnlyList<WireValue> commands, Session session, List<string> names)
    {
        Call[] calls = [.. commands.Select(fields => new Call(session, fields))];

        // The number that a new story gets is its own for good, also when the batch fails.
        if (Array.Exists(calls, call => CommandTable.All.GetValueOrDefault(call.Text("id")) is { WantsNewStories: true }))
            library.Refresh();

        var answers = new OrderedDictionary<string, WireValue>();
        database.InTransaction(() =>
        {
            foreach (Call call in calls)
            {
                string id = call.Text("id");
                Command? command = CommandTable.All.GetValueOrDefault(id);
                names.Add(command?.Describe(call) ?? $"unknown {id}");
                if (command?.Run(call) is { } answer)
                    answers[id] = answer;
            }
        });
        return WireValue.Map(answers.Select(entry => (entry.Key, entry.Value)));
    }
}
