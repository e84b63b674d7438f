using System.Diagnostics;
using System.Globalization;
using Velmora.LocalServer.Commands;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer;

/// <summary>Runs the commands of one request in their order. All of them count, or none.</summary>
internal sealed class Batches(Database database, Library library, Languages languages, ServerLog log, bool isDeveloper)
{
    private const int Accepted = 1;
    private const int Failed = 2;
    private const int SignInAgain = 4;

    public async Task Answer(HttpContext context)
    {
        using var body = new MemoryStream();
        await context.Request.Body.CopyToAsync(body);
        string address = $"{context.Request.Scheme}://{context.Request.Host}";
        (int status, byte[] answer) = Run(TokenOf(context.Request), body.ToArray(), address);

        context.Response.Headers["X-Status"] = status.ToString(CultureInfo.InvariantCulture);
        context.Response.ContentType = status == Accepted ? "application/x-msgpack" : "text/plain";
        context.Response.ContentLength = answer.Length;
        await context.Response.Body.WriteAsync(answer);
    }

    private (int Status, byte[] Answer) Run(string token, byte[] body, string address)
    {
        long start = Stopwatch.GetTimestamp();
        string who = "somebody";
        List<string> names = [];
        try
        {
            WireValue message = WireFormat.Read(body);
            lock (database.Gate)
            {
                if (new Accounts(database).FindByToken(token) is not { } account)
                {
                    log.Write("A batch without a valid token is refused.");
                    return (SignInAgain, []);
                }

                who = account.LogName;
                var session = new Session
                {
                    Account = account,
                    Database = database,
                    Library = library,
                    Languages = languages,
                    Log = log,
                    Address = address,
                    IsDeveloper = isDeveloper,
                    Now = DateTimeOffset.UtcNow,
                };
                var answers = new OrderedDictionary<string, WireValue>();
                database.InTransaction(() =>
                {
                    foreach (WireValue fields in message.AsList() ?? [])
                        Run(new Call(session, fields), names, answers);
                });

                byte[] answer = WireFormat.Write(WireValue.Map(answers.Select(entry => (entry.Key, entry.Value))));
                log.Write(string.Create(
                    CultureInfo.InvariantCulture,
                    $"{who}  {string.Join(", ", names)}  ({Stopwatch.GetElapsedTime(start).TotalMilliseconds:0.0} ms)"));
                return (Accepted, answer);
            }
        }
        catch (Exception error)
        {
            log.Write($"{who}  {string.Join(", ", names)}  FAILED: {error}");
            return (Failed, "The server could not do this."u8.ToArray());
        }
    }

    private static void Run(Call call, List<string> names, OrderedDictionary<string, WireValue> answers)
    {
        string id = call.Text("id");
        if (!CommandTable.All.TryGetValue(id, out Command? command))
        {
            names.Add($"unknown {id}");
            return;
        }

        names.Add(command.Name);
        if (command.Run(call) is { } answer)
            answers[id] = answer;
    }

    private static string TokenOf(HttpRequest request) =>
        request.Headers.Authorization.ToString() is ['B', 'e', 'a', 'r', 'e', 'r', ' ', .. var token] ? token : "";
}
