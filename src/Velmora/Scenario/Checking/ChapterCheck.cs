using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Engine.Templates;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Parsing;
using Velmora.Stage.Layout;
using Velmora.UI.Game;

namespace Velmora.Scenario.Checking;

/// <summary>
/// Tells an author what a chapter asks for and the story does not have: a misspelt command, place, face, speaker or file would
/// otherwise only leave the stage empty. Each mistake comes with its file and line.
/// </summary>
internal sealed class ChapterCheck
{
    private readonly string file;
    private readonly IReadOnlyList<ScenarioCommand> commands;
    private readonly IReadOnlyCollection<string> speakers;
    private readonly Dictionary<string, CanvasData.Node> nodes = new(StringComparer.Ordinal);

    /// <summary>What the script puts on the stage, by the names that it gives. None of the nodes where one name stands for several.</summary>
    private readonly Dictionary<string, CanvasData.Node?> objects = new(StringComparer.Ordinal);

    private readonly List<string> mistakes = [];

    private ChapterCheck(string file, IReadOnlyList<ScenarioCommand> commands, CanvasData layout, IReadOnlyCollection<string> speakers)
    {
        this.file = file;
        this.commands = commands;
        this.speakers = speakers;
        layout.Nodes.ForEach(node => nodes.TryAdd(node.id, node));
    }

    /// <summary>Everything that is wrong with a chapter.</summary>
    /// <param name="file">The script's file.</param>
    /// <param name="commands">What is in it.</param>
    /// <param name="layout">The stage that it is played on.</param>
    /// <param name="speakers">Who is known to speak; with none, anybody can.</param>
    public static IReadOnlyList<string> FindMistakes(
        string file, IReadOnlyList<ScenarioCommand> commands, CanvasData layout, IReadOnlyCollection<string> speakers)
    {
        var check = new ChapterCheck(file, commands, layout, speakers);
        layout.Nodes.ForEach(top => top.ForEach(check.CheckFiles));
        check.FindObjects();
        foreach (ScenarioCommand command in commands)
            check.Check(command);

        return [.. check.mistakes, .. PairCheck.FindMistakes(file, commands)];
    }

    private void CheckFiles(CanvasData.Node node)
    {
        string?[] files = node switch
        {
            CanvasData.Image image => [image.path],
            CanvasData.Animation animation => [animation.path],
            CanvasData.Breath breath => [breath.heightmap],
            CanvasData.Armature figure => [figure.path, figure.GetAtlasPath()],
            _ => [],
        };
        foreach (string? missing in files.Where(name => !string.IsNullOrEmpty(name) && !ResourceProvider.Has(name)))
            mistakes.Add($"{node.Source}: the story has no file \"{missing}\".");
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

    private CanvasData.Node? NodeOf(FunctionCommand command) => nodes.GetValueOrDefault(ValueOf(command, "type") ?? "");

    private static string? ValueOf(FunctionCommand command, string parameter) =>
        Vocabulary.Commands[command.Name].Read(command.Arguments).LastOrDefault(entry => entry.Parameter?.Name == parameter).Value;

    private void Check(ScenarioCommand command)
    {
        switch (command)
        {
            case TextCommand text:
                CheckSpeaker(text);
                break;
            case TagCommand tag:
                Need(tag, nodes.Keys, tag.Name, "The stage has no");
                if (Vocabulary.Operations.TryGetValue(tag.Rest, out Signature? operation))
                    CheckArguments(tag, tag.Rest, operation, tag.Arguments, nodes.GetValueOrDefault(tag.Name));
                else
                    Tell(tag, $"A character cannot \"{tag.Rest}\".", tag.Rest, Vocabulary.Operations.Keys);

                break;
            case FunctionCommand function:
                CheckFunction(function);
                break;
            case ChoiceStartCommand { IsObjectChoice: true } choice:
                foreach (ChoiceCommand option in choice.Options)
                    Need(option, Places, option.Text, "The stage has no");

                break;
            case ChoiceCommand option:
                NeedPicture(option, option.AssetName);
                if (option.FlagName.Length > 0 && !ScenarioFlags.IsCondition(option.FlagName))
                    Tell(option, $"\"{option.FlagName}\" is no condition.");

                break;
            case ConditionCommand { Expression.Length: > 0 } branch when !ScenarioFlags.IsCondition(branch.Expression):
                Tell(branch, $"\"{branch.Expression}\" is no condition, so it never holds.");
                break;
            case CryptographStartCommand puzzle:
                NeedPicture(puzzle, puzzle.CryptographImagePath);
                NeedPicture(puzzle, puzzle.PartnerCryptographImagePath);
                puzzle.Hints.ForEach(hint => NeedPicture(puzzle, hint.ImagePath));
                break;
            case SetExpressionCommand { Expression.Length: > 0 } set when !ScenarioFlags.IsStatement(set.Expression):
                Tell(set, $"\"{set.Expression}\" sets no flag.");
                break;
        }
    }

    private IEnumerable<string> Places => nodes.Keys.Concat(objects.Keys);

    private void CheckSpeaker(TextCommand text)
    {
        bool isKnown = text.Speaker.Length == 0 || speakers.Count == 0 || speakers.Contains(text.Speaker);
        if (!isKnown)
            Tell(text, $"The story's list of speakers, the file \"canvas\", has no \"{text.Speaker}\".", text.Speaker, speakers);
    }

    private void CheckFunction(FunctionCommand command)
    {
        if (Vocabulary.Commands.TryGetValue(command.Name, out Signature? signature))
        {
            CanvasData.Node? node = command.Name == "canvas_add"
                ? NodeOf(command)
                : objects.GetValueOrDefault(command.Arguments.FirstOrDefault() ?? "");
            CheckArguments(command, command.Name, signature, command.Arguments, node);
            return;
        }

        // The parser has told of lines that belong to no block.
        if (command.Name is "{" or "}" || command.Name.StartsWith("else", StringComparison.Ordinal))
            return;

        string hint = command.Name.Contains(' ') ? " A line of text begins with its speaker in brackets, or with empty ones." : "";
        Tell(command, $"There is no command \"{command.Name}\".{hint}", command.Name, Vocabulary.Commands.Keys.Concat(Vocabulary.Keywords));
    }

    private void CheckArguments(
        ScenarioCommand command, string name, Signature signature, IReadOnlyList<string> arguments, CanvasData.Node? node)
    {
        foreach ((Parameter? parameter, string value) in signature.Read(arguments))
        {
            if (value.Length == 0)
                continue;

            if (parameter is null)
            {
                string key = value.Split(':')[0];
                Tell(command, $"\"{name}\" does not take \"{value}\".", key, signature.Keys);
                continue;
            }

            switch (parameter.Meaning)
            {
                case Meaning.Word when !parameter.Words.Contains(value, StringComparer.OrdinalIgnoreCase):
                    Tell(command, $"\"{value}\" is not one of {string.Join(", ", parameter.Words)}.", value, parameter.Words);
                    break;
                case Meaning.Number when !ScriptValue.TryNumber(value, out _):
                    Tell(command, $"\"{value}\" is no number.");
                    break;
                case Meaning.Seconds when !ScriptValue.TrySeconds(value, out _):
                    Tell(command, $"\"{value}\" is no number of seconds that could pass.");
                    break;
                case Meaning.Switch when !ScriptValue.TrySwitch(value, out _):
                    Tell(command, $"\"{value}\" is neither true nor false.");
                    break;
                case Meaning.File or Meaning.Motion when IsFile(parameter, value) && !ResourceProvider.Has(value):
                    Tell(command, $"The story has no file \"{value}\".");
                    break;
                case Meaning.Node:
                    Need(command, nodes.Keys, value, "The stage has no");
                    break;
                case Meaning.Object:
                    Need(command, objects.Keys, value, "The script puts nothing on the stage that is called");
                    break;
                case Meaning.Place:
                    Need(command, Places, value.Split('.')[0], "The stage has no");
                    break;
                case Meaning.Part when node is not null:
                    CheckPart(command, node, parameter.Name, value, signature);
                    break;
            }
        }
    }

    /// <summary>A figure's own motions have plain names.</summary>
    private static bool IsFile(Parameter parameter, string name) => parameter.Meaning is Meaning.File || name.AsSpan().ContainsAny('/', '.');

    private void CheckPart(ScenarioCommand command, CanvasData.Node node, string part, string value, Signature signature)
    {
        bool isText = false;
        node.ForEach(inner => isText |= inner is CanvasData.Text && inner.name == part);
        if (isText)
            return;

        OrderedDictionary<string, List<string>> parts = node.GetVars();
        if (parts.TryGetValue(part, out List<string>? values))
            Need(command, values, value, $"\"{node.id}\" has no {part}");
        else
            Tell(command, $"\"{node.id}\" has no {part}, so it cannot be \"{value}\".", part, parts.Keys.Concat(signature.Keys));
    }

    private void NeedPicture(ScenarioCommand command, string name)
    {
        if (name.Length > 0 && !StoryPicture.Has(name))
            Tell(command, $"The story has no file \"{name}\".");
    }

    private void Need(ScenarioCommand command, IEnumerable<string> names, string wanted, string complaint)
    {
        if (!names.Contains(wanted))
            Tell(command, $"{complaint} \"{wanted}\".", wanted, names);
    }

    private void Tell(ScenarioCommand command, string mistake, string wrong = "", IEnumerable<string>? names = null) =>
        mistakes.Add($"{file}:{command.Line}: {mistake}{(names is null ? "" : Suggestion.For(wrong, names))}");
}
