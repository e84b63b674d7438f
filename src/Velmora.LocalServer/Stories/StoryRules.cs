using Velmora.LocalServer.State;

namespace Velmora.LocalServer.Stories;

/// <summary>What the server adds to a story: the data file <c>stories/PACKAGE.json</c>, which its author may write.</summary>
internal sealed record StoryRules
{
    /// <summary>The number that the story wishes for in saves and on the server. Without one, its package's name makes it.</summary>
    public int Id { get; set; }

    /// <summary>1 for solo play, 2 for pairs.</summary>
    public int Players { get; set; } = 1;

    public string About { get; set; } = "";

    /// <summary>Where people read about it on the web. Readers of other stories then see a banner that leads there.</summary>
    public string Page { get; set; } = "";

    /// <summary>Whom the reader plays, which decides the name that is proposed.</summary>
    public Lead Lead { get; set; } = Lead.Woman;

    /// <summary>What second chances cost; with it each further chapter costs a ticket, too. Without it all of them are free.</summary>
    public StoryPrices? Prices { get; set; }

    /// <summary>What it takes to begin a further chapter, or the way to an ending. Games only hear whether it is free: if not, they show and ask for one ticket.</summary>
    public Price ChapterPrice => Prices is null ? Price.Nothing : Price.OneTicket;

    /// <summary>What a player gets for each chapter that is played for the first time.</summary>
    public Price ChapterBonus { get; set; } = Price.Nothing;

    public Product[] Products { get; set; } = [];

    public Ending[] Endings { get; set; } = [];

    /// <summary>The data file lies beside the story's folder, and is named like the package.</summary>
    /// <param name="packages">The folder of the packages.</param>
    /// <param name="package">The story's package name.</param>
    public static string FileOf(string packages, string package) => Path.GetFullPath(Path.Combine(packages, "..", $"{package}.json"));

    /// <summary>Reads a data file; a story without one has the usual rules.</summary>
    /// <exception cref="InvalidDataException">The file has a mistake; the message says where.</exception>
    public static StoryRules Read(string file)
    {
        StoryRules rules = File.Exists(file) ? DataFiles.Read<StoryRules>(file) : new StoryRules();
        return rules.FindMistake() is { } mistake ? throw new InvalidDataException($"{file}: {mistake}") : rules;
    }

    /// <summary>What can be read but makes no sense; none when all is well.</summary>
    private string? FindMistake()
    {
        Price?[] prices = [ChapterBonus, Prices?.Continue, Prices?.Skip, .. Products.Select(product => product.Price)];
        if (prices.Any(price => price is { Rubies: not 0, Tickets: not 0 }))
            return "a price or bonus is in rubies or in tickets, not in both.";

        if (Players is not (1 or 2))
            return $"a story is for 1 or 2 players, not for {Players}.";

        if (Page.Length > 0 && !(Uri.TryCreate(Page, UriKind.Absolute, out Uri? page) && page.Scheme is "http" or "https"))
            return $"\"{Page}\" is no address of a page on the web.";

        if (Products.CountBy(product => (product.Episode, product.Key)).FirstOrDefault(product => product.Value > 1) is { Value: > 1 } twice)
            return $"the product \"{twice.Key.Key}\" is there twice.";

        return Endings.CountBy(ending => ending.Id).FirstOrDefault(ending => ending.Value > 1) is { Value: > 1 } same
            ? $"two endings have the number {same.Key}."
            : null;
    }
}

internal enum Lead
{
    Woman = 1,
    Man = 2,
}

/// <summary>The prices of the two ways out of a game over.</summary>
internal sealed record StoryPrices
{
    public Price Continue { get; set; } = Price.Nothing;

    public Price Skip { get; set; } = Price.Nothing;
}

/// <summary>What a script sells: the option of a choice, the hint of a lock.</summary>
internal sealed record Product
{
    /// <summary>The name that the script has for it.</summary>
    public required string Key { get; init; }

    public int Episode { get; set; } = 1;

    public int Chapter { get; set; }

    public int Rubies { get; set; }

    public int Tickets { get; set; }

    public Price Price => new(Rubies, Tickets);
}

/// <summary>One way for the story to end. Its last chapter names it by its number.</summary>
internal sealed record Ending
{
    public required int Id { get; init; }

    /// <summary>A text, or the key of one in the language tables; so is <see cref="Detail"/>.</summary>
    public required string Title { get; init; }

    public string Detail { get; set; } = "";

    public bool IsTrue { get; set; }

    /// <summary>What opens it without being reached.</summary>
    public int Rubies { get; set; }

    /// <summary>Where the way to it begins; the last chapter when the story does not say.</summary>
    public int Chapter { get; set; }

    /// <summary>The flags that lead there, as if the player had come by the right way.</summary>
    public Dictionary<string, double> Flags { get; set; } = [];
}
