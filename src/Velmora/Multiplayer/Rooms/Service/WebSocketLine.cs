using System.Collections.Concurrent;
using System.Net;
using System.Net.WebSockets;
using System.Threading.Channels;
using Velmora.Server.Transport;

namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>A line over the network, to the port of the game server. Other threads read and write it; the game only sees two queues.</summary>
public sealed class WebSocketLine : IRoomLine
{
    private const int LargestMessage = 1024 * 1024;

    private readonly ConcurrentQueue<byte[]> arrived = new();
    private readonly Channel<byte[]> leaving = Channel.CreateUnbounded<byte[]>();
    private readonly CancellationTokenSource end = new();
    private volatile bool isOpen;
    private volatile bool isBroken;

    /// <param name="find">
    /// Says where the rooms are and what token opens them; nothing when the server is away. It is asked for each line: the server may have
    /// been started again.
    /// </param>
    public WebSocketLine(Func<Task<(Uri Address, string Token)?>> find) => _ = Run(find);

    public bool IsOpen => isOpen && !isBroken;

    public bool IsBroken => isBroken;

    public void Send(byte[] message) => leaving.Writer.TryWrite(message);

    public byte[]? Take() => arrived.TryDequeue(out byte[]? message) ? message : null;

    public void Dispose() => end.Cancel();

    private async Task Run(Func<Task<(Uri Address, string Token)?>> find)
    {
        try
        {
            // Nothing here is the matter of the game's thread, which may have ended.
            if (await find().ConfigureAwait(false) is var (address, token))
                await Task.Run(() => Run(new UriBuilder(address) { Scheme = address.Scheme == Uri.UriSchemeHttps ? "wss" : "ws" }.Uri, token))
                    .ConfigureAwait(false);
        }
        catch (Exception fault) when (fault is WebSocketException or HttpRequestException or IOException or OperationCanceledException)
        {
            if (!end.IsCancellationRequested)
                Log.Info($"The line to the rooms ends. {fault.Message}");
        }
        finally
        {
            isBroken = true;
        }
    }

    private async Task Run(Uri address, string token)
    {
        using var socket = new ClientWebSocket();
        socket.Options.KeepAliveInterval = TimeSpan.FromSeconds(10);
        socket.Options.KeepAliveTimeout = TimeSpan.FromSeconds(30);
        socket.Options.Proxy = null;
        socket.Options.RemoteCertificateValidationCallback = ServerAccess.IsGenuine;
        socket.Options.CollectHttpResponseDetails = true;
        socket.Options.SetRequestHeader("Authorization", $"Bearer {token}");
        try
        {
            await socket.ConnectAsync(address, end.Token);
        }
        catch (WebSocketException) when (socket.HttpStatusCode is HttpStatusCode.Unauthorized)
        {
            NetworkManager.RefuseToken(token);
            throw;
        }

        isOpen = true;
        // One that has ended takes the other along.
        Task ended = await Task.WhenAny(Read(socket), Write(socket));
        await end.CancelAsync();
        await ended;
    }

    private async Task Read(ClientWebSocket socket)
    {
        var message = new MemoryStream();
        byte[] part = new byte[16 * 1024];
        while (true)
        {
            ValueWebSocketReceiveResult result = await socket.ReceiveAsync(part.AsMemory(), end.Token);
            if (result.MessageType is not WebSocketMessageType.Binary || message.Length + result.Count > LargestMessage)
                return;

            message.Write(part, 0, result.Count);
            if (!result.EndOfMessage)
                continue;

            arrived.Enqueue(message.ToArray());
            message.SetLength(0);
        }
    }

    private async Task Write(ClientWebSocket socket)
    {
        await foreach (byte[] message in leaving.Reader.ReadAllAsync(end.Token))
            await socket.SendAsync(message, WebSocketMessageType.Binary, endOfMessage: true, end.Token);
    }
}
