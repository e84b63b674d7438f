namespace Velmora.LocalServer.Stories;

/// <summary>What a story's data file has for its scripts. Games tell authors by it what a script names in vain.</summary>
/// <param name="Path">Where the data file lies; a story can do without it.</param>
/// <param name="IsForTwo">Two players read it together.</param>
/// <param name="Products">The keys of what the story sells.</param>
/// <param name="Priced">Those of them that cost something.</param>
/// <param name="Endings">By the numbers of its endings, the chapter in which the way to each begins; 0 for the last one.</param>
/// <param name="Flags">The flags that are set on the way to one of them.</param>
/// <param name="Texts">What players read of it, or the keys of that.</param>
public sealed record StoryData(
    string Path, bool IsForTwo, IReadOnlyCollection<string> Products, IReadOnlyCollection<string> Priced, IReadOnlyDictionary<int, int> Endings,
    IReadOnlyCollection<string> Flags, IReadOnlyCollection<string> Texts)
{
    public string File => System.IO.Path.GetFileName(Path);

    /// <param name="packages">The folder of the packages.</param>
    /// <param name="package">The story's package name.</param>
    /// <exception cref="InvalidDataException">The data file has a mistake, for which the server leaves the story out.</exception>
    public static StoryData Read(string packages, string package)
    {
        string file = StoryRules.FileOf(packages, package);
        StoryRules rules = StoryRules.Read(file);
        return new StoryData(
            file,
            rules.Players == 2,
            [.. rules.Products.Select(product => product.Key)],
            [.. rules.Products.Where(product => product.Price.Number > 0).Select(product => product.Key)],
            rules.Endings.ToDictionary(ending => ending.Id, ending => ending.Chapter),
            [.. rules.Endings.SelectMany(ending => ending.Flags.Keys)],
            [rules.About, .. rules.Endings.SelectMany(ending => new[] { ending.Title, ending.Detail })]);
    }

    /// <summary>File and line of an ending.</summary>
    public string PlaceOfEnding(int ending) => $"{File}:{DataFiles.FindLine(Path, depth: 3, "id", ending)}";

    /// <summary>File and line of a flag on the way to one.</summary>
    public string PlaceOfFlag(string flag) => $"{File}:{DataFiles.FindLine(Path, depth: 4, flag)}";
}
