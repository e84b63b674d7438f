using Velmora.Core.Util.Files;
using Velmora.Data.Resources.Packs;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Debug;

namespace Velmora.Data.Resources;

/// <summary>
/// Serves the story that is being played: its manifest leads from a resource's name to the downloaded file.
/// Other names are taken as paths, but only within the game's own cache.
/// </summary>
public sealed class StoryPackageResourceProvider(Func<ScenarioManifest?> runningManifest) : ResourceProvider, IAssetMetaSource
{
    private readonly Dictionary<string, AssetPackReader.Entry> packEntries = [];

    public AssetMeta? GetAssetMeta(string name) =>
        packEntries.TryGetValue(name, out AssetPackReader.Entry? entry) ? new AssetMeta(entry.Meta) : null;

    protected override bool Knows(string name) => FindFile(name) is { } path && FileIOManager.Exists(path);

    protected override byte[]? Load(string name)
    {
        if (FindFile(name) is not { } path || !FileIOManager.Exists(path))
            return null;

        byte[]? data = AssetPackReader.Unpack(name, FileIOManager.FileReadAllBytes(path), out AssetPackReader.Entry? entry);

        if (entry is not null)
            packEntries[name] = entry;

        return data;
    }

    protected override void Check(string name)
    {
        if (runningManifest()?.FindAsset(name) is not { } asset || FindFile(name) is not { } path)
            return;

        FileIOManager.ReadCached(path, bytes =>
        {
            if (!StoryFiles.IsWhole(asset.Hash, new MemoryStream(bytes)))
                throw new InvalidDataException($"\"{name}\" has changed on the disk.");
        });
    }

    private string? FindFile(string name)
    {
        if (runningManifest() is { } manifest && manifest.FindAsset(name) is { } asset)
        {
            return DebugManager.IsOverridable(manifest.Package, name)
                ? DebugManager.getOverridablePath(manifest.Package, name)
                : StoryFiles.AssetPath(manifest.Package, asset.Hash);
        }

        return FileUtility.IsBelow(FileIOManager.TemporaryCachePath, name) ? name : null;
    }
}
