using System.Net;
using System.Net.Security;
using System.Text;
using Velmora.Engine.Tasks;

namespace Velmora.Engine.Platform;

/// <summary>
/// One exchange with a web server, or one read of a local file, that runs in the background and is polled from the
/// frame. A file's address is "file://" followed by its plain path. The transfer may take as long as it needs, but a
/// server that stays silent for too long ends it.
/// </summary>
public sealed class HttpTransfer : IAsyncOperation, IDisposable
{
    public static readonly TimeSpan DefaultSilenceLimit = TimeSpan.FromSeconds(60);

    private const string FilePrefix = "file://";
    private const int ChunkSize = 64 * 1024;

    private static readonly HttpClient Client = MakeClient(usesProxy: true);

    /// <summary>Many proxies know nothing of servers on this machine.</summary>
    private static readonly HttpClient ClientForThisMachine = MakeClient(usesProxy: false);

    /// <summary>The one server whose certificate the game can judge better than the system.</summary>
    private static (string Authority, HttpClient Client)? known;

    private static int uploads;

    private readonly string url;
    private readonly byte[]? body;
    private readonly IReadOnlyDictionary<string, string?> headers;
    private readonly TimeSpan silenceLimit;
    private readonly CancellationTokenSource stop;
    private volatile float progress;
    private volatile bool isDone;
    private volatile bool isDisposed;

    private HttpTransfer(
        string url, byte[]? body, IReadOnlyDictionary<string, string?>? headers, TimeSpan silenceLimit, TimeProvider time)
    {
        this.url = url;
        this.body = body;
        this.headers = headers ?? new Dictionary<string, string?>();
        this.silenceLimit = silenceLimit;
        stop = new CancellationTokenSource(silenceLimit, time);
    }

    /// <summary>True once nothing more will come: the answer is complete, or <see cref="Error"/> tells why not.</summary>
    public bool IsDone => isDone;

    /// <summary>How much of the answer has come, from 0 to 1; it stays 0 while the server does not tell the length.</summary>
    public float Progress => progress;

    /// <summary>The server's answer as a number, such as 200; 0 before it and for local files.</summary>
    public int StatusCode { get; private set; }

    /// <summary>Why the transfer failed, also when the server answered with an error; empty otherwise.</summary>
    public string Error { get; private set; } = "";

    /// <summary>Whether it failed because nothing came any more.</summary>
    public bool IsSilent { get; private set; }

    /// <summary>The body as the server sent it, also that of an error; empty until all of it is here.</summary>
    public byte[] Bytes { get; private set; } = [];

    /// <summary>The body read as UTF-8.</summary>
    public string Text => Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Bytes.AsSpan(3) : Bytes);

    /// <summary>The answer's headers; names are found in any case.</summary>
    public IReadOnlyDictionary<string, string> ResponseHeaders { get; private set; } = new Dictionary<string, string>();

    /// <summary>Begins a transfer: a GET without a body, a POST with one.</summary>
    public static HttpTransfer Start(
        string url,
        byte[]? body = null,
        IReadOnlyDictionary<string, string?>? headers = null,
        TimeSpan? silenceLimit = null,
        TimeProvider? time = null)
    {
        var transfer = new HttpTransfer(url, body, headers, silenceLimit ?? DefaultSilenceLimit, time ?? TimeProvider.System);
        if (body is not null)
            Interlocked.Increment(ref uploads);

        Task.Run(transfer.Run);
        return transfer;
    }

    /// <summary>Has the game itself judge who answers at an address. Nothing is sent there before.</summary>
    public static void Know(Uri server, RemoteCertificateValidationCallback isGenuine) =>
        known = (server.Authority, MakeClient(usesProxy: false, isGenuine));

    /// <summary>For the end of the game: lets what is being sent arrive, if that does not take too long.</summary>
    public static void FinishUploads(TimeSpan patience) => SpinWait.SpinUntil(() => Volatile.Read(ref uploads) == 0, patience);

    /// <summary>Ends the transfer at once if it still runs, and lets go of the answer.</summary>
    public void Dispose()
    {
        if (isDisposed)
            return;

        isDisposed = true;
        Bytes = [];
        _ = stop.CancelAsync();
    }

    private static HttpClient MakeClient(bool usesProxy, RemoteCertificateValidationCallback? isGenuine = null) => new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.None,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        RequestHeaderEncodingSelector = (_, _) => Encoding.UTF8,
        ResponseHeaderEncodingSelector = (_, _) => Encoding.UTF8,
        UseCookies = false,
        UseProxy = usesProxy,
        SslOptions = { RemoteCertificateValidationCallback = isGenuine },
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private async Task Run()
    {
        try
        {
            byte[] received = url.StartsWith(FilePrefix, StringComparison.Ordinal)
                ? await File.ReadAllBytesAsync(url[FilePrefix.Length..], stop.Token)
                : await Exchange();

            if (!isDisposed)
                Bytes = received;

            progress = 1;
        }
        catch (OperationCanceledException)
        {
            IsSilent = !isDisposed;
            Error = isDisposed ? "The transfer was stopped." : $"Nothing came for {silenceLimit.TotalSeconds} seconds.";
        }
        catch (Exception exception)
        {
            Error = exception.Message.Length > 0 ? exception.Message : exception.GetType().Name;
        }

        stop.CancelAfter(Timeout.InfiniteTimeSpan);
        isDone = true;
        if (body is not null)
            Interlocked.Decrement(ref uploads);
    }

    private async Task<byte[]> Exchange()
    {
        using HttpRequestMessage request = CreateRequest();
        using HttpResponseMessage response = await ClientFor(request.RequestUri!).SendAsync(request, HttpCompletionOption.ResponseHeadersRead, stop.Token);
        HearSomething();

        StatusCode = (int)response.StatusCode;
        ResponseHeaders = response.Headers.Concat(response.Content.Headers)
            .ToDictionary(header => header.Key, header => string.Join(", ", header.Value), StringComparer.OrdinalIgnoreCase);

        byte[] received = await ReadBody(response.Content);
        if (!response.IsSuccessStatusCode)
            Error = $"{StatusCode} {response.ReasonPhrase}".TrimEnd();

        return received;
    }

    private static HttpClient ClientFor(Uri address) => address switch
    {
        { IsAbsoluteUri: true } when known is var (authority, client) && address.Authority == authority => client,
        { IsAbsoluteUri: true, IsLoopback: true } => ClientForThisMachine,
        _ => Client,
    };

    private HttpRequestMessage CreateRequest()
    {
        var request = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, url);
        if (body is not null)
            request.Content = new UploadContent(body, HearSomething);

        foreach ((string name, string? value) in headers)
        {
            if (!request.Headers.TryAddWithoutValidation(name, value) && request.Content?.Headers.TryAddWithoutValidation(name, value) != true)
                throw new ArgumentException($"The header '{name}' cannot be sent.");
        }

        // Servers expect a form where nothing else is said.
        if (request.Content is { Headers.ContentType: null } content && !content.Headers.Contains("Content-Type"))
            content.Headers.TryAddWithoutValidation("Content-Type", "application/x-www-form-urlencoded");

        return request;
    }

    private async Task<byte[]> ReadBody(HttpContent content)
    {
        long expected = content.Headers.ContentLength ?? 0;
        var received = new MemoryStream();
        await using Stream stream = await content.ReadAsStreamAsync(stop.Token);
        var chunk = new byte[ChunkSize];

        while (await stream.ReadAsync(chunk, stop.Token) is var count and > 0)
        {
            HearSomething();
            received.Write(chunk, 0, count);
            if (expected > 0)
                progress = Math.Min(1, (float)received.Length / expected);
        }

        return received.ToArray();
    }

    /// <summary>The silence is over: the full time runs again from here.</summary>
    private void HearSomething() => stop.CancelAfter(silenceLimit);

    /// <summary>Sends a body piece by piece, so that a long upload does not count as silence.</summary>
    private sealed class UploadContent(byte[] bytes, Action onSent) : HttpContent
    {
        protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
        {
            for (int start = 0; start < bytes.Length; start += ChunkSize)
            {
                await stream.WriteAsync(bytes.AsMemory(start, Math.Min(ChunkSize, bytes.Length - start)));
                onSent();
            }
        }

        protected override bool TryComputeLength(out long length)
        {
            length = bytes.Length;
            return true;
        }
    }
}
