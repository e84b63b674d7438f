using System.Security.Cryptography;
using Velmora.Core.Util.Files;
using Velmora.Data.User;

namespace Velmora.Data.Resources;

/// <summary>
/// Where story packages lie: whole ones that came with the game, and downloaded ones in the cache. Names that are no plain file
/// names have no place there.
/// </summary>
public static class StoryFiles
{
    private const string AssetFolder = "assets";

    static StoryFiles() => GameLoop.Resetting += () => PackageFolder = FindPackageFolder();

    /// <summary>The folder of the packages that came with the game, one zip file for each.</summary>
    public static string PackageFolder { get; internal set; } = FindPackageFolder();

    /// <summary>The place of one file of a package, by the hash that names it.</summary>
    public static string? AssetPath(string? packageName, string? hash) =>
        FileUtility.CombineNames(FileIOManager.TemporaryCachePath, AssetFolder, packageName, hash);

    /// <summary>Whether a file still holds what its name says, which is a digest of it. Of one with another name nobody knows.</summary>
    public static bool IsWhole(string? hash, Stream content) =>
        hash is not { Length: 2 * SHA256.HashSizeInBytes } || Convert.ToHexStringLower(SHA256.HashData(content)) == hash;

    private static string FindPackageFolder() => Path.Combine(Path.GetDirectoryName(Engine.Resources.Folder)!, "stories", "bin");
}
