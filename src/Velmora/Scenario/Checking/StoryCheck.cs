using System.Globalization;
using System.Text.RegularExpressions;
using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Engine.Templates;
using Velmora.LocalServer.Stories;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;

namespace Velmora.Scenario.Checking;

/// <summary>
/// Tells an author what a chapter asks the rest of its story for in vain: a flag that nothing sets never holds, an option whose
/// product is misspelt is free, and an ending that nobody listed becomes another one.
/// </summary>
internal sealed partial class StoryCheck
{
    private const string SystemFlags = "SYS_";

    /// <summary>All flags that something sets; none while a chapter is missing here that may set others.</summary>
    private readonly HashSet<string>? flags;

    private readonly StoryData data;

    private StoryCheck(ScenarioManifest story, StoryData data)
    {
        this.data = data;
        string?[] scripts = [.. (story.Episodes ?? []).SelectMany(episode => episode.Chapters ?? []).Select(chapter => ResourceProvider.LoadText(chapter.Path))];
        if (!scripts.Contains(null))
            flags = [.. data.Flags, .. scripts.SelectMany(script => Setting().Matches(script!)).Select(setting => setting.Groups[1].Value)];
    }

    /// <summary>Everything that a chapter names and the story lacks.</summary>
    /// <param name="file">The script's file.</param>
    /// <param name="commands">What is in it.</param>
    /// <param name="story">All chapters of the story.</param>
    public static IEnumerable<string> FindMistakes(string file, IReadOnlyList<ScenarioCommand> commands, ScenarioManifest story)
    {
        (ScenarioCommand Command, Wish[] Wishes)[] wishes =
            [.. commands.Select(command => (command, WishesOf(command).ToArray())).Where(wish => wish.Item2.Length > 0)];

        // Most chapters ask for nothing, and beginning them takes no longer then.
        if (wishes.Length == 0)
            return [];

        try
        {
            var check = new StoryCheck(story, StoryData.Read(StoryFiles.PackageFolder, story.Package ?? ""));
            return
            [
                .. from wish in wishes
                   from mistake in wish.Wishes.Select(check.Judge).OfType<string>()
                   select $"{file}:{wish.Command.Line}: {mistake}",
            ];
        }
        catch (InvalidDataException mistake)
        {
            return [mistake.Message];
        }
    }

    private static IEnumerable<Wish> WishesOf(ScenarioCommand command) => command switch
    {
        ChoiceCommand option => [.. FlagsIn(option.FlagName), .. ProductIn(option.ProductKey)],
        ConditionCommand branch => FlagsIn(branch.Expression),
        CryptographStartCommand puzzle => puzzle.Hints.SelectMany(hint => ProductIn(hint.Key)),
        PurchaseCommand purchase => ProductIn(purchase.ProductKey),
        SetExpressionCommand set when Ending().Match(set.Expression) is { Success: true } ending => [new Wish(WishKind.Ending, ending.Groups[1].Value)],
        _ => [],
    };

    private static IEnumerable<Wish> FlagsIn(string condition) => ScenarioFlags.NamesIn(condition)
        .Where(name => !name.StartsWith(SystemFlags, StringComparison.Ordinal))
        .Select(name => new Wish(WishKind.Flag, name));

    private static IEnumerable<Wish> ProductIn(string key) => key.Length > 0 ? [new Wish(WishKind.Product, key)] : [];

    private string? Judge(Wish wish) => wish.Kind switch
    {
        WishKind.Flag when flags?.Contains(wish.Name) == false =>
            $"Nothing in the story sets \"{wish.Name}\", so it is always 0.{Suggestion.For(wish.Name, flags)}",
        WishKind.Product when !data.Products.Contains(wish.Name) =>
            $"{data.File} has no product \"{wish.Name}\", so it costs nothing.{Suggestion.For(wish.Name, data.Products)}",
        // A story need not list its only ending.
        WishKind.Ending when wish.Name != "1" && !data.Endings.Contains(int.Parse(wish.Name, CultureInfo.InvariantCulture)) =>
            $"{data.File} has no ending {wish.Name}, so the story ends with the first one.",
        _ => null,
    };

    [GeneratedRegex(@"^\W*CFLG_ending\s*=\s*(\d{1,9})\W*$")]
    private static partial Regex Ending();

    [GeneratedRegex(@"set_expression\W+(\w+)")]
    private static partial Regex Setting();

    private enum WishKind
    {
        Flag,
        Product,
        Ending,
    }

    private readonly record struct Wish(WishKind Kind, string Name);
}
