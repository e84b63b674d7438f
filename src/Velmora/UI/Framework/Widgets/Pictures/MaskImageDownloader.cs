/*
 * Hands each request to the picture's own downloader and waits for its callback to make the frame
 * opaque. Until then the frame is transparent from waking on.
 */
using Velmora.Data.Resources.Downloads;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets.Pictures;

/// <summary>A frame that appears together with the downloaded picture in it.</summary>
public sealed class MaskImageDownloader : Component
{
    /// <summary>Shows the picture.</summary>
    public RawImageDownloader? Image { get; set; }

    public void LoadImage(string? url, Action? onLoaded = null) => Image?.LoadImage(url, () => Show(onLoaded));

    public void LoadImage(DownloadFileInfo? resource, Action? onLoaded = null) => Image?.LoadImage(resource, () => Show(onLoaded));

    protected override void OnWake() => SetOpacity(0);

    private void Show(Action? onLoaded)
    {
        // The callback also comes for a picture that a later request replaced, so the frame shows
        // only if the picture itself is enabled. The caller is told in either case.
        if (!IsDestroyed && Image is { Enabled: true })
            SetOpacity(1);

        onLoaded?.Invoke();
    }

    private void SetOpacity(float opacity)
    {
        if (SceneObject.GetComponent<Image>() is { } frame)
            frame.Color = frame.Color.WithAlpha(opacity);
    }
}
