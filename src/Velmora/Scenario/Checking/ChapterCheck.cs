using Velmora.Core.Constants;
using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Engine.Drawing;
using Velmora.Engine.Templates;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;
using Velmora.Scenario.Modules.Scenery;
using Velmora.Stage.Layout;
using Velmora.UI.Game;

namespace Velmora.Scenario.Checking;

/// <summary>
/// Tells an author what a chapter asks for and the story does not have: a misspelt command, place, face, speaker or file would
/// otherwise only leave the stage empty. Each mistake comes with its file and line.
/// </summary>
internal sealed partial class ChapterCheck
{
    /// <summary>An hour. Who gives a player more has counted milliseconds.</summary>
    private const int LongLimit = 3600;

    private readonly string file;
    private readonly IReadOnlyList<ScenarioCommand> commands;
    private readonly IReadOnlyDictionary<string, string> names;
    private readonly FileList files;
    private readonly Dictionary<string, CanvasData.Node> nodes = new(StringComparer.Ordinal);

    /// <summary>What the script puts on the stage, by the names that it gives. None of the nodes where one name stands for several.</summary>
    private readonly Dictionary<string, CanvasData.Node?> objects = new(StringComparer.Ordinal);

    private readonly FigureCheck figures;

    private readonly Lazy<HashSet<string>> backgroundVariables;

    private readonly List<string> mistakes = [];

    private ChapterCheck(
        string file, IReadOnlyList<ScenarioCommand> commands, CanvasData layout, IReadOnlyDictionary<string, string> names, FileList files)
    {
        this.files = files;
        figures = new FigureCheck(layout, files);
        backgroundVariables = new(FindBackgroundVariables);
        this.file = file;
        this.commands = commands;
        this.names = names;
        layout.Nodes.ForEach(node => nodes.TryAdd(node.id, node));
    }

    /// <summary>Everything that is wrong with a chapter.</summary>
    /// <param name="file">The script's file.</param>
    /// <param name="commands">What is in it.</param>
    /// <param name="layout">The stage that it is played on.</param>
    /// <param name="names">What those are called who are known to speak; with none, anybody can.</param>
    /// <param name="story">The story that the chapter belongs to; none for a script that is played alone.</param>
    public static IReadOnlyList<string> FindMistakes(
        string file, IReadOnlyList<ScenarioCommand> commands, CanvasData layout, IReadOnlyDictionary<string, string> names, StoryCheck? story)
    {
        FileList files = story?.Files ?? new FileList(null);
        var check = new ChapterCheck(file, commands, layout, names, files);
        check.FindObjects();
        check.CheckSpeakers();
        check.CheckLetters();
        check.CheckPoints();
        check.CheckCovers();
        check.CheckOrder();
        check.CheckHiding();
        check.CheckBackgrounds();
        check.CheckLocks();
        foreach (ScenarioCommand command in commands)
            check.Check(command);

        return
        [
            .. StageCheck.FindMistakes(layout, files, check.figures),
            .. check.mistakes,
            .. story?.FindMistakes(file, commands) ?? PairCheck.FindMistakes(file, commands),
        ];
    }

    private void FindObjects()
    {
        foreach (FunctionCommand command in commands.OfType<FunctionCommand>().Where(command => command.Name == "canvas_add"))
        {
            CanvasData.Node? node = NodeOf(command);
            string name = ValueOf(command, "name") ?? node?.id ?? "";
            objects[name] = objects.TryGetValue(name, out CanvasData.Node? other) && other != node ? null : node;
        }
    }

    private void CheckPoints()
    {
        HashSet<string> points = new(StringComparer.Ordinal);
        foreach (CheckPointCommand point in commands.OfType<CheckPointCommand>())
        {
            if (string.IsNullOrWhiteSpace(point.Key))
                Tell(point, "A check point without a key leads nowhere.");
            else if (!points.Add(point.Key))
                Tell(point, $"The chapter has a check point \"{point.Key}\" before this one, which counts.");
        }

        foreach (GameOverCommand end in commands.OfType<GameOverCommand>())
        {
            foreach (string wanted in new[] { end.Revert, end.Skip }.Where(key => key.Length > 0))
                Need(end, points, wanted, "The chapter has no check point");
        }
    }

    /// <summary>Who has lost a lock must not find it again for ever.</summary>
    private void CheckLocks()
    {
        foreach (CryptographRestartCommand back in commands.OfType<CryptographRestartCommand>())
        {
            if (back.CryptographStart is not { } puzzle || (puzzle.TimeLimit <= 0 && puzzle.LifeNum <= 0))
                continue;

            bool asksForLoss = commands.SkipWhile(command => command != puzzle).TakeWhile(command => command != back)
                .Select(command => (command as ConditionCommand)?.Expression ?? (command as SetExpressionCommand)?.Expression ?? "")
                .Any(expression => expression.Contains(ScenarioSystemVariableNames.CryptographTimeIsUp, StringComparison.Ordinal));
            if (!asksForLoss)
                Tell(back, $"This shows the lock again also when it is lost: ask for {ScenarioSystemVariableNames.CryptographTimeIsUp}==0 in an \"if\" around it.");
        }
    }

    private CanvasData.Node? NodeOf(FunctionCommand command) => nodes.GetValueOrDefault(ValueOf(command, "type") ?? "");

    private static string? ValueOf(FunctionCommand command, string parameter) =>
        Vocabulary.Commands[command.Name].Read(command.Arguments).LastOrDefault(entry => entry.Parameter?.Name == parameter).Value;

    private void Check(ScenarioCommand command)
    {
        if (LowestLimitOf(command) is < 0 and var limit)
            Tell(command, $"A limit of {limit} is none.");

        if (TimeLimitOf(command) is >= LongLimit and var time)
            Tell(command, $"A limit of time counts seconds, and {time} are very long.");

        switch (command)
        {
            case TextCommand text:
                CheckSpeaker(text);
                break;
            case TagCommand tag:
                Need(tag, nodes.Keys, tag.Name, "The stage has no");
                if (Vocabulary.Operations.TryGetValue(tag.Rest, out Signature? operation))
                    CheckArguments(tag, tag.Rest, operation, tag.Arguments, nodes.GetValueOrDefault(tag.Name));
                else if (tag.Rest.Split(' ', 2) is [var first, var rest] && Vocabulary.Operations.ContainsKey(first))
                    Tell(tag, $"\"{first}\" wants brackets: @{tag.Name} {first}({rest})");
                else
                    Tell(tag, $"A character cannot \"{tag.Rest}\".", tag.Rest, Vocabulary.Operations.Keys);

                break;
            case FunctionCommand function:
                CheckFunction(function);
                break;
            case ChoiceStartCommand { IsObjectChoice: true } choice:
                if (choice.TimeLimit > 0 || choice.LifeNum > 0 || choice.SaveSelection)
                    Tell(choice, "Things on the stage know neither \"timeLimit\" nor \"lifeNum\" nor \"saveSelection\".");

                foreach (ChoiceCommand option in choice.Options)
                    CheckTouch(option);

                break;
            case ChoiceCommand option:
                NeedPicture(option, option.AssetName);
                CheckOption(option);
                if (option.FlagName.Length > 0)
                    CheckCondition(option, option.FlagName);

                break;
            case ConditionCommand { Expression.Length: > 0 } branch:
                CheckCondition(branch, branch.Expression);
                break;
            case CryptographStartCommand puzzle:
                NeedPicture(puzzle, puzzle.CryptographImagePath);
                NeedPicture(puzzle, puzzle.PartnerCryptographImagePath);
                puzzle.Hints.ForEach(hint => NeedPicture(puzzle, hint.ImagePath));
                break;
            case TimingQteCommand challenge:
                NeedPicture(challenge, challenge.BeamPath);
                NeedPicture(challenge, challenge.TargetPath);
                if (challenge.PointInterval <= 0 || challenge.SuccessRange <= 0)
                    Tell(challenge, "Nobody can win a \"timing_QTE\" without its pointInterval and successRange.");
                else if (challenge.PointInterval >= Parameter.LongTime)
                    Tell(challenge, $"A \"pointInterval\" counts seconds, and {challenge.PointInterval} are very long.");

                break;
            case BarrageQteCommand challenge:
                NeedPicture(challenge, challenge.WheelPath);
                if (challenge.TargetCount < 1)
                    Tell(challenge, "Without a targetCount the first tap wins a \"barrage_QTE\".");

                break;
            case WaitCommand { Seconds: >= Parameter.LongTime } wait:
                Tell(wait, $"A \"wait\" counts seconds, and {wait.Seconds} are very long.");
                break;
            case SetExpressionCommand set when !ScenarioFlags.IsStatement(set.Expression):
                Tell(set, $"\"{set.Expression}\" sets no flag.");
                break;
        }
    }

    private static int TimeLimitOf(ScenarioCommand command) => command switch
    {
        ChoiceStartCommand choice => choice.TimeLimit,
        CryptographStartCommand puzzle => puzzle.TimeLimit,
        BarrageQteCommand challenge => challenge.TimeLimit,
        _ => 0,
    };

    private static int LowestLimitOf(ScenarioCommand command) => command switch
    {
        ChoiceStartCommand choice => Math.Min(choice.TimeLimit, choice.LifeNum),
        CryptographStartCommand puzzle => Math.Min(puzzle.TimeLimit, puzzle.LifeNum),
        _ => 0,
    };

    /// <summary>A line of the story that stands where only options can.</summary>
    private void CheckOption(ChoiceCommand option)
    {
        string name = option.Text.Split('(')[0];
        bool isSpoken = name.Length == 0 && option.Text.Split('(', ')') is [_, var speaker, ..] && (speaker.Length == 0 || names.ContainsKey(speaker));
        if (isSpoken || option.Text.StartsWith('@') || (option.Text.Contains('(') && (Vocabulary.Commands.ContainsKey(name) || Vocabulary.Keywords.ContainsKey(name))))
            Tell(option, $"\"{option.Text}\" is an option here. What happens behind one stands in a block below it.");
    }

    /// <summary>Only what the script has brought on the stage can be touched there.</summary>
    private void CheckTouch(ChoiceCommand option)
    {
        string name = option.Text;
        bool isOnStage = name == BackgroundModule.ObjectName || objects.ContainsKey(name) || commands.OfType<TagCommand>().Any(tag => tag.Name == name && tag.Rest == "enter");
        if (!isOnStage && nodes.ContainsKey(name))
            Tell(option, $"Nothing brings \"{name}\" on the stage, so nobody can touch it: canvas_add({name}, {name})");
        else if (!isOnStage)
            Need(option, Places, name, "The stage has no");

        if (option.FlagName.Length > 0 || option.ProductKey.Length > 0)
            Tell(option, $"Everybody can touch \"{name}\", for things on the stage know neither \"@cnd\" nor \"@if\": ask in an \"if\" in the block below.");
    }

    private void CheckCondition(ScenarioCommand command, string condition)
    {
        if (command is ChoiceCommand && condition.Contains('('))
            Tell(command, $"The condition of an option ends at its first \")\", here as \"{condition}\": set a flag in an \"if\" before the choice, and ask for that.");
        else if (!ScenarioFlags.IsCondition(condition))
            Tell(command, $"\"{condition}\" is no condition, so it never holds.");
        else if (ScenarioFlags.HasLooseComparison(condition))
            Tell(command, $"In \"{condition}\" each comparison wants brackets of its own, as in (a==1)&&(b==1).");
    }

    private IEnumerable<string> Places => [.. nodes.Keys, .. objects.Keys, BackgroundModule.ObjectName];

    private void NeedPicture(ScenarioCommand command, string name)
    {
        if (name.Length == 0 || StoryPicture.IsOfGame(name))
            return;

        if (!files.Has(name))
            Tell(command, files.Miss(name));
        else if (PictureHead.FindMistake(ResourceProvider.LoadBytes(name)) is { } mistake)
            Tell(command, $"\"{name}\" {mistake}");
    }

    private void Need(ScenarioCommand command, IEnumerable<string> names, string wanted, string complaint)
    {
        if (!names.Contains(wanted))
            Tell(command, $"{complaint} \"{wanted}\".", wanted, names);
    }

    private void Tell(ScenarioCommand command, string mistake, string wrong = "", IEnumerable<string>? names = null) =>
        mistakes.Add($"{file}:{command.Line}: {mistake}{(names is null ? "" : Suggestion.For(wrong, names))}");
}
