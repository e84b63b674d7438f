using Velmora.Data.Resources.Downloads;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets.Pictures;

/// <summary>A picture from the web. Nothing is to be seen until the first one is here; after that the old one stays until the next comes.</summary>
public sealed class RawImageDownloader : RawImage
{
    private const int Retries = 5;

    private string? wantedUrl;
    private string? loadedUrl;

    /// <summary>Shows the picture at an address, and then makes the call. Of several that were asked for, the last one stays.</summary>
    public void LoadImage(string? url, Action? onLoaded = null) => Load(url, new DownloadOptions { Retry = Retries }, onLoaded);

    /// <summary>The same for a file that the storage hands out only with its key.</summary>
    public void LoadImage(DownloadFileInfo? resource, Action? onLoaded = null) =>
        Load(resource?.Url, new DownloadOptions { Retry = Retries, StorageKey = resource?.EncryptionKey ?? "" }, onLoaded);

    protected override void OnWake()
    {
        base.OnWake();
        Enabled = false;
    }

    private void Load(string? url, DownloadOptions options, Action? onLoaded)
    {
        if (string.IsNullOrEmpty(url))
            return;

        wantedUrl = url;
        if (url == loadedUrl)
        {
            Enabled = true;
            onLoaded?.Invoke();
            return;
        }

        DownloadManager.Instance.DownloadTexture(url, options, picture =>
        {
            if (!IsDestroyed && wantedUrl == url)
            {
                Texture = picture;
                loadedUrl = url;
                Enabled = true;
            }

            onLoaded?.Invoke();
        });
    }
}
