using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Velmora.Tests.Multiplayer.Games;

/// <summary>Stands between a game and its server, and can be cut: when the game sends a certain command, or for as long as a test wants.</summary>
internal sealed class CutLine : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly Func<string> findServer;
    private Cut? next;

    /// <summary>Done while nothing gets through.</summary>
    private TaskCompletionSource fault = new();

    /// <param name="findServer">Tells the server's address, which changes when that is started again.</param>
    public CutLine(Func<string> findServer)
    {
        this.findServer = findServer;
        listener.Start();
        _ = Serve();
    }

    public string Address => $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}";

    /// <param name="command">Where the line is cut.</param>
    /// <param name="isHeard">The server carries the command out, and only its answer is lost.</param>
    /// <param name="onCut">Happens in the same moment.</param>
    public void CutAt(string command, bool isHeard, Action onCut) => next = new(Encoding.ASCII.GetBytes(command), isHeard, onCut);

    /// <summary>Lets nothing through any more.</summary>
    public void Break() => fault.TrySetResult();

    public void Mend() => fault = new();

    public void Dispose()
    {
        listener.Dispose();
        Break();
    }

    private async Task Serve()
    {
        try
        {
            while (true)
                _ = Connect(await listener.AcceptTcpClientAsync());
        }
        catch (Exception end) when (end is SocketException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    private async Task Connect(TcpClient game)
    {
        try
        {
            using (game)
            {
                Task broken = fault.Task;
                if (broken.IsCompleted)
                    return;

                string address = findServer();
                using var server = new TcpClient();
                await server.ConnectAsync(IPAddress.Loopback, new Uri(address).Port);
                var line = new Line(game.GetStream(), server.GetStream(), Encoding.ASCII.GetBytes(new Uri(address).Authority));
                await await Task.WhenAny(Ask(line), Answer(line), broken);
            }
        }
        catch (Exception end) when (end is IOException or SocketException or ObjectDisposedException)
        {
            // One of the two sides is gone.
        }
    }

    private async Task Ask(Line line)
    {
        byte[] own = Encoding.ASCII.GetBytes(new Uri(Address).Authority);
        var buffer = new byte[1 << 16];
        while (await line.Game.ReadAsync(buffer) is > 0 and var length)
        {
            if (next is { } cut && buffer.AsSpan(0, length).IndexOf(cut.Command) >= 0 && Interlocked.CompareExchange(ref next, null, cut) == cut)
            {
                if (!cut.IsHeard)
                {
                    cut.OnCut();
                    return;
                }

                line.Cut = cut;
            }

            // The server answers only who calls it by its name. All ports that are free for tests have as many digits.
            if (buffer.AsSpan(0, length).IndexOf(own) is >= 0 and var host)
                line.Host.CopyTo(buffer, host);

            await line.Server.WriteAsync(buffer.AsMemory(0, length));
        }
    }

    private static async Task Answer(Line line)
    {
        var buffer = new byte[1 << 16];
        while (await line.Server.ReadAsync(buffer) is > 0 and var length)
        {
            if (line.Cut is { } cut)
            {
                cut.OnCut();
                return;
            }

            await line.Game.WriteAsync(buffer.AsMemory(0, length));
        }
    }

    private sealed record Cut(byte[] Command, bool IsHeard, Action OnCut);

    private sealed record Line(NetworkStream Game, NetworkStream Server, byte[] Host)
    {
        public Cut? Cut { get; set; }
    }
}
