using System.Net;
using System.Net.Sockets;

namespace Velmora.Tests.UI.Pages;

/// <summary>Stands between a game and its server, and lets everything fail that is asked for the first time.</summary>
internal sealed class FaultyLine : IDisposable
{
    private readonly HttpListener listener = new();
    private readonly HttpClient http = new();
    private readonly string server;
    private readonly HashSet<string> known = [];

    public FaultyLine(string server)
    {
        this.server = server;
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}";
        probe.Stop();
        listener.Prefixes.Add(Address + "/");
        listener.Start();
        _ = Serve();
    }

    public string Address { get; }

    public int Failures => known.Count;

    public void Dispose()
    {
        listener.Close();
        http.Dispose();
    }

    private async Task Serve()
    {
        while (listener.IsListening)
        {
            try
            {
                await Answer(await listener.GetContextAsync());
            }
            catch (Exception fault) when (fault is HttpListenerException or ObjectDisposedException or HttpRequestException)
            {
                // One of the two sides is gone.
            }
        }
    }

    private async Task Answer(HttpListenerContext exchange)
    {
        using HttpListenerResponse response = exchange.Response;
        using var body = new MemoryStream();
        await exchange.Request.InputStream.CopyToAsync(body);
        if (known.Add(exchange.Request.RawUrl + Convert.ToHexString(body.ToArray())))
        {
            response.StatusCode = 500;
            return;
        }

        using var request = new HttpRequestMessage(new HttpMethod(exchange.Request.HttpMethod), server + exchange.Request.RawUrl);
        request.Content = new ByteArrayContent(body.ToArray());
        foreach (string? name in exchange.Request.Headers.AllKeys)
        {
            if (!request.Headers.TryAddWithoutValidation(name!, exchange.Request.Headers[name]))
                request.Content.Headers.TryAddWithoutValidation(name!, exchange.Request.Headers[name]);
        }

        request.Headers.Host = null;
        using HttpResponseMessage answer = await http.SendAsync(request);
        response.StatusCode = (int)answer.StatusCode;
        foreach ((string name, IEnumerable<string> values) in answer.Headers.Where(header => header.Key.StartsWith("x-", StringComparison.OrdinalIgnoreCase)))
            response.Headers[name] = values.First();

        byte[] bytes = await answer.Content.ReadAsByteArrayAsync();
        response.ContentLength64 = bytes.Length;
        await response.OutputStream.WriteAsync(bytes);
    }
}
