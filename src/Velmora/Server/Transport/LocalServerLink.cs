using System.ComponentModel;
using System.Diagnostics;
using System.Security.Cryptography;
using Velmora.LocalServer;

namespace Velmora.Server.Transport;

/// <summary>
/// The line to the server that the game brings along. All games of this system user share one: whoever finds none starts it,
/// and it ends by itself after the last of them.
/// </summary>
/// <param name="data">The server's data file, beside which its address lies.</param>
/// <param name="letsGuestsIn">Whether players of other machines may come, too.</param>
internal sealed class LocalServerLink(string data, bool letsGuestsIn = false) : IDisposable
{
    private const string Program = "Velmora.LocalServer";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan LookAgain = TimeSpan.FromMilliseconds(10);

    /// <summary>Our server greets at once. A stranger who has its old port may say nothing at all.</summary>
    private static readonly TimeSpan PatienceForGreeting = TimeSpan.FromSeconds(3);

    private static readonly HttpClient Client = new(new SocketsHttpHandler { UseProxy = false }) { Timeout = Timeout.InfiniteTimeSpan };

    private readonly CancellationTokenSource end = new();
    private Task<string?>? search;

    /// <summary>The server that was found, as long as it lives.</summary>
    private volatile ServerAddress? found;

    public bool IsOpen => found is not null;

    public bool LetsGuestsIn => letsGuestsIn;

    /// <summary>Finds the server, or starts it. The answer is its address, or nothing when it does not start.</summary>
    public Task<string?> Connect()
    {
        if (search is null || (search.IsCompleted && !IsOpen))
            search = Task.Run(Search);

        return search;
    }

    /// <summary>Asks the server again what a friend has to type: the machine may be in another network by now.</summary>
    public void RenewInvitation()
    {
        if (letsGuestsIn && found is { } server)
            _ = LetGuestsIn(server);
    }

    /// <summary>Lets go of the server, which sees that this game is gone.</summary>
    public void Dispose() => end.Cancel();

    private async Task<string?> Search()
    {
        if (await Greet() is { } address)
            return address;

        try
        {
            using Process? server = Start();
            for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < Patience; await Task.Delay(LookAgain))
            {
                // One that found another server for the same data has ended well, and that one greets, unless it hangs.
                bool hasEnded = server is { HasExited: true };
                if (await Greet() is { } started)
                    return started;

                if (hasEnded)
                {
                    if (await server!.StandardError.ReadToEndAsync() is { Length: > 0 } reason)
                        Log.Warning(reason);

                    break;
                }
            }

            Log.Warning("The game's own server does not answer.");
        }
        catch (Exception fault) when (fault is Win32Exception or IOException or InvalidOperationException)
        {
            Log.Warning($"The game's own server cannot be started: {fault.Message}");
        }

        return null;
    }

    /// <summary>
    /// Asks at the address that the last server has left. Its answer to a random question tells it from whoever has that address now,
    /// and ends with the server.
    /// </summary>
    private async Task<string?> Greet()
    {
        try
        {
            if (ServerAddress.Read(data) is not { } server)
                return null;

            using var patience = new CancellationTokenSource(PatienceForGreeting);
            string question = RandomNumberGenerator.GetHexString(32);
            string expected = ServerAddress.AnswerTo(question, server.Secret);
            using var request = new HttpRequestMessage(HttpMethod.Get, $"{server.Address}/game")
            {
                Headers = { { ServerAddress.QuestionHeader, question }, { ServerAddress.ProgramHeader, ServerAddress.Program } },
            };
            HttpResponseMessage response = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, patience.Token);
            var answer = new StreamReader(await response.Content.ReadAsStreamAsync(patience.Token));
            var heard = new char[expected.Length];
            await answer.ReadBlockAsync(heard, patience.Token);
            if (new string(heard) != expected)
            {
                answer.Dispose();
                return null;
            }

            found = server;
            _ = WaitForEnd(answer);
            if (letsGuestsIn)
                _ = LetGuestsIn(server);

            return server.Address;
        }
        catch (Exception fault) when (fault is HttpRequestException or IOException or UnauthorizedAccessException or UriFormatException or InvalidOperationException or OperationCanceledException)
        {
            return null;
        }
    }

    /// <summary>Opens the server to other machines, and keeps what their players have to type.</summary>
    private static async Task LetGuestsIn(ServerAddress server)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, $"{server.Address}/guests")
            {
                Headers = { { ServerAddress.ProofHeader, ServerAddress.AnswerTo("guests", server.Secret) } },
            };
            using HttpResponseMessage response = await Client.SendAsync(request);
            ServerAccess.Invite(await response.EnsureSuccessStatusCode().Content.ReadAsStringAsync());
        }
        catch (HttpRequestException fault)
        {
            Log.Warning($"Players on other machines cannot come in: {fault.Message}");
        }
    }

    private async Task WaitForEnd(StreamReader answer)
    {
        try
        {
            await answer.ReadToEndAsync(end.Token);
        }
        catch (Exception fault) when (fault is HttpRequestException or IOException or OperationCanceledException)
        {
            // It was killed, or the game is through with it.
        }

        found = null;
        answer.Dispose();
    }

    /// <summary>A folder that plays without the SDK has a program of its own for it.</summary>
    private Process? Start()
    {
        string program = Path.Combine(AppContext.BaseDirectory, Program);
        string own = program + (OperatingSystem.IsWindows() ? ".exe" : "");
        bool runsInDotnet = Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet";
        string[] options = ["--for-game", "--data", data, .. Build.IsDevelopment ? ["--developer"] : Array.Empty<string>()];
        var start = runsInDotnet || !File.Exists(own)
            ? new ProcessStartInfo(runsInDotnet ? Environment.ProcessPath! : "dotnet", [program + ".dll", .. options])
            : new ProcessStartInfo(own, options);

        // It outlives the game, and must not keep the game's console open meanwhile.
        start.CreateNoWindow = true;
        start.RedirectStandardInput = start.RedirectStandardOutput = start.RedirectStandardError = true;
        return Process.Start(start);
    }
}
