using System.IO.Compression;
using System.Security.Cryptography;
using System.Xml;
using System.Xml.Linq;
using Velmora.Wire;

namespace Velmora.Tools.StoryPackages;

/// <summary>
/// Makes one zip file of a story's folder. Every file keeps its path, which is the name that scripts and layouts call it by; the
/// manifest gets the list of all files, with their hashes, that a download needs, and its package name names the zip file.
/// A folder with texts in another language is that language's: it gets a manifest of its own, in which the folder's files stand
/// for those of the same path outside. What the manifest takes over from a story beside it is packed as if it lay here.
/// </summary>
internal sealed class StoryPackage(string folder)
{
    private const string ManifestName = "manifest.xml";
    private const string TakenOver = "share";

    /// <summary>The same for every entry, so that an unchanged story gives the same package again.</summary>
    private static readonly DateTimeOffset EntryTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Where each file lies, by its path in the package.</summary>
    private readonly SortedDictionary<string, string> sources = new(StringComparer.Ordinal);

    private XDocument? manifest;

    public string ManifestPath => Path.Combine(folder, ManifestName);

    /// <summary>The package's name.</summary>
    public string Name => Manifest.Root!.Attribute("package")?.Value
        ?? throw new InvalidDataException($"{ManifestPath}: the story has no \"package\" name.");

    /// <summary>What the author has written.</summary>
    private XDocument Manifest => manifest ??= ReadManifest();

    /// <summary>Writes the package into a folder and tells where it is.</summary>
    public string Write(string target)
    {
        FindFiles();

        // Players are asked only for a name that they will read.
        if (!SaysName())
            Manifest.Root!.SetAttributeValue("saysName", false);

        string[] names = [.. sources.Keys];
        string[] languages =
        [
            .. names.Select(name => name.Split('/')).Where(path => path is [_, StoryTexts.FileName]).Select(path => path[0]),
        ];
        Dictionary<string, string> files = names.Where(name => !languages.Contains(name.Split('/')[0])).ToDictionary(name => name);

        string file = Path.Combine(target, $"{Name}.zip");

        // A game that is running may hold the old package: it is replaced, not written over.
        string unfinished = $"{file}.new";
        using (ZipArchive archive = new(File.Create(unfinished), ZipArchiveMode.Create))
        {
            Add(archive, ManifestName, AddFiles(Manifest, files));
            foreach (string language in languages)
                Add(archive, $"{language}/{ManifestName}", Translate(language, files, names));

            foreach (string name in names)
            {
                using Stream source = File.OpenRead(sources[name]);
                using Stream entry = Open(archive, name);
                source.CopyTo(entry);
            }
        }

        File.Move(unfinished, file, overwrite: true);
        Console.WriteLine($"{file}: {names.Length} files, {new FileInfo(file).Length / 1024} KB");
        return file;
    }

    private void FindFiles()
    {
        foreach (XElement share in Manifest.Root!.Elements(TakenOver))
        {
            string story = Path.Combine(folder, "..", share.Attribute("story")?.Value ?? "");
            foreach (string path in (share.Attribute("paths")?.Value ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
                AddFiles(story, path);
        }

        // A file of the story's own takes the place of one that it shares.
        AddFiles(folder, ".");
        sources.Remove(ManifestName);
        Manifest.Root.Elements(TakenOver).Remove();
    }

    private bool SaysName() => sources.Values
        .Where(file => Path.GetExtension(file) is ".txt" or ".xml" or "")
        .Any(file => File.ReadAllText(file).Contains("[name:", StringComparison.Ordinal));

    private void AddFiles(string story, string path)
    {
        string full = Path.Combine(story, path);
        if (!Path.Exists(full))
            throw new InvalidDataException($"{ManifestPath}: there is no {full} to share.");

        foreach (string file in File.Exists(full) ? [full] : Directory.EnumerateFiles(full, "*", SearchOption.AllDirectories))
            sources[Path.GetRelativePath(story, file).Replace('\\', '/')] = file;
    }

    private static void Add(ZipArchive archive, string name, XDocument manifest)
    {
        using Stream entry = Open(archive, name);
        manifest.Save(entry);
    }

    private static Stream Open(ZipArchive archive, string name)
    {
        // Pictures and sounds are compressed already.
        bool isPacked = Path.GetExtension(name) is ".png" or ".ogg";
        ZipArchiveEntry entry = archive.CreateEntry(name, isPacked ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
        entry.LastWriteTime = EntryTime;
        return entry.Open();
    }

    /// <summary>The manifest with the files that its chapters need.</summary>
    /// <param name="manifest">What the author has written.</param>
    /// <param name="files">For each path by which the story calls a file, the one in the folder that it gets.</param>
    private XDocument AddFiles(XDocument manifest, Dictionary<string, string> files)
    {
        var complete = new XDocument(manifest);
        XElement[] assets = [.. files.Select(file => new XElement("asset", new XAttribute("hash", Hash(file.Value)), new XAttribute("path", file.Key)))];
        foreach (XElement chapter in complete.Descendants("chapter"))
        {
            foreach (string attribute in new[] { "path", "canvas" })
            {
                if (!files.ContainsKey(chapter.Attribute(attribute)?.Value ?? ""))
                    throw new InvalidDataException($"{ManifestPath}: chapter {chapter.Attribute("id")?.Value} has no \"{attribute}\" that is a file of the story.");
            }

            chapter.Add(new XElement("assets", assets));
        }

        return complete;
    }

    private XDocument Translate(string language, Dictionary<string, string> files, string[] names)
    {
        string file = Path.Combine(folder, language, StoryTexts.FileName);
        StoryTexts texts = StoryTexts.Read(File.ReadAllText(file), (line, mistake) => throw new InvalidDataException($"{file}:{line}: {mistake}"));

        var translated = new XDocument(Manifest);
        translated.Root!.SetAttributeValue("lang", language);
        foreach (XAttribute text in translated.Descendants().Attributes().Where(attribute => attribute.Name.LocalName is "name" or "about" or "credits"))
            text.Value = texts.Find(text.Value) ?? text.Value;

        string own = $"{language}/";
        files = new(files);
        foreach (string name in names.Where(name => name.StartsWith(own, StringComparison.Ordinal)))
            files[name[own.Length..]] = name;

        return AddFiles(translated, files);
    }

    private XDocument ReadManifest()
    {
        try
        {
            return XDocument.Load(ManifestPath);
        }
        catch (XmlException exception)
        {
            throw new InvalidDataException($"{ManifestPath}:{exception.LineNumber}: {exception.Message}", exception);
        }
    }

    private string Hash(string name)
    {
        using Stream content = File.OpenRead(sources[name]);
        return Convert.ToHexStringLower(SHA256.HashData(content));
    }
}
