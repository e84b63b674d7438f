using System.Security.Cryptography;
using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Debug;

namespace Velmora.Data.Resources.Downloads;

/// <summary>The manifests of downloaded stories. Each edition is kept encrypted with a key of its own.</summary>
public static class StoryManifests
{
    private const int Retries = 5;
    private const string ManifestName = "manifest.xml";

    /// <summary>Where an edition's manifest is kept; none when the server's names for it are no plain names.</summary>
    public static string? GetPath(string packageName, string? hash) =>
        FileUtility.CombineNames(FileIOManager.TemporaryCachePath, "manifests", packageName, hash);

    /// <summary>Hands over an edition's manifest, which is downloaded first where it is missing; none when it cannot be had.</summary>
    public static void Load(string packageName, ManifestData edition, Action<ScenarioManifest?> onLoaded)
    {
        if (GetPath(packageName, edition.hash) is not { } path || edition.encryption_key is not { Length: > 0 } key)
        {
            Log.Error($"The server names edition {edition.serial} of {packageName} in a way that cannot be used.");
            onLoaded(null);
        }
        else if (Read(path, packageName, edition) is { } kept)
        {
            onLoaded(kept);
        }
        else
        {
            DownloadManager.Instance.DownloadAsset(
                edition.url ?? "",
                path,
                new DownloadOptions { Retry = Retries, StorageKey = key, EncryptionKey = key },
                () => onLoaded(Read(path, packageName, edition)),
                () => onLoaded(null));
        }
    }

    /// <summary>Reads a kept manifest. A damaged one goes, so that the next attempt fetches it anew.</summary>
    private static ScenarioManifest? Read(string path, string packageName, ManifestData edition)
    {
        ScenarioManifest? manifest = null;
        FileIOManager.ReadCached(path, bytes =>
        {
            byte[] content = AesFileCipher.Decrypt(bytes, AesFileCipher.InitVector, edition.encryption_key!, AesFileCipher.KeyLength.AES_256);
            if (IsDigest(edition.hash!) && edition.hash != Digest(content))
                throw new InvalidDataException("its content is not what its name says");

            manifest = ScenarioManifest.Read(DebugManager.IsOverridable(packageName, ManifestName)
                ? File.ReadAllText(DebugManager.getOverridablePath(packageName, ManifestName))
                : FileUtility.BytesToText(content));
        });

        // The files of a story lie in the folder that the server names.
        manifest?.Package = packageName;
        return manifest;
    }

    /// <summary>Whether the server names the file after its content, as it does unless somebody else has packed the story.</summary>
    private static bool IsDigest(string hash) => hash.Length == 2 * SHA256.HashSizeInBytes;

    /// <summary>The cipher pads with zero bytes, which no manifest ends in.</summary>
    private static string Digest(byte[] content) => Convert.ToHexStringLower(SHA256.HashData(content.AsSpan().TrimEnd((byte)0)));
}
