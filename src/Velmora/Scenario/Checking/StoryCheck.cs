using System.Globalization;
using System.Text.RegularExpressions;
using Velmora.Core.Constants;
using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Engine.Templates;
using Velmora.LocalServer.Stories;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;
using Velmora.Scenario.Parsing;

namespace Velmora.Scenario.Checking;

/// <summary>
/// Tells an author what a chapter asks the rest of its story for in vain: a flag that nothing sets never holds, nobody plays a
/// figure that is misspelt, an option with such a product is free, and an ending that nobody listed becomes another one.
/// </summary>
internal sealed partial class StoryCheck
{
    private const string EndingFlag = "CFLG_ending";

    private readonly Lazy<StoryData> data;

    /// <summary>The scripts of all chapters; none while one of them is missing here, which may say anything.</summary>
    private readonly Lazy<string[]?> scripts;

    /// <summary>All flags that scripts set; none without the scripts.</summary>
    private readonly Lazy<HashSet<string>?> flags;

    private readonly Lazy<ILookup<string, string>> flagsByLetters;

    private readonly string? lastChapter;
    private readonly int chapterCount;
    private readonly string[] figures;

    /// <summary>What players read of the manifest.</summary>
    private readonly string?[] ownTexts;

    private readonly bool hasLaterEpisodes;

    public StoryCheck(ScenarioManifest story)
    {
        Files = new FileList(story);
        hasLaterEpisodes = story.Episodes is { Count: > 1 };
        List<ManifestChapter> chapters = story.Episodes?.FirstOrDefault()?.Chapters ?? [];
        (lastChapter, chapterCount) = (chapters.LastOrDefault()?.Path, chapters.Count);
        figures = [.. (story.Characters ?? []).Select(figure => figure.Id).OfType<string>()];
        ownTexts =
        [
            story.Name, story.Credits, .. chapters.Select(chapter => chapter.Name),
            .. (story.Characters ?? []).SelectMany(figure => new[] { figure.Name, figure.About }),
        ];
        data = new(() => StoryData.Read(StoryFiles.PackageFolder, story.Package ?? ""));
        scripts = new(() => ReadScripts(story));
        flags = new(() => scripts.Value is { } all ? [.. all.SelectMany(script => Setting().Matches(script)).Select(setting => setting.Groups[1].Value)] : null);
        flagsByLetters = new(() => (flags.Value ?? []).ToLookup(LettersOf));
    }

    public FileList Files { get; }

    /// <summary>Everything that a chapter names and the story lacks.</summary>
    /// <param name="file">The script's file.</param>
    /// <param name="commands">What is in it.</param>
    public IEnumerable<string> FindMistakes(string file, IReadOnlyList<ScenarioCommand> commands)
    {
        try
        {
            return
            [
                .. from ending in data.Value.Endings
                   where ending.Value > chapterCount
                   select $"{data.Value.PlaceOfEnding(ending.Key)}: the way to ending {ending.Key} cannot begin with chapter {ending.Value}, for the story has {chapterCount}.",
                .. ownTexts.Select(ChapterCheck.FindLetterMistake).OfType<string>().Select(mistake => $"manifest.xml: {mistake}"),
                .. data.Value.Texts.Select(ChapterCheck.FindLetterMistake).OfType<string>().Select(mistake => $"{data.Value.File}: {mistake}"),
                .. FindLostFlags(),
                .. FindLostEndings(),
                .. hasLaterEpisodes ? ["manifest.xml: players read the first episode only. What shall follow it are further chapters."] : Array.Empty<string>(),
                .. from command in commands
                   from mistake in WishesOf(command).Select(wish => Judge(wish, file, commands)).OfType<string>()
                   select $"{file}:{command.Line}: {mistake}",
                .. PriceCheck.FindMistakes(file, commands, data.Value),
                .. data.Value.IsForTwo ? PairCheck.FindMistakes(file, commands) : [],
            ];
        }
        catch (InvalidDataException mistake)
        {
            return [mistake.Message];
        }
    }

    private static IEnumerable<Wish> WishesOf(ScenarioCommand command) => command switch
    {
        TextCommand text => FiguresIn(text.Text),
        ChoiceStartCommand choice => Ask(WishKind.Figure, choice.AnswerCharaId),
        ChoiceCommand option => [.. FiguresIn(option.Text), .. FlagsIn(option.FlagName), .. Ask(WishKind.Product, option.ProductKey)],
        ConditionCommand branch => [.. Ask(WishKind.Figure, branch.Character), .. FlagsIn(branch.Expression)],
        CryptographStartCommand puzzle =>
            [.. Ask(WishKind.Figure, puzzle.CryptanalysisCharacter), .. puzzle.Hints.SelectMany(hint => Ask(WishKind.Product, hint.Key))],
        PurchaseCommand purchase => Ask(WishKind.Product, purchase.ProductKey),
        SetExpressionCommand set when Ending().Match(set.Expression) is { Success: true } ending => Ask(WishKind.Ending, ending.Groups[1].Value),
        SetExpressionCommand set =>
            [.. Ask(WishKind.Reader, ScenarioFlags.NamesIn(set.Expression).FirstOrDefault("")), .. FlagsIn(set.Expression[(set.Expression.IndexOf('=') + 1)..])],
        FunctionCommand { Name: "popup" } popup => popup.Arguments.SelectMany(FiguresIn),
        _ => [],
    };

    private static string[]? ReadScripts(ScenarioManifest story)
    {
        string?[] scripts = [.. (story.Episodes ?? []).SelectMany(episode => episode.Chapters ?? []).Select(chapter => ReadScript(chapter.Path))];
        return scripts.Contains(null) ? null : [.. scripts.OfType<string>()];
    }

    /// <summary>A script without its comments; none when it is missing here.</summary>
    private static string? ReadScript(string? path) =>
        ResourceProvider.LoadText(path) is { } text ? LineComment().Replace(ScriptParserV1.RemoveBlockComments(text), "") : null;

    /// <summary>Flags with which the way to an ending begins, and that no script asks for.</summary>
    private IEnumerable<string> FindLostFlags()
    {
        if (data.Value.Flags.Count == 0 || scripts.Value is not { } all)
            return [];

        HashSet<string> words = [.. all.SelectMany(ScenarioFlags.NamesIn)];
        return data.Value.Flags.Where(flag => !words.Contains(flag))
            .Select(flag => $"{data.Value.PlaceOfFlag(flag)}: no script asks for the flag \"{flag}\", so it leads to no ending.{Suggestion.For(flag, flags.Value!)}");
    }

    /// <summary>Endings that the last chapter never comes to. Without a word of it, it comes to the first.</summary>
    private IEnumerable<string> FindLostEndings()
    {
        if (data.Value.Endings.Count == 0 || data.Value.Flags.Contains(EndingFlag) || ReadScript(lastChapter) is not { } script)
            return [];

        string[] reached = ["1", .. AnyEnding().Matches(script).Select(setting => setting.Groups[1].Value)];

        // What is reckoned can be any of them.
        return reached.Contains("") ? [] : data.Value.Endings.Keys.Where(ending => !reached.Contains($"{ending}"))
            .Select(ending => $"{data.Value.PlaceOfEnding(ending)}: nobody comes to ending {ending}, for the last chapter, {lastChapter}, never says set_expression({EndingFlag} = {ending}).");
    }

    private static IEnumerable<Wish> FlagsIn(string condition) => ScenarioFlags.NamesIn(condition)
        .Select(name => new Wish(WishKind.Flag, name));

    /// <summary>Brackets can also hold a remark. Only a single word behind the colon makes them a name that was misspelt.</summary>
    private static IEnumerable<Wish> FiguresIn(string text) => Tag().Matches(text)
        .Select(tag => (Name: tag.Groups[1].Value, Figure: tag.Groups[2].Value, Text: tag.Value))
        .Where(tag => tag.Name == "name" || (!tag.Figure.Contains(' ') && Suggestion.For(tag.Name, ["name"]).Length > 0))
        .Select(tag => tag is { Name: "name", Figure: not "" } ? new Wish(WishKind.Figure, tag.Figure) : new Wish(WishKind.Tag, tag.Text));

    private static IEnumerable<Wish> Ask(WishKind kind, string name) => name.Length > 0 ? [new Wish(kind, name)] : [];

    /// <summary>
    /// Why a flag is set in vain. It may be for a later chapter, but not where another one has the same letters in another order
    /// or case.
    /// </summary>
    private string? JudgeReader(string name)
    {
        string? twin = flagsByLetters.Value[LettersOf(name)].FirstOrDefault(other => other != name);
        return twin is null || scripts.Value!.Any(script => Regex.IsMatch(script, $@"(?<!set_expression\W+)\b{name}\b"))
            ? null
            : $"Nothing in the story asks for \"{name}\". Did you mean '{twin}'?";
    }

    /// <summary>The letters in the order of the alphabet. Digits keep theirs, for room_12 is not room_21.</summary>
    private static string LettersOf(string flag) =>
        string.Concat(flag.ToLowerInvariant().OrderBy(letter => char.IsDigit(letter) ? '0' : letter));

    /// <summary>Why a flag is always 0; none when it can have a value.</summary>
    private string? JudgeFlag(string name, IReadOnlyList<ScenarioCommand> commands)
    {
        if (ScenarioSystemVariableNames.Has(name))
            return commands.Any(command => Sets(command, name)) ? null : $"Nothing in this chapter sets \"{name}\", so it is always 0.";

        if (flags.Value is not { } all || data.Value.Flags.Contains(name))
            return null;

        if (!all.Contains(name))
            return $"Nothing in the story sets \"{name}\", so it is always 0.{Suggestion.For(name, all.Concat(data.Value.Flags).Concat(ScenarioSystemVariableNames.All))}";

        bool isKnown = name.StartsWith(ScenarioFlagConstants.EndFlagPrefix, StringComparison.OrdinalIgnoreCase)
            || commands.OfType<SetExpressionCommand>().Any(set => ScenarioFlags.NamesIn(set.Expression).FirstOrDefault() == name);
        return isKnown ? null : $"\"{name}\" ends with the chapter that sets it, so here it is always 0. Only flags that begin with {ScenarioFlagConstants.EndFlagPrefix} go on.";
    }

    /// <summary>Whether the engine sets one of its flags at a command, or the script does.</summary>
    private static bool Sets(ScenarioCommand command, string flag) => command switch
    {
        SetExpressionCommand set => set.Expression.Contains(flag, StringComparison.Ordinal),
        _ => flag switch
        {
            ScenarioSystemVariableNames.CryptographCorrect or ScenarioSystemVariableNames.CryptographTimeIsUp => command is CryptographStartCommand,
            ScenarioSystemVariableNames.QteResult => command is TimingQteCommand or BarrageQteCommand,
            ScenarioSystemVariableNames.ChoiceMatch or ScenarioSystemVariableNames.GameOver => command is ChoiceStartCommand,
            _ => true,
        },
    };

    private string? Judge(Wish wish, string file, IReadOnlyList<ScenarioCommand> commands) => wish.Kind switch
    {
        WishKind.Flag => JudgeFlag(wish.Name, commands),
        WishKind.Reader => JudgeReader(wish.Name),
        WishKind.Tag => $"\"{wish.Name}\" is printed as it stands. A player's name is [name:ID], with the ID of the figure.",
        WishKind.Figure when figures.Length > 0 && !figures.Contains(wish.Name) =>
            $"The manifest has no character \"{wish.Name}\".{Suggestion.For(wish.Name, figures)}",
        WishKind.Product when !data.Value.Products.Contains(wish.Name) =>
            $"{data.Value.File} has no product \"{wish.Name}\", so it costs nothing.{Suggestion.For(wish.Name, data.Value.Products)}",
        WishKind.Ending when lastChapter is not null && lastChapter != file && ResourceProvider.LoadText(lastChapter)?.Contains(EndingFlag, StringComparison.Ordinal) == false =>
            $"The story ends with its last chapter, {lastChapter}: only there {EndingFlag} counts.",

        // A story need not list its only ending.
        WishKind.Ending when wish.Name != "1" && !data.Value.Endings.ContainsKey(int.Parse(wish.Name, CultureInfo.InvariantCulture)) =>
            $"{data.Value.File} has no ending {wish.Name}, so the story ends with the first one.",
        _ => null,
    };

    [GeneratedRegex($@"^\W*{EndingFlag}\s*=\s*(\d{{1,9}})\W*$")]
    private static partial Regex Ending();

    /// <summary>With its number, if that is one.</summary>
    [GeneratedRegex($@"set_expression\W+{EndingFlag}\b(?:\s*=\s*(\d+)\W*$)?", RegexOptions.Multiline)]
    private static partial Regex AnyEnding();

    [GeneratedRegex("//.*")]
    private static partial Regex LineComment();

    [GeneratedRegex(@"\[(\w+):([^\]]*)\]|\[(?<1>name)(?<2>)\]|[\[{](?<1>name)(?<2>):\w*\}?")]
    private static partial Regex Tag();

    [GeneratedRegex(@"set_expression\W+(\w+)")]
    private static partial Regex Setting();

    private enum WishKind
    {
        Flag,

        /// <summary>Somebody who asks for a flag that is set.</summary>
        Reader,
        Figure,

        /// <summary>A tag that the game does not know.</summary>
        Tag,
        Product,
        Ending,
    }

    private readonly record struct Wish(WishKind Kind, string Name);
}
