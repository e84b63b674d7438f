using System.Diagnostics;
using System.Globalization;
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

    public async Task Answer(HttpContext context, Door door)
    {
        using var body = new MemoryStream();
        await context.Request.Body.CopyToAsync(body);
        (int status, byte[] answer) = Run(context.Request, body.ToArray(), door);

        context.Response.Headers["X-Status"] = status.ToString(CultureInfo.InvariantCulture);
        context.Response.ContentType = status == Accepted ? "application/x-msgpack" : "text/plain";
        context.Response.ContentLength = answer.Length;
        await context.Response.Body.WriteAsync(answer);
    }

    private (int Status, byte[] Answer) Run(HttpRequest request, byte[] body, Door door)
    {
        long start = Stopwatch.GetTimestamp();
        string who = "somebody";
        List<string> names = [];
        try
        {
            IReadOnlyList<WireValue> commands = WireFormat.Read(body).AsList() ?? [];
            lock (database.Gate)
            {
                if (new Accounts(database).FindCaller(request) is not { } account)
                {
                    log.Write("A batch without a valid token is refused.");
                    return (SignInAgain, []);
                }

                who = account.LogName;
                byte[] answer = WireFormat.Write(Run(commands, Open(account, request, door), names));
                string time = Stopwatch.GetElapsedTime(start).TotalMilliseconds.ToString("0.0", CultureInfo.InvariantCulture);
                log.Write($"{who}  {string.Join(", ", names)}  ({time} ms)");
                return (Accepted, answer);
            }
        }
        catch (Exception error) when (!Database.IsDamage(error))
        {
            log.Write($"{who}  {string.Join(", ", names)}  FAILED: {error}");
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
        Now = DateTimeOffset.UtcNow,
    };

    private WireValue Run(IReadOnlyList<WireValue> commands, Session session, List<string> names)
    {
        var answers = new OrderedDictionary<string, WireValue>();
        database.InTransaction(() =>
        {
            foreach (Call call in commands.Select(fields => new Call(session, fields)))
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
