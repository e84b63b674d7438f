using System.IO.Compression;
using System.Security.Cryptography;
using System.Xml;
using System.Xml.Linq;
using Velmora.Engine.Drawing;
using Velmora.Engine.Platform;
using Velmora.Engine.Sound.Decoding;
using Velmora.Engine.Templates;
using Velmora.Wire;

namespace Velmora.Tools.StoryPackages;

/// <summary>
/// Makes one zip file of a story's folder. Every file keeps its path, which is the name that scripts and layouts call it by; the
/// manifest gets the list of all files, with their hashes, that a download needs, and its package name names the zip file.
/// A folder with texts in another language is that language's: it gets a manifest of its own, in which the folder's files stand
/// for those of the same path outside. What the manifest takes over from a story beside it is packed as if it lay here.
/// </summary>
/// <param name="folder">The story's folder.</param>
/// <param name="languages">The codes of the game's languages; none where they are not known.</param>
/// <param name="tell">Hears of mistakes with which the story can be played nevertheless. Those that forbid it are exceptions.</param>
internal sealed partial class StoryPackage(string folder, string[] languages, Action<string> tell)
{
    public const string ManifestName = "manifest.xml";

    /// <summary>The ending of an old package that a game may still read.</summary>
    public const string PutAside = ".old";

    private const string TakenOver = "share";

    private const string SpeakerList = "canvas";

    /// <summary>The same for every entry, so that an unchanged story gives the same package again.</summary>
    private static readonly DateTimeOffset EntryTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Where each file lies, by its path in the package.</summary>
    private readonly SortedDictionary<string, string> sources = new(StringComparer.Ordinal);

    private XDocument? manifest;

    public string ManifestPath => Path.Combine(folder, ManifestName);

    /// <summary>The package's name.</summary>
    /// <exception cref="InvalidDataException">The game could not read the manifest.</exception>
    public string Name => Manifest.Root!.Attribute("package")!.Value;

    /// <summary>What the author has written.</summary>
    private XDocument Manifest => manifest ??= ReadManifest();

    /// <summary>
    /// Whether a path leads out of its folder, or to what git, editors and systems keep beside the author's files, such as old drafts: none of
    /// the readers' business.
    /// </summary>
    public static bool IsPrivate(string path) => path.Split('/', '\\')
        .Any(name => (name.StartsWith('.') && name != ".") || name.EndsWith('~') || name is "Thumbs.db" or "desktop.ini");

    /// <summary>A mistake behind the place of the package's name.</summary>
    public string AtName(string mistake) => At(Manifest.Root!.Attribute("package")!, mistake);

    /// <summary>Writes the package into a folder and tells where it is.</summary>
    /// <param name="target">Where packages lie.</param>
    /// <param name="data">The story's data file.</param>
    /// <exception cref="InvalidDataException">The game could not play the story. Each line of the message is a reason.</exception>
    public string Write(string target, DataFile data)
    {
        FindFiles();
        CheckChapters();
        CheckHeads();
        string[] texts = ReadTexts();
        if (data.IsForTwo)
            CheckFigures();
        else
            CheckPlayers(data, texts);

        // Players are asked only for a name that they will read.
        if (!Array.Exists(texts, text => text.Contains("[name:", StringComparison.Ordinal)))
            Manifest.Root!.SetAttributeValue("saysName", false);

        string[] names = [.. sources.Keys];
        string[] translations = FindTranslations();
        FindMisplaced(texts, translations);
        Dictionary<string, string> files = names.Where(name => !translations.Contains(name.Split('/')[0])).ToDictionary(name => name);

        (string Name, XDocument Manifest)[] manifests =
        [
            (ManifestName, AddFiles(Manifest, files)),
            .. translations.Select(language => ($"{language}/{ManifestName}", Translate(language, files, names, data))),
        ];

        string file = Path.Combine(target, $"{Name}.zip");

        // A game that is running may hold the old package: it is put aside, not written over.
        string unfinished = $"{file}.new";
        using (ZipArchive archive = new(File.Create(unfinished), ZipArchiveMode.Create))
        {
            foreach ((string name, XDocument complete) in manifests)
            {
                using Stream entry = Open(archive, name);
                complete.Save(entry);
            }

            foreach (string name in names)
            {
                using Stream source = File.OpenRead(sources[name]);
                using Stream entry = Open(archive, name);
                source.CopyTo(entry);
            }
        }

        if (File.Exists(file))
            BusyFile.Retry(() => File.Replace(unfinished, file, $"{file}.{Guid.NewGuid():N}{PutAside}"));
        else
            BusyFile.Retry(() => File.Move(unfinished, file));

        Console.WriteLine($"{file}: {names.Length} files, {new FileInfo(file).Length / 1024} KB");
        return file;
    }

    private void FindFiles()
    {
        foreach (XElement share in Manifest.Root!.Elements(TakenOver))
        {
            string stories = Path.GetDirectoryName(folder)!;
            string story = Find(share, stories, share.Attribute("story")!.Value);
            foreach (string path in share.Attribute("paths")!.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                string source = Find(share, story, path);
                if (IsPrivate(NameIn(story, source)))
                    throw new InvalidDataException(At(share, $"\"{path}\" is hidden or lies outside of that story, so nobody can share it."));

                AddFiles(story, source);
            }
        }

        // A file of the story's own takes the place of one that it shares.
        AddFiles(folder, folder);
        sources.Remove(ManifestName);
        Manifest.Root.Elements(TakenOver).Remove();
    }

    private void CheckChapters()
    {
        string[] mistakes =
        [
            .. from chapter in Manifest.Descendants("chapter")
               from file in new[] { chapter.Attribute("path")!, chapter.Attribute("canvas")! }
               where !sources.ContainsKey(file.Value)
               select At(file, IsPrivate(file.Value)
                   ? $"\"{file.Value}\" is hidden, and hidden files are not for readers: give it another name."
                   : $"the story has no file \"{file.Value}\".{Suggestion.For(file.Value, sources.Keys)}"),
        ];
        if (mistakes.Length > 0)
            throw new InvalidDataException(string.Join('\n', mistakes));
    }

    /// <summary>What the game could not show or play says so in its first bytes, whatever it is called.</summary>
    private void CheckHeads()
    {
        foreach (string file in sources.Values)
        {
            string ending = Path.GetExtension(file).ToLowerInvariant();
            string? mistake = PictureHead.Endings.Contains(ending) ? PictureHead.FindMistake(File.ReadAllBytes(file))
                : SoundHead.Endings.Contains(ending) ? SoundHead.FindMistake(File.ReadAllBytes(file))
                : null;
            if (mistake is not null)
                tell($"{file}: this {mistake}");
        }
    }

    /// <summary>Two players need two figures. Nobody can choose to be one without a picture, or one whose place another one has.</summary>
    private void CheckFigures()
    {
        XElement[] figures = [.. Manifest.Root!.Elements("characters").Elements()];
        if (figures.Length < 2)
            tell(At(figures.FirstOrDefault() ?? Manifest.Root, $"two players read this story, and each needs a figure: <characters> has {figures.Length} of them."));

        HashSet<string> places = [];
        foreach (XElement figure in figures)
        {
            if (!places.Add(figure.Attribute("avatarIndex")?.Value ?? "0"))
                tell(At(figure, "each figure wants an avatarIndex of its own, from 0 on, or the players see only one of them."));

            if (!sources.ContainsKey(PictureOf(figure)))
                tell(At(figure, $"there is no {PictureOf(figure)}, so neither of the two players can be this figure."));
        }
    }

    private static string PictureOf(XElement figure) => $"figures/{figure.Attribute("id")!.Value}/style_0.png";

    /// <summary>All that the game reads as a text. Notes and the like can be written as their author wants.</summary>
    /// <exception cref="InvalidDataException">One of them is not saved as the game reads it.</exception>
    private string[] ReadTexts()
    {
        HashSet<string> texts = [.. Manifest.Descendants("chapter").Select(chapter => chapter.Attribute("path")!.Value), SpeakerList, StoryTexts.FileName];
        return [.. sources.Where(source => IsText(source.Key)).Select(source => StoryText.Read(source.Value))];

        // A language can have one of its own, in its folder.
        bool IsText(string name) => Path.GetExtension(name) is ".xml" or ".json" || texts.Contains(name) || texts.Contains(name[(name.IndexOf('/') + 1)..]);
    }

    /// <summary>The folders that tell the story in another language.</summary>
    private string[] FindTranslations()
    {
        string[] folders = [.. sources.Keys.Select(name => name.Split('/')).Where(path => path.Length > 1).Select(path => path[0]).Distinct()];
        string[] translations = [.. folders.Where(name => sources.ContainsKey($"{name}/{StoryTexts.FileName}"))];
        if (languages.Length == 0)
            return translations;

        if (Manifest.Root!.Attribute("lang") is { } own && !languages.Contains(own.Value))
            tell(At(own, $"the game has no language \"{own.Value}\". It has {string.Join(", ", languages)}."));

        foreach (string unknown in translations.Except(languages))
            tell($"{Path.Combine(folder, unknown)}: the game has no language \"{unknown}\", so nobody reads this. It has {string.Join(", ", languages)}.");

        foreach (string silent in folders.Intersect(languages).Except(translations))
            tell($"{Path.Combine(folder, silent)}: without a file {StoryTexts.FileName} nobody reads the story in this language.");

        return translations;
    }

    /// <exception cref="InvalidDataException">There is nothing of this name to share.</exception>
    private string Find(XElement share, string parent, string name)
    {
        string path = Path.GetFullPath(Path.Combine(parent, name));
        if (Path.Exists(path))
            return path;

        IEnumerable<string> known = Directory.EnumerateFileSystemEntries(parent, "*", SearchOption.AllDirectories)
            .Select(entry => NameIn(parent, entry))
            .Where(entry => !IsPrivate(entry));
        throw new InvalidDataException(At(share, $"there is no {path} to share.{Suggestion.For(name, known)}"));
    }

    private void AddFiles(string story, string path)
    {
        foreach (string file in File.Exists(path) ? [path] : Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories))
        {
            string name = NameIn(story, file);
            if (!IsPrivate(name))
                sources[name] = file;
        }
    }

    /// <summary>By which path a story calls a file of its folder.</summary>
    private static string NameIn(string story, string file) => Path.GetRelativePath(story, file).Replace('\\', '/');

    private static Stream Open(ZipArchive archive, string name)
    {
        // Pictures and sounds are compressed already.
        bool isPacked = Path.GetExtension(name) is ".png" or ".ogg";
        ZipArchiveEntry entry = archive.CreateEntry(name, isPacked ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
        entry.LastWriteTime = EntryTime;
        return entry.Open();
    }

    /// <summary>The manifest with the files that its chapters need: what they share stands there once, and with each its script.</summary>
    /// <param name="manifest">What the author has written.</param>
    /// <param name="files">For each path by which the story calls a file, the one in the folder that it gets.</param>
    private XDocument AddFiles(XDocument manifest, Dictionary<string, string> files)
    {
        var complete = new XDocument(manifest);
        XElement[] chapters = [.. complete.Descendants("chapter")];
        HashSet<string> scripts = [.. chapters.Select(chapter => chapter.Attribute("path")!.Value)];
        complete.Root!.Add(List(files.Keys.Where(path => !scripts.Contains(path))));
        foreach (XElement chapter in chapters)
            chapter.Add(List([chapter.Attribute("path")!.Value]));

        return complete;

        XElement List(IEnumerable<string> paths) =>
            new("assets", paths.Select(path => new XElement("asset", new XAttribute("hash", Hash(files[path])), new XAttribute("path", path))));
    }

    private XDocument Translate(string language, Dictionary<string, string> files, string[] names, DataFile data)
    {
        string file = sources[$"{language}/{StoryTexts.FileName}"];
        StoryTexts texts = StoryTexts.Read(StoryText.Read(file), (line, mistake) => tell($"{file}:{line}: {mistake}"));

        var translated = new XDocument(Manifest);
        translated.Root!.SetAttributeValue("lang", language);
        foreach (XAttribute text in FindTexts(translated))
            text.Value = Find(text.Value) ?? text.Value;

        foreach (string text in FindNamePlates().Concat(data.Texts))
            Find(text);

        string own = $"{language}/";
        files = new(files);
        foreach (string name in names.Where(name => name.StartsWith(own, StringComparison.Ordinal)))
            files[name[own.Length..]] = name;

        return AddFiles(translated, files);

        string? Find(string text)
        {
            string? translation = texts.Find(text);
            if (translation is null && !string.IsNullOrWhiteSpace(text))
                tell($"{file}: there is no translation of \"{StoryTexts.KeyOf(text, speaker: null)}\".");

            return translation;
        }
    }

    /// <summary>What players read of a manifest.</summary>
    private static IEnumerable<XAttribute> FindTexts(XDocument manifest) =>
        manifest.Descendants().Attributes().Where(attribute => attribute.Name.LocalName is "name" or "about" or "credits");

    /// <summary>What speakers are called. The names of players are the same in all languages.</summary>
    private string[] FindNamePlates()
    {
        if (!sources.TryGetValue(SpeakerList, out string? list))
            return [];

        try
        {
            return [.. XDocument.Load(list).Descendants("character")
                .Select(speaker => speaker.Attribute("nickname")?.Value ?? "")
                .Where(name => !name.StartsWith("[name:", StringComparison.Ordinal))];
        }
        catch (XmlException mistake)
        {
            tell(Describe(list, mistake));
            return [];
        }
    }

    /// <exception cref="InvalidDataException">The game could not read the manifest. Each line of the message is a mistake of it.</exception>
    private XDocument ReadManifest()
    {
        XDocument document;
        try
        {
            document = XDocument.Load(ManifestPath, LoadOptions.SetLineInfo);
        }
        catch (XmlException exception)
        {
            throw new InvalidDataException(Describe(ManifestPath, exception), exception);
        }

        foreach (XAttribute text in FindTexts(document))
            text.Value = StoryTexts.BreakLines(text.Value);

        string[] mistakes = [.. ManifestRules.FindMistakes(document.Root!)];
        return mistakes.Length == 0
            ? document
            : throw new InvalidDataException(string.Join('\n', mistakes.Select(mistake => $"{ManifestPath}:{mistake}")));
    }

    private static string Describe(string file, XmlException mistake) =>
        $"{file}:{mistake.LineNumber}: {XmlMistake.Describe(mistake, File.ReadAllText(file))}";

    private string At(IXmlLineInfo place, string mistake) => $"{ManifestPath}:{ManifestRules.Tell(place, mistake)}";

    private string Hash(string name)
    {
        using Stream content = File.OpenRead(sources[name]);
        return Convert.ToHexStringLower(SHA256.HashData(content));
    }
}
