using System.Buffers.Binary;
using System.Globalization;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Xml.Linq;

namespace Velmora.LocalServer.Stories;

/// <summary>A file that games can fetch, and where it lies.</summary>
internal sealed record StoryFile(string Package, string Path, string Hash, long Size, string Key = "")
{
    public byte[] Read()
    {
        using ZipArchive archive = ZipFile.OpenRead(Package);
        using Stream content = archive.GetEntry(Path)!.Open();
        byte[] bytes = new byte[Size];
        content.ReadExactly(bytes);
        return bytes;
    }
}

internal sealed record Episode(int Id, string Title, int Chapters);

/// <summary>A story on offer: its package, and what its data file adds.</summary>
internal sealed class Story
{
    private Story(StoryRules rules, XElement manifest, StoryFile manifestFile, StoryFile[] files)
    {
        Rules = rules;
        Manifest = manifestFile;
        Files = files;
        Title = manifest.Attribute("name")?.Value ?? "";
        Package = manifest.Attribute("package")!.Value;
        Id = rules.Id > 0 ? rules.Id : NumberOf(Package);
        Version = manifest.Attribute("version")?.Value ?? "1";
        Episodes =
        [
            .. manifest.Elements("episodes").Elements("episode").Select((episode, index) =>
                new Episode(index + 1, episode.Attribute("name")?.Value ?? "", episode.Elements("chapters").Elements("chapter").Count())),
        ];
    }

    public StoryRules Rules { get; }

    public int Id { get; }

    public string Title { get; }

    public string Package { get; }

    public string Version { get; }

    /// <summary>Rises when commands of a published script count otherwise.</summary>
    public int Serial => int.TryParse(Version, NumberStyles.None, CultureInfo.InvariantCulture, out int serial) ? serial : 1;

    public Episode[] Episodes { get; }

    public StoryFile Manifest { get; }

    public StoryFile[] Files { get; }

    /// <summary>How many chapters an episode has, which is the number of its last one.</summary>
    public int LastChapter(int episode) => Array.Find(Episodes, known => known.Id == episode)?.Chapters ?? 1;

    public bool IsLastChapter(int episode, int chapter) => Array.Exists(Episodes, known => known.Id == episode && known.Chapters <= chapter);

    /// <exception cref="InvalidDataException">The package or its data file cannot be read.</exception>
    public static Story Open(string package, string dataFile)
    {
        StoryRules rules = File.Exists(dataFile) ? DataFiles.Read(dataFile, DataFiles.Default.StoryRules) : new StoryRules();
        if (rules.FindMistake() is { } mistake)
            throw new InvalidDataException($"{dataFile}: {mistake}");

        using ZipArchive archive = ZipFile.OpenRead(package);
        ZipArchiveEntry entry = archive.GetEntry("manifest.xml") ?? throw new InvalidDataException($"{package} has no manifest.xml.");
        using var bytes = new MemoryStream();
        using (Stream content = entry.Open())
            content.CopyTo(bytes);

        bytes.Position = 0;
        XElement manifest = XDocument.Load(bytes).Root!;
        string name = manifest.Attribute("package")?.Value ?? throw new InvalidDataException($"{package} has no package name.");
        string hash = Convert.ToHexStringLower(SHA256.HashData(bytes.ToArray()));
        var manifestFile = new StoryFile(package, entry.FullName, hash, entry.Length, KeyOf(name, manifest.Attribute("version")?.Value));

        Dictionary<string, long> sizes = archive.Entries.ToDictionary(file => file.FullName, file => file.Length);
        StoryFile[] files =
        [
            .. manifest.Descendants("asset")
                .Select(asset => (Path: asset.Attribute("path")!.Value, Hash: asset.Attribute("hash")!.Value))
                .Distinct()
                .Select(asset => new StoryFile(package, asset.Path, asset.Hash, sizes[asset.Path])),
        ];
        return new Story(rules, manifest, manifestFile, files);
    }

    /// <summary>The same number for the same words, always and everywhere.</summary>
    public static int NumberOf(string words) =>
        BinaryPrimitives.ReadInt32LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes(words))) & int.MaxValue;

    /// <summary>Games keep the manifest encrypted with this key, so an edition has the same one for ever.</summary>
    private static string KeyOf(string package, string? version) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{package} {version}")).AsSpan(..16));
}
