using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;

namespace Velmora.LocalServer;

/// <summary>
/// The games that use this server. Each keeps one request open as long as it lives: the system closes it with the game,
/// however that ends.
/// </summary>
/// <param name="log">Hears how many there are.</param>
/// <param name="isForGame">Whether a game has started the server, which ends when it is not needed any more.</param>
internal sealed class Games(ServerLog log, bool isForGame)
{
    private static readonly TimeSpan FirstGame = TimeSpan.FromSeconds(60);
    private static readonly TimeSpan NextGame = TimeSpan.FromSeconds(10);

    private readonly Lock gate = new();
    private readonly CancellationTokenSource closing = new();
    private int count;
    private TimeSpan patience = FirstGame;
    private long lastChange = Stopwatch.GetTimestamp();

    /// <summary>The next game brings another server along.</summary>
    private bool givesWay;

    /// <summary>Known to this server and its games; see <see cref="ServerAddress"/>.</summary>
    public string Secret { get; } = RandomNumberGenerator.GetHexString(64, lowercase: true);

    /// <summary>Proves at once that this is the server the game looks for, and then says nothing more.</summary>
    public async Task Stay(HttpContext context)
    {
        string question = context.Request.Headers[ServerAddress.QuestionHeader].ToString();
        if (question.Length == 0)
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }

        using var end = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, closing.Token);
        bool isWelcome = Enter(context.Request.Headers[ServerAddress.ProgramHeader].ToString());
        try
        {
            // Without a proof the game starts its own server, as soon as this one is gone.
            if (!isWelcome)
                await Task.Delay(Timeout.Infinite, end.Token);

            await context.Response.WriteAsync(ServerAddress.AnswerTo(question, Secret), end.Token);
            await context.Response.Body.FlushAsync(end.Token);
            await Task.Delay(Timeout.Infinite, end.Token);
        }
        catch (OperationCanceledException)
        {
            // The game or the server ends.
        }
        finally
        {
            if (isWelcome)
                Change(-1);
        }
    }

    /// <summary>Whether a wish comes from a game that knows the secret.</summary>
    public bool IsOwn(HttpRequest request, string wish) => CryptographicOperations.FixedTimeEquals(
        Encoding.UTF8.GetBytes(request.Headers[ServerAddress.ProofHeader].ToString()),
        Encoding.UTF8.GetBytes(ServerAddress.AnswerTo(wish, Secret)));

    /// <summary>Ends when there was no game for a while.</summary>
    public async Task WaitForEnd()
    {
        while (!IsLonely())
            await Task.Delay(TimeSpan.FromSeconds(1));
    }

    /// <summary>Lets all games know that the server ends.</summary>
    public void SendAway() => closing.Cancel();

    /// <summary>
    /// False for a game that brings another server along, after an update for instance, and finds nobody else here: then this one gives way.
    /// </summary>
    private bool Enter(string program)
    {
        lock (gate)
        {
            // A server that was just started waits for the game that did so.
            bool isLeftBehind = isForGame && count == 0 && patience == NextGame;
            givesWay |= isLeftBehind && program.Length > 0 && program != ServerAddress.Program;
            if (givesWay)
                log.Write("The next game brings a server of its own.");
            else
                Change(+1);

            return !givesWay;
        }
    }

    private void Change(int difference)
    {
        lock (gate)
        {
            count += difference;
            patience = NextGame;
            lastChange = Stopwatch.GetTimestamp();
            log.Write($"{count} {(count == 1 ? "game is" : "games are")} here.");
        }
    }

    private bool IsLonely()
    {
        lock (gate)
            return givesWay || (count == 0 && Stopwatch.GetElapsedTime(lastChange) > patience);
    }
}
