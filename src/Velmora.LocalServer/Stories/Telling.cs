using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using Velmora.Wire;

namespace Velmora.LocalServer.Stories;

internal sealed record Episode(int Id, string Title, int Chapters);

/// <summary>A story in one of its languages, with a manifest of its own.</summary>
internal sealed class Telling
{
    public const string ManifestName = "manifest.xml";

    /// <summary>What stands for the story's own texts; none in the language that it was written in.</summary>
    private readonly StoryTexts? texts;

    private Telling(string folder, XElement manifest, StoryFile manifestFile, StoryFile[] files, StoryTexts? texts)
    {
        this.texts = texts;
        Folder = folder;
        Manifest = manifestFile;
        Files = files;
        Language = manifest.Attribute("lang")?.Value ?? "";
        Title = manifest.Attribute("name")?.Value ?? "";
        Package = manifest.Attribute("package")!.Value;
        Version = manifest.Attribute("version")?.Value ?? "1";
        SaysName = manifest.Attribute("saysName")?.Value != "false";
        Episodes =
        [
            .. manifest.Elements("episodes").Elements("episode").Select((episode, index) =>
                new Episode(index + 1, episode.Attribute("name")?.Value ?? "", episode.Elements("chapters").Elements("chapter").Count())),
        ];
    }

    /// <summary>Where the package keeps what belongs to this language alone, as "ja/"; empty for the language that it was written in.</summary>
    public string Folder { get; }

    /// <summary>The code of the language; empty where the story doesn't say it.</summary>
    public string Language { get; }

    public string Title { get; }

    public string Package { get; }

    public string Version { get; }

    /// <summary>Whether the story says the name that its reader chose.</summary>
    public bool SaysName { get; }

    public Episode[] Episodes { get; }

    public StoryFile Manifest { get; }

    public StoryFile[] Files { get; }

    /// <summary>What stands behind the story's name on its title page; none where the game has to do.</summary>
    public StoryFile? TitlePicture => Array.Find(Files, file => file.Path == $"{Folder}title.png" || file.Path == "title.png");

    /// <exception cref="InvalidDataException">The package lacks something that the manifest names.</exception>
    public static Telling Read(string package, ZipArchive archive, ZipArchiveEntry entry)
    {
        string folder = entry.FullName[..^ManifestName.Length];
        byte[] bytes = ReadAll(entry);
        XElement manifest = ReadManifest(package, bytes);
        string name = manifest.Attribute("package")?.Value ?? throw new InvalidDataException($"{package} has no package name.");
        string hash = Convert.ToHexStringLower(SHA256.HashData(bytes));
        StoryFile[] files =
        [
            .. manifest.Descendants("asset")
                .Select(asset => (Path: asset.Attribute("path")?.Value ?? "", Hash: asset.Attribute("hash")?.Value ?? ""))
                .Distinct()
                .Select(asset => asset.Hash.Length > 0 && Find(asset.Path) is { } file
                    ? new StoryFile(package, file.FullName, asset.Hash, file.Length)
                    : throw new InvalidDataException($"{package} has no \"{asset.Path}\" with a hash.")),
        ];
        StoryTexts? texts = folder.Length > 0 && Find(StoryTexts.FileName) is { } table
            ? StoryTexts.Read(Encoding.UTF8.GetString(ReadAll(table)))
            : null;
        return new Telling(
            folder, manifest, new StoryFile(package, entry.FullName, hash, entry.Length, KeyOf(name, manifest.Attribute("version")?.Value)), files, texts);

        ZipArchiveEntry? Find(string path) => archive.GetEntry(folder + path) ?? archive.GetEntry(path);
    }

    /// <summary>A text of the story's data file as this language has it.</summary>
    public string Translate(string text) => texts?.Find(text) ?? text;

    private static XElement ReadManifest(string package, byte[] bytes)
    {
        const int MostDepth = 100;
        using (XmlReader reader = XmlReader.Create(new MemoryStream(bytes)))
        {
            // To read thousands of elements in each other takes minutes, and players wait for the server.
            while (reader.Read())
            {
                if (reader.Depth > MostDepth)
                    throw new InvalidDataException($"{package} has a manifest whose elements are nested more than {MostDepth} deep.");
            }
        }

        return XElement.Load(new MemoryStream(bytes));
    }

    private static byte[] ReadAll(ZipArchiveEntry entry)
    {
        const int LargestFile = 32 << 20;
        if (entry.Length > LargestFile)
            throw new InvalidDataException($"{entry.FullName} would take {entry.Length >> 20} MB.");

        using Stream content = entry.Open();
        byte[] bytes = new byte[entry.Length];
        content.ReadExactly(bytes);
        return bytes;
    }

    /// <summary>Games keep the manifest encrypted with this key, so an edition has the same one for ever.</summary>
    private static string KeyOf(string package, string? version) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{package} {version}")).AsSpan(..16));
}
