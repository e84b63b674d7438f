using System.Buffers.Binary;
using System.Globalization;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Velmora.LocalServer.Stories;

/// <summary>A file that games can fetch, and where it lies.</summary>
internal sealed record StoryFile(string Package, string Path, string Hash, long Size, string Key = "")
{
    private string? checksum;

    /// <summary>Looks through the file at the first time. A game compares its copy with what comes of it.</summary>
    /// <exception cref="InvalidDataException">The file is damaged. A game would keep it under its hash for good.</exception>
    public string Check()
    {
        // Any other name says nothing of the content.
        bool isDigest = Hash.Length == 2 * SHA256.HashSizeInBytes;
        return checksum ??= isDigest && Hash != Read(SHA256.HashData)
            ? throw new InvalidDataException($"{Path} is damaged in {Package}.")
            : Read(MD5.HashData);

        string Read(Func<Stream, byte[]> digest)
        {
            using FileStream package = PackageFile.Open(Package);
            using var archive = new ZipArchive(package);
            using Stream content = archive.GetEntry(Path)!.Open();
            return Convert.ToHexStringLower(digest(content));
        }
    }

    /// <summary>Hands the content over piece by piece: whoever fetches it may be slow, and be many.</summary>
    public async Task CopyTo(Stream target)
    {
        using FileStream package = PackageFile.Open(Package);
        using var archive = new ZipArchive(package);
        using Stream content = archive.GetEntry(Path)!.Open();
        await content.CopyToAsync(target);
    }
}

/// <summary>A story on offer: its package, and what its data file adds.</summary>
internal sealed class Story
{
    private Story(string dataFile, StoryRules rules, Telling[] tellings)
    {
        DataFile = dataFile;
        Rules = rules;
        Tellings = tellings;
    }

    /// <summary>Where the rules stand, or would stand.</summary>
    public string DataFile { get; }

    public StoryRules Rules { get; }

    /// <summary>The number by which saves know the story. The library gives it.</summary>
    public int Id { get; set; }

    public string Title => Original.Title;

    public string Package => Original.Package;

    public string Version => Original.Version;

    /// <summary>Rises when commands of a published script count otherwise.</summary>
    public int Serial => int.TryParse(Version, NumberStyles.None, CultureInfo.InvariantCulture, out int serial) ? serial : 1;

    public Episode[] Episodes => Original.Episodes;

    /// <summary>The story in all its languages; the one that it was written in comes first.</summary>
    public Telling[] Tellings { get; }

    public Telling Original => Tellings[0];

    /// <summary>The story for readers of a language: in that one, or else as it was written.</summary>
    public Telling TellIn(string language) => Array.Find(Tellings, telling => telling.Language == language) ?? Original;

    /// <summary>How many chapters an episode has, which is the number of its last one.</summary>
    public int LastChapter(int episode) => Array.Find(Episodes, known => known.Id == episode)?.Chapters ?? 1;

    public bool IsLastChapter(int episode, int chapter) => Array.Exists(Episodes, known => known.Id == episode && known.Chapters <= chapter);

    /// <exception cref="InvalidDataException">The package or its data file cannot be read.</exception>
    public static Story Open(string package)
    {
        string dataFile = StoryRules.FileOf(Path.GetDirectoryName(package)!, Path.GetFileNameWithoutExtension(package));
        StoryRules rules = StoryRules.Read(dataFile);
        using FileStream file = PackageFile.Open(package);
        using var archive = new ZipArchive(file);
        Telling[] tellings =
        [
            .. archive.Entries.Where(entry => entry.Name == Telling.ManifestName).OrderBy(entry => entry.FullName.Length)
                .Select(entry => Telling.Read(package, archive, entry)),
        ];
        return tellings is [{ Folder: "" }, ..]
            ? new Story(dataFile, rules, tellings)
            : throw new InvalidDataException($"{package} has no {Telling.ManifestName}.");
    }

    /// <summary>The same number for the same words, always and everywhere.</summary>
    public static int NumberOf(string words) =>
        BinaryPrimitives.ReadInt32LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes(words))) & int.MaxValue;
}
