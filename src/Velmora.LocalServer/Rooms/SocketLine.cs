using System.Diagnostics;
using System.Net.WebSockets;
using System.Threading.Channels;

namespace Velmora.LocalServer.Rooms;

/// <summary>Reads and writes one line. Nobody waits for a slow one, and nobody drowns in what a hasty one says.</summary>
internal sealed class SocketLine(WebSocket socket, CancellationToken closing) : IDisposable
{
    private const int LargestMessage = 1024 * 1024;
    private const int MostWaiting = 4 * 1024 * 1024;

    /// <summary>What one line may say in a second. Each message costs something besides its length.</summary>
    private const int MostSaid = 2 * 1024 * 1024;

    private const int CostOfMessage = 1024;

    private readonly Channel<byte[]> leaving = Channel.CreateUnbounded<byte[]>(new() { SingleReader = true });
    private readonly CancellationTokenSource end = CancellationTokenSource.CreateLinkedTokenSource(closing);
    private int waiting;

    /// <summary>Puts a message into the queue. A line that cannot keep up is cut.</summary>
    public void Send(byte[] message)
    {
        if (Interlocked.Add(ref waiting, message.Length) > MostWaiting)
            _ = end.CancelAsync();
        else
            leaving.Writer.TryWrite(message);
    }

    /// <summary>Lets go of the line after what waits has gone out.</summary>
    public void Close() => leaving.Writer.TryComplete();

    /// <summary>Holds the line until one of its ends has had enough.</summary>
    public async Task Run(Action<ReadOnlyMemory<byte>> receive)
    {
        Task reading = Read(receive);
        Task writing = Write();
        await Task.WhenAny(reading, writing);
        await end.CancelAsync();
        await Task.WhenAll(reading, writing);
    }

    public void Dispose()
    {
        socket.Dispose();
        end.Dispose();
    }

    private async Task Read(Action<ReadOnlyMemory<byte>> receive)
    {
        byte[] buffer = new byte[4096];
        int length = 0;
        int said = 0;
        long second = Stopwatch.GetTimestamp();
        try
        {
            while (true)
            {
                ValueWebSocketReceiveResult part = await socket.ReceiveAsync(buffer.AsMemory(length), end.Token);
                length += part.Count;
                if (part.MessageType is not WebSocketMessageType.Binary || length > LargestMessage)
                    return;

                if (!part.EndOfMessage)
                {
                    if (length == buffer.Length)
                        Array.Resize(ref buffer, length * 2);

                    continue;
                }

                receive(buffer.AsMemory(0, length));
                said += length + CostOfMessage;
                length = 0;
                TimeSpan rest = TimeSpan.FromSeconds(1) - Stopwatch.GetElapsedTime(second);
                if (said > MostSaid && rest > TimeSpan.Zero)
                    await Task.Delay(rest, end.Token);

                if (said > MostSaid || rest <= TimeSpan.Zero)
                    (said, second) = (0, Stopwatch.GetTimestamp());
            }
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException)
        {
            // The line has ended, however that came.
        }
    }

    private async Task Write()
    {
        try
        {
            await foreach (byte[] message in leaving.Reader.ReadAllAsync(end.Token))
            {
                await socket.SendAsync(message, WebSocketMessageType.Binary, endOfMessage: true, end.Token);
                Interlocked.Add(ref waiting, -message.Length);
            }
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException)
        {
            // The same.
        }
    }
}
