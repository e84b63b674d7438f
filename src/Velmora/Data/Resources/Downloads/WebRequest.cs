using Velmora.Engine.Tasks;

namespace Velmora.Data.Resources.Downloads;

/// <summary>
/// A transfer that waits in the download queue until it is its turn: a GET without a body, a POST with one, or the read of a
/// file. Whoever makes it waits until it is done, reads it, and lets go of it.
/// </summary>
public sealed class WebRequest : IAsyncOperation, IDisposable
{
    private const string FilePrefix = "file://";

    /// <summary>A storage that says nothing for so long has failed; the player waits before an empty stage.</summary>
    private static readonly TimeSpan DownloadSilence = TimeSpan.FromSeconds(15);

    private readonly string url;
    private readonly byte[]? body;
    private readonly IReadOnlyDictionary<string, string?> headers;
    private readonly TimeSpan? patience;

    public WebRequest(
        string url,
        byte[]? body = null,
        IReadOnlyDictionary<string, string?>? headers = null,
        bool isRepeated = false,
        TimeSpan? patience = null)
    {
        this.patience = patience;
        IsRepeated = isRepeated;
        this.url = url;
        this.body = body;
        this.headers = headers ?? new Dictionary<string, string?>();
        DownloadManager.Instance.AddDownloadQueue(this);
    }

    /// <summary>Tells requests for the same thing apart.</summary>
    public string Id { get; } = Guid.NewGuid().ToString();

    /// <summary>A short name for messages: the beginning of <see cref="Id"/>, and the file.</summary>
    public string Key => $"{Id[..5]}|{url.Split('/')[^1]}";

    /// <summary>The transfer itself; none before its turn and after <see cref="Dispose"/>.</summary>
    public HttpTransfer? Request { get; private set; }

    public bool IsStarted => Request is not null;

    /// <summary>True once nobody wants it any more.</summary>
    public bool IsLetGo { get; private set; }

    /// <summary>True once nothing more will come, also when the request was cancelled.</summary>
    public bool IsDone => IsLetGo || Request is { IsDone: true };

    /// <summary>Why there is no good answer; empty otherwise.</summary>
    public string Error => Request?.Error ?? (IsLetGo ? "The request was cancelled." : "");

    public string Text => Request?.Text ?? "";

    public bool IsLocalFile => url.StartsWith(FilePrefix, StringComparison.Ordinal);

    /// <summary>Takes the place of one that has failed, and so goes before those that wait.</summary>
    public bool IsRepeated { get; }

    /// <summary>Only fetches something, which a new request can do as well.</summary>
    public bool IsDownload => body is null;

    /// <summary>The queue calls it when there is room.</summary>
    internal void Begin() => Request = HttpTransfer.Start(url, body, headers, patience ?? (IsDownload ? DownloadSilence : null));

    public void Dispose()
    {
        Request?.Dispose();
        Request = null;
        IsLetGo = true;
    }
}
