using Velmora.Core.Util.Files;
using Velmora.Data.User;
using Velmora.Engine.Drawing;

namespace Velmora.Data.Resources.Downloads;

// Pictures that the interface shows by their address. They stay on disk for a while.
public sealed partial class DownloadManager
{
    private const int MaxPictures = 8;
    private const long MaxPictureMemory = 1024 * 1024;
    private static readonly TimeSpan CacheAgeLimit = TimeSpan.FromHours(300);

    private readonly TextureCache pictures = new(path => FileIOManager.Exists(path) ? FileIOManager.FileReadAllBytes(path) : null);

    /// <summary>Where the picture of an address is kept.</summary>
    public static string GetCachePath(string url) => Path.Combine(FileIOManager.TemporaryCachePath, "cache", FileUtility.Md5HexOfText(url));

    /// <summary>Whether the picture of an address is on disk, and not too old.</summary>
    public static bool IsCached(string url) =>
        GetCachePath(url) is var path && FileIOManager.Exists(path) && Clock.UtcNow - File.GetLastWriteTimeUtc(path) <= CacheAgeLimit;

    /// <summary>Forgets the pictures that nobody shows.</summary>
    public void ClearCachedPool() => pictures.Clear();

    /// <summary>Gets a picture, from the disk or by download. In the end one of the first two calls is made.</summary>
    public void DownloadTexture(
        string url, DownloadOptions options, Action<Texture>? onLoaded, Action? onFailed = null, Action<float>? onProgress = null)
    {
        string path = GetCachePath(url);
        if (IsCached(url) && pictures.Load(path) is { } kept)
        {
            onLoaded?.Invoke(kept);
            return;
        }

        Texture? picture = null;
        StartTask(Fetch(url, options, Keep, () => onLoaded?.Invoke(picture!), onFailed, onProgress));

        // What is no picture must not stay in its place.
        bool Keep(byte[] file)
        {
            pictures.Remove(path, forgetInUse: true);
            if (!FileIOManager.Write(path, file))
                return false;

            picture = pictures.Load(path);
            if (picture is null)
            {
                pictures.Remove(path, forgetInUse: true);
                FileIOManager.Delete(path);
            }

            return picture is not null;
        }
    }
}
