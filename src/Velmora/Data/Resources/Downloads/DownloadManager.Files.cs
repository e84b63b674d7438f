using System.Collections;
using System.Text;
using Velmora.Core.Util.Files;
using Velmora.Data.User;
using Velmora.Engine.Tasks;

namespace Velmora.Data.Resources.Downloads;

// Files that are fetched from the storage, checked, and kept.
public sealed partial class DownloadManager
{
    private const int FileRetries = 3;
    private const string DigestHeader = "x-amz-meta-customhash";
    private const string KeyHeader = "x-amz-server-side-encryption-customer-";

    /// <summary>
    /// Fetches a file and keeps it at a path, where it appears only when it is whole. In the end one of the first two calls is
    /// made, unless the task is stopped before.
    /// </summary>
    public FrameTask DownloadAsset(
        string url,
        string path,
        DownloadOptions options,
        Action? onSuccess = null,
        Action? onFailed = null,
        Action<float>? onProgress = null)
    {
        return StartTask(Fetch(url, options, Keep, onSuccess, onFailed, onProgress));

        bool Keep(byte[] file) => FileIOManager.WriteBinary(path, writer => writer.Write(options.EncryptionKey.Length == 0
            ? file
            : AesFileCipher.Encrypt(file, AesFileCipher.InitVector, options.EncryptionKey, AesFileCipher.KeyLength.AES_256)));
    }

    /// <summary>
    /// Fetches files of a story side by side, and tells how many kilobytes are here. When one of them cannot be had the others
    /// stop, as they do when the task is stopped.
    /// </summary>
    public IEnumerator DownloadFiles(string packageName, IReadOnlyList<DownloadFileInfo> files, Outcome outcome, Action<float> onProgress)
    {
        float[] parts = new float[files.Count];
        int done = 0;
        List<FrameTask> downloads = [];
        try
        {
            for (int i = 0; i < files.Count && !outcome.IsDone; i++)
            {
                if (StoryFiles.AssetPath(packageName, files[i].Hash) is { } path)
                    downloads.Add(Start(files[i], path, i));
                else
                    outcome.Fail();
            }

            while (done < files.Count && !outcome.IsDone)
            {
                onProgress(files.Select((file, i) => file.Kb * parts[i]).Sum());
                yield return null;
            }

            outcome.Succeed();
        }
        finally
        {
            downloads.ForEach(download => download.Stop());
        }

        FrameTask Start(DownloadFileInfo file, string path, int place)
        {
            return DownloadAsset(file.Url, path, new() { Retry = FileRetries, StorageKey = file.EncryptionKey }, Finish, outcome.Fail, Follow);

            void Finish()
            {
                parts[place] = 1;
                done++;
            }

            // A file that begins anew does not take back what the player has seen.
            void Follow(float part) => parts[place] = Math.Max(parts[place], part);
        }
    }

    /// <summary>Asks for a file until one comes that is sound and can be kept.</summary>
    private static IEnumerator Fetch(
        string url, DownloadOptions options, Func<byte[], bool> keep, Action? onSuccess, Action? onFailed, Action<float>? onProgress)
    {
        for (int attempt = 0; attempt <= options.Retry && Browser.IsWebAddress(url); attempt++)
        {
            using var request = new WebRequest(url, headers: MakeKeyHeaders(options.StorageKey), isRepeated: attempt > 0);
            while (!request.IsDone)
            {
                onProgress?.Invoke(request.Request?.Progress ?? 0);
                yield return null;
            }

            // Nobody wants it any more.
            if (request.Request is not { } answer)
                break;

            if (IsSound(answer, url) && keep(answer.Bytes))
            {
                onSuccess?.Invoke();
                yield break;
            }

            // The player has waited long enough, and can ask again.
            if (answer.IsSilent)
                break;
        }

        onFailed?.Invoke();
    }

    private static bool IsSound(HttpTransfer answer, string url)
    {
        string problem = answer.Error;
        if (problem.Length == 0
            && answer.ResponseHeaders.TryGetValue(DigestHeader, out string? digest)
            && digest != FileUtility.Md5Hex(answer.Bytes))
            problem = "It was damaged on its way.";

        if (problem.Length > 0)
            Log.Warning($"{url} could not be downloaded: {problem}");

        return problem.Length == 0;
    }

    private static Dictionary<string, string?> MakeKeyHeaders(string key) => key.Length == 0 ? [] : new()
    {
        [KeyHeader + "algorithm"] = "AES256",
        [KeyHeader + "key"] = Convert.ToBase64String(Encoding.UTF8.GetBytes(key)),
        [KeyHeader + "key-MD5"] = Convert.ToBase64String(FileUtility.Md5OfText(key)),
    };
}
