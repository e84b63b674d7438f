using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Velmora.Engine.Tests.Platform;

namespace Velmora.Tests.UI.Pages;

/// <summary>Stands between a game and its server, and lets everything fail that is asked for the first time.</summary>
internal sealed class FaultyLine : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly Uri server;

    /// <summary>What was asked for.</summary>
    private readonly ConcurrentDictionary<string, bool> known = [];

    public FaultyLine(string server)
    {
        this.server = new Uri(server);
        listener.Start();
        _ = Task.Run(Serve);
    }

    public string Address => $"http://{listener.LocalEndpoint}";

    public int Failures => known.Count;

    public void Dispose() => listener.Dispose();

    private async Task Serve()
    {
        try
        {
            while (true)
                _ = Answer(await listener.AcceptTcpClientAsync());
        }
        catch (Exception end) when (end is SocketException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    private async Task Answer(TcpClient client)
    {
        using TcpClient owned = client;
        NetworkStream game = client.GetStream();
        var received = new StringBuilder();
        byte[] buffer = new byte[1 << 16];
        while (!TestServer.IsComplete(received.ToString()))
        {
            int count = await game.ReadAsync(buffer);
            if (count == 0)
                return;

            received.Append(Encoding.Latin1.GetString(buffer, 0, count));
        }

        string request = received.ToString();
        string wish = request[..request.IndexOf('\r')] + request[request.IndexOf("\r\n\r\n", StringComparison.Ordinal)..];
        if (known.TryAdd(wish, true))
        {
            await game.WriteAsync("HTTP/1.1 500 Internal Server Error\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"u8.ToArray());
            return;
        }

        // The server answers only who calls it by its name, and ends the line behind its answer.
        string own = request.Replace($"Host: {listener.LocalEndpoint}", $"Host: {server.Authority}\r\nConnection: close", StringComparison.Ordinal);
        using var line = new TcpClient(server.Host, server.Port);
        await line.GetStream().WriteAsync(Encoding.Latin1.GetBytes(own));
        await line.GetStream().CopyToAsync(game);
    }
}
