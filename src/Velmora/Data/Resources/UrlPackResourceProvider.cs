using System.Xml;
using Velmora.Core.Util.Files;
using Velmora.Data.Resources.Packs;

namespace Velmora.Data.Resources;

/// <summary>
/// Serves a story from where its author works on it: from the web or from a folder. A file that is missing there may also lie
/// packed beside its place. It makes the game wait for each file, so it only serves previews.
/// </summary>
public sealed class UrlPackResourceProvider : ResourceProvider, IAssetMetaSource
{
    private const string PackExtension = ".qadp";

    private readonly Dictionary<string, AssetPackReader.Entry?> entries = [];

    /// <summary>What a story in a folder takes over from those beside it: their folders, and the files and folders there.</summary>
    private readonly Lazy<(string Story, string Path)[]> shares = new(ReadShares);

    static UrlPackResourceProvider() => GameLoop.Resetting += () => UrlPrefix = "";

    /// <summary>Stands before every name: the start of a web address, or a folder with its last slash.</summary>
    public static string UrlPrefix { get; set; } = "";

    /// <summary>Whether each file comes over the net.</summary>
    public static bool IsFar => Provider is UrlPackResourceProvider && Browser.IsWebAddress(UrlPrefix);

    public AssetMeta? GetAssetMeta(string name) =>
        entries.TryGetValue(name, out AssetPackReader.Entry? entry) ? new AssetMeta(entry?.Meta) : null;

    protected override byte[]? Load(string name)
    {
        string place = UrlPrefix + name;
        byte[]? file = Fetch(place, out string error);
        if (file is null && Path.GetExtension(place) is { Length: > 0 } extension && !extension.Equals(PackExtension, StringComparison.OrdinalIgnoreCase))
            file = Fetch(Path.ChangeExtension(place, PackExtension), out error);

        file ??= FindShared(name);
        entries.Remove(name);
        if (file is null)
        {
            if (error.Length > 0)
                Log.Warning($"LoadAssetFromURL error: {error} ({name})");

            return null;
        }

        byte[]? data = AssetPackReader.Unpack(name, file, out AssetPackReader.Entry? entry);
        if (data is not null)
            entries[name] = entry;

        return data;
    }

    private static (string Story, string Path)[] ReadShares()
    {
        string manifest = UrlPrefix + "manifest.xml";
        if (Browser.IsWebAddress(manifest) || !File.Exists(manifest))
            return [];

        try
        {
            return
            [
                .. from share in XmlFileSerializer.ReadElement(FileUtility.BytesToText(SafeFile.Read(manifest))).Elements("share")
                   from path in ((string?)share.Attribute("paths") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries)
                   select (Path.Combine(UrlPrefix, "..", (string?)share.Attribute("story") ?? ""), path),
            ];
        }
        catch (XmlException)
        {
            // The author may be writing it.
            return [];
        }
    }

    private static byte[]? Fetch(string place, out string error)
    {
        error = "";
        if (!Browser.IsWebAddress(place))
            return File.Exists(place) ? SafeFile.Read(place) : null;

        using HttpTransfer transfer = HttpTransfer.Start(place);
        while (!transfer.IsDone)
            Thread.Sleep(1);

        error = transfer.Error;
        return error.Length == 0 ? transfer.Bytes : null;
    }

    private byte[]? FindShared(string name) => shares.Value
        .Where(share => name == share.Path || name.StartsWith($"{share.Path.TrimEnd('/')}/", StringComparison.Ordinal))
        .Select(share => Fetch(Path.Combine(share.Story, name), out _))
        .FirstOrDefault(file => file is not null);
}
