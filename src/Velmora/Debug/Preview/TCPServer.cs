using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Velmora.Core.Util.Files;
using Velmora.Engine.Tasks;

namespace Velmora.Debug.Preview;

/// <summary>
/// A port of this machine on which an author's editor speaks with the game, one at a time: it sends JSON objects, and gets answers in
/// the same order, a line each. Whoever sends anything else, as web pages do, is cut off.
/// </summary>
public sealed class TCPServer : SingletonComponent<TCPServer>
{
    private const int MostNews = 100;

    private readonly CancellationTokenSource end = new();
    private volatile Channel<string>? toEditor;

    /// <summary>The name by which the game greets.</summary>
    public static string deviceName { get; set; } = "Unknow";

    /// <summary>Where it listens; 0 takes any free port, which it then names.</summary>
    public int Port { get; set; } = 8052;

    /// <summary>Tells the editor something. Without one, or while it does not listen, that is lost.</summary>
    public void Send(string text) => toEditor?.Writer.TryWrite(text + "\n");

    protected override void OnStart()
    {
        if (!ClaimInstance())
            return;

        var listener = new TcpListener(IPAddress.Loopback, Port);
        try
        {
            listener.Start();
        }
        catch (SocketException fault)
        {
            Log.Warning($"No editor can reach this game: {fault.Message}");
            return;
        }

        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        Log.Info($"Server is listening on port {Port}.");
        GameLoop.Resetting += End;
        Task.Run(() => Listen(listener));
    }

    protected override void OnDestroyed() => End();

    private static string Greet() => new JsonObject { [nameof(deviceName)] = deviceName }.ToJsonString();

    /// <summary>Carries out a message between two frames.</summary>
    private static Task<string?> Ask(string text)
    {
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        MainThread.Post(() =>
        {
            try
            {
                answer.SetResult(Take(text));
            }
            catch (Exception fault)
            {
                Log.Exception(fault);
                answer.SetResult(null);
            }
        });
        return answer.Task;
    }

    private static string? Take(string text)
    {
        if (JsonHelper.FromJson(text) is JsonObject message && !EditorMessage.IsCommand(message))
            return OnMessage(message);

        return EditorInteractManager.Instance.InstantMessage(text);
    }

    /// <summary>An editor that serves its story itself asks for it to be played from there.</summary>
    private static string? OnMessage(JsonObject message)
    {
        if (message["msgType"]?.ToString() == "Play")
            GameManager.Instance.StartOnLocalServer($"{message["url"]}", $"{message["langCode"]}", episode: 1, chapter: 1, commandID: 1, slot: 1);

        return null;
    }

    private void End()
    {
        GameLoop.Resetting -= End;
        end.Cancel();
    }

    private async Task Listen(TcpListener listener)
    {
        using (listener)
        {
            while (!end.IsCancellationRequested)
            {
                try
                {
                    using TcpClient editor = await listener.AcceptTcpClientAsync(end.Token);
                    await Serve(editor.GetStream());
                }
                catch (Exception fault) when (fault is IOException or SocketException or InvalidDataException)
                {
                    Log.Warning($"An editor is cut off: {fault.Message}");
                }
                catch (OperationCanceledException)
                {
                    // The game ends.
                }
            }
        }
    }

    private async Task Serve(NetworkStream line)
    {
        var outgoing = Channel.CreateBounded<string>(MostNews);
        await line.WriteAsync(Encoding.UTF8.GetBytes(Greet()), end.Token);
        toEditor = outgoing;
        Task writing = Write(line, outgoing);
        try
        {
            var objects = new JsonObjects();
            byte[] buffer = new byte[16 * 1024];
            while (await line.ReadAsync(buffer, end.Token) is var count and > 0)
            {
                foreach (string text in objects.Add(buffer.AsSpan(0, count)))
                {
                    if (await Ask(text) is { Length: > 0 } answer && !await Add(outgoing.Writer, answer + "\n"))
                        return;
                }
            }
        }
        finally
        {
            // An editor that says nothing more may still listen.
            toEditor = null;
            outgoing.Writer.TryComplete();
            MainThread.Post(EditorInteractManager.LetGo);
            await writing;
        }
    }

    /// <summary>Waits for room; false when nobody takes the answers any more.</summary>
    private async Task<bool> Add(ChannelWriter<string> answers, string answer)
    {
        while (await answers.WaitToWriteAsync(end.Token))
        {
            if (answers.TryWrite(answer))
                return true;
        }

        return false;
    }

    private async Task Write(NetworkStream line, Channel<string> texts)
    {
        try
        {
            await foreach (string text in texts.Reader.ReadAllAsync(end.Token))
                await line.WriteAsync(Encoding.UTF8.GetBytes(text), end.Token);
        }
        finally
        {
            texts.Writer.TryComplete();
        }
    }
}
