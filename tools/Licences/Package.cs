using System.Xml.Linq;

namespace Velmora.Tools.Licences;

/// <summary>The package of a library, in the folder where the build has unpacked it.</summary>
internal sealed class Package
{
    private readonly string folder;
    private readonly XElement[] facts;

    private Package(string folder, string description)
    {
        this.folder = folder;
        facts = [.. XDocument.Load(description).Root!.Elements().First().Elements()];
    }

    private string Name => Fact("id");

    /// <summary>The licences of all packages that files belong to. Texts that several have stand there once, below all their names.</summary>
    /// <exception cref="InvalidDataException">Nobody knows the licence of one of them.</exception>
    public static IEnumerable<(string Title, string Text)> ReadLicences(IEnumerable<string> files) => files
        .Select(Find)
        .DistinctBy(package => package.Name)
        .OrderBy(package => package.Name, StringComparer.OrdinalIgnoreCase)
        .SelectMany(package => package.ReadTexts().Select((text, index) => (package.Name, Text: text, IsOfOthers: index > 0)))
        .GroupBy(licence => (licence.Text, licence.IsOfOthers), licence => licence.Name)
        .Select(same => (string.Join(", ", same) + (same.Key.IsOfOthers ? ": what it has from others" : ""), same.Key.Text));

    private static Package Find(string file)
    {
        for (string? folder = Path.GetDirectoryName(Path.GetFullPath(file)); folder is not null; folder = Path.GetDirectoryName(folder))
        {
            if (Directory.GetFiles(folder, "*.nuspec") is [string description, ..])
                return new Package(folder, description);
        }

        throw new InvalidDataException($"{file} belongs to no package, so nothing tells its licence.");
    }

    /// <summary>What the package brings along in writing, or the usual text of the licence that it names. Notices are about what it has from others.</summary>
    private IEnumerable<string> ReadTexts()
    {
        string[] files = [.. Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Where(file => Path.GetExtension(file).ToUpperInvariant() is ".TXT" or ".MD" or "").Order(StringComparer.Ordinal)];
        string[] licences = [.. files.Where(file => Path.GetFileName(file).StartsWith("licen", StringComparison.OrdinalIgnoreCase))];
        string[] notices = [.. files.Where(file => Path.GetFileName(file).Contains("notices", StringComparison.OrdinalIgnoreCase))];

        return [.. licences.Length > 0 ? licences.Select(Texts.Read) : [WriteUsualText()], .. notices.Select(Texts.Read), .. Texts.Find(Name)];
    }

    private string WriteUsualText()
    {
        string owner = Fact("copyright") is { Length: > 0 } copyright ? copyright : $"Copyright (c) {Fact("authors")}";
        string? text = Fact("license").Split(" OR ").SelectMany(Texts.Find).FirstOrDefault();
        return text is null
            ? throw new InvalidDataException($"The package {Name} has the licence \"{Fact("license")}\", whose text is missing in tools/Licences/Texts.")
            : $"{owner}\n\n{text}";
    }

    private string Fact(string name) => facts.FirstOrDefault(fact => fact.Name.LocalName == name)?.Value.Trim() ?? "";
}
