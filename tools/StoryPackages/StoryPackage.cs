using System.IO.Compression;
using System.Security.Cryptography;
using System.Xml;
using System.Xml.Linq;

namespace Velmora.Tools.StoryPackages;

/// <summary>
/// Makes one zip file of a story's folder. Every file keeps its path, which is the name that scripts and layouts call it by; the
/// manifest gets the list of all files, with their hashes, that a download needs, and its package name names the zip file.
/// </summary>
internal sealed class StoryPackage(string folder)
{
    /// <summary>The same for every entry, so that an unchanged story gives the same package again.</summary>
    private static readonly DateTimeOffset EntryTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Writes the package into a folder and tells where it is.</summary>
    public string Write(string target)
    {
        string[] names =
        [
            .. Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
                .Select(path => Path.GetRelativePath(folder, path).Replace('\\', '/'))
                .Where(name => name != "manifest.xml")
                .Order(StringComparer.Ordinal),
        ];

        XDocument manifest = CompleteManifest(names);
        string file = Path.Combine(target, $"{manifest.Root!.Attribute("package")!.Value}.zip");

        // A game that is running may hold the old package: it is replaced, not written over.
        string unfinished = $"{file}.new";
        using (ZipArchive archive = new(File.Create(unfinished), ZipArchiveMode.Create))
        {
            using (Stream entry = Open(archive, "manifest.xml"))
                manifest.Save(entry);

            foreach (string name in names)
            {
                using Stream source = File.OpenRead(Path.Combine(folder, name));
                using Stream entry = Open(archive, name);
                source.CopyTo(entry);
            }
        }

        File.Move(unfinished, file, overwrite: true);
        Console.WriteLine($"{file}: {names.Length} files, {new FileInfo(file).Length / 1024} KB");
        return file;
    }

    private static Stream Open(ZipArchive archive, string name)
    {
        // Pictures and sounds are compressed already.
        bool isPacked = Path.GetExtension(name) is ".png" or ".ogg";
        ZipArchiveEntry entry = archive.CreateEntry(name, isPacked ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
        entry.LastWriteTime = EntryTime;
        return entry.Open();
    }

    private XDocument CompleteManifest(string[] names)
    {
        string file = Path.Combine(folder, "manifest.xml");
        XDocument manifest = Read(file);
        if (manifest.Root!.Attribute("package") is null)
            throw new InvalidDataException($"{file}: the story has no \"package\" name.");

        XElement[] assets = [.. names.Select(name => new XElement("asset", new XAttribute("hash", Hash(name)), new XAttribute("path", name)))];
        foreach (XElement chapter in manifest.Descendants("chapter"))
        {
            foreach (string attribute in new[] { "path", "canvas" })
            {
                if (!names.Contains(chapter.Attribute(attribute)?.Value))
                    throw new InvalidDataException($"{file}: chapter {chapter.Attribute("id")?.Value} has no \"{attribute}\" that is a file of the story.");
            }

            chapter.Add(new XElement("assets", assets));
        }

        return manifest;
    }

    private static XDocument Read(string file)
    {
        try
        {
            return XDocument.Load(file);
        }
        catch (XmlException exception)
        {
            throw new InvalidDataException($"{file}:{exception.LineNumber}: {exception.Message}", exception);
        }
    }

    private string Hash(string name)
    {
        using Stream content = File.OpenRead(Path.Combine(folder, name));
        return Convert.ToHexStringLower(SHA256.HashData(content));
    }
}
