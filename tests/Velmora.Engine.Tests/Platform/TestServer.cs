using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Velmora.Engine.Tests.Platform;

/// <summary>A web server for one exchange, whose answer the test writes byte by byte.</summary>
internal sealed class TestServer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private TcpClient? client;

    public TestServer() => listener.Start();

    public string Url => $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/dir/file";

    /// <summary>True once somebody has connected whom <see cref="Receive"/> has not heard yet.</summary>
    public bool IsAsked => listener.Pending();

    /// <summary>Whether this is a whole request, with its body.</summary>
    public static bool IsComplete(string request)
    {
        int end = request.IndexOf("\r\n\r\n", StringComparison.Ordinal);
        if (end < 0)
            return false;

        const string Length = "Content-Length: ";
        int at = request.IndexOf(Length, StringComparison.Ordinal);
        int body = at < 0 ? 0 : int.Parse(request.AsSpan(at + Length.Length, request.IndexOf('\r', at) - at - Length.Length));
        return request.Length >= end + 4 + body;
    }

    /// <summary>Waits for the request and gives its head and body as sent.</summary>
    public string Receive()
    {
        client = listener.AcceptTcpClient();
        var received = new StringBuilder();
        var buffer = new byte[4096];
        while (!IsComplete(received.ToString()))
            received.Append(Encoding.Latin1.GetString(buffer, 0, client.GetStream().Read(buffer)));

        return received.ToString();
    }

    public void Send(string text) => client!.GetStream().Write(Encoding.Latin1.GetBytes(text));

    public void Close() => client?.Dispose();

    public void Dispose()
    {
        Close();
        listener.Dispose();
    }
}
