using Velmora.Data.Resources;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Modules.Scenery;
using Velmora.Scenario.Parsing;
using Velmora.Stage.Armatures;
using Velmora.Stage.Layout;

namespace Velmora.Scenario.Checking;

// What stands in the brackets behind a command or a character's operation.
internal sealed partial class ChapterCheck
{
    /// <summary>Who writes more thinks of parts of a hundred.</summary>
    private const float HugeScale = 50;

    /// <summary>The lip-sync files that were looked into. Every other line of a chapter names one of a few.</summary>
    private readonly HashSet<string> lips = new(StringComparer.Ordinal);

    private void CheckFunction(FunctionCommand command)
    {
        if (Vocabulary.Commands.TryGetValue(command.Name, out Signature? signature))
        {
            CanvasData.Node? node = command.Name == "canvas_add"
                ? NodeOf(command)
                : objects.GetValueOrDefault(command.Arguments.FirstOrDefault() ?? "");
            CheckArguments(command, command.Name, signature, command.Arguments, node);
            if (command is { Name: "background_set_var", Arguments: [{ Length: > 0 } variable, ..] } && backgroundVariables.Value.Count > 0)
                Need(command, backgroundVariables.Value, variable, "No background of this chapter has a variable");

            if (command is { Name: "quake", Arguments.Count: 1 or 2 })
                Tell(command, "A \"quake\" wants all three of its values, or none: seconds, v or h, and how far.");

            if (command is { Name: "flash", Arguments: [""] })
                Tell(command, "\"flash()\" is cyan: without brackets it is white.");

            if (command.Name == "camera_move" && ScriptValue.TryNumber(ValueOf(command, "scale"), out float scale) && scale is 0 or >= HugeScale)
                Tell(command, $"With a scale of {scale} nobody sees anything: 1 is the usual size.");

            return;
        }

        // The parser has told of lines that belong to no block.
        if (command.Name is "{" or "}" || command.Name.StartsWith("else", StringComparison.Ordinal))
            return;

        if (command.Name.Contains('('))
        {
            Tell(command, $"The bracket in \"{command.Name}\" is never closed.");
            return;
        }

        string[] known = [.. Vocabulary.Commands.Keys, .. Vocabulary.Keywords.Keys];
        if (command.Name.Split(' ', 2) is [var first, var rest] && known.Contains(first) && (rest.Contains('=') || !rest.Contains(' ')))
        {
            Tell(command, $"\"{first}\" wants brackets: {first}({rest})");
            return;
        }

        string hint = command.Name.AsSpan().ContainsAny(' ', '"') ? " A line of text begins with its speaker in brackets, or with empty ones." : "";
        Tell(command, $"There is no command \"{command.Name}\".{hint}", command.Name, known);
    }

    private void CheckArguments(
        ScenarioCommand command, string name, Signature signature, IReadOnlyList<string> arguments, CanvasData.Node? node)
    {
        if (signature.FindQuote(arguments) is { } quote)
        {
            Tell(command, quote);
            return;
        }

        if (signature.FindMissing(arguments) is { } missing)
            Tell(command, $"\"{name}\" does nothing without its {missing.Name}.");

        HashSet<Parameter> given = [];
        foreach ((Parameter? parameter, string value) in signature.Read(arguments))
        {
            if (parameter is not null && !given.Add(parameter))
                Tell(command, $"\"{name}\" has two values for its {parameter.Name}, and \"{value.Trim()}\" counts.{(parameter.Meaning == Meaning.Text ? " A text with a comma wants quotes around it." : "")}");

            if (value.Length == 0)
                continue;

            if (parameter is null)
            {
                Tell(command, signature.Refuse(name, value, arguments));
                continue;
            }

            if (parameter.FindMistake(value) is { } mistake)
                Tell(command, mistake + HintAtKey(signature, value, node?.GetVars() ?? []));

            switch (parameter.Meaning)
            {
                case Meaning.Sound:
                    CheckSound(command, value);
                    break;
                case Meaning.Lips:
                    CheckLips(command, node, value);
                    break;
                case Meaning.Motion:
                    CheckMotion(command, node, value);
                    break;
                case Meaning.Node:
                    Need(command, nodes.Keys, value, "The stage has no");
                    break;
                case Meaning.Object:
                    Need(command, objects.Keys, value, "The script puts nothing on the stage that is called");
                    break;
                case Meaning.Place:
                    Need(command, Places, value.Split('.')[0], "The stage has no");
                    if (value.Split('.', 2) is [var host, var part])
                        CheckPlaceAtPart(command, host, part);

                    break;
                case Meaning.Part when node is not null:
                    CheckPart(command, node, parameter.Name, value, signature);
                    break;
                case Meaning.Variable when node is not null && arguments.ElementAtOrDefault(1) is { Length: > 0 } look:
                    CheckPart(command, node, value, look, signature);
                    break;
            }
        }
    }

    /// <summary>Who is put at a part that is not there stands at the place of the whole, or in the corner.</summary>
    private void CheckPlaceAtPart(ScenarioCommand command, string host, string part)
    {
        string[] backgrounds = [.. commands.OfType<FunctionCommand>().Where(other => other.Name == "background").SelectMany(other => other.Arguments.Take(1)).Where(name => name.Length > 0)];

        // One name can stand for several things in turn.
        CanvasData.Node?[] onStage =
        [
            .. host == BackgroundModule.ObjectName ? backgrounds.Select(name => nodes.GetValueOrDefault(name)) : [],
            .. objects.Where(thing => thing.Key == host).Select(thing => thing.Value),
            .. commands.OfType<TagCommand>().Where(tag => tag.Name == host && tag.Rest == "enter").Select(_ => nodes.GetValueOrDefault(host)),
        ];
        CanvasData.Node?[] wholes = onStage.Length > 0 || host == BackgroundModule.ObjectName ? onStage : [nodes.GetValueOrDefault(host)];
        if (onStage.Length == 0 && backgrounds.Contains(host))
        {
            Tell(command, $"The background goes by another name here: posID:{BackgroundModule.ObjectName}.{part}");
        }
        else if (wholes.All(whole => whole is not null))
        {
            HashSet<string> parts = new(StringComparer.Ordinal);
            Array.ForEach(wholes, whole => whole!.ForEach(inner => parts.Add(inner.id)));
            Need(command, parts, part, $"\"{host}\" has no part");
        }
    }

    /// <summary>What to say of a value that lacks its key, or has it with another sign than a colon.</summary>
    private string HintAtKey(Signature signature, string value, OrderedDictionary<string, List<string>> parts)
    {
        string? meant = value.Split('=', 2) is [var key, var word] && signature.Keys.Contains(key) ? $"{key}:{word}"
            : !signature.Keys.Contains("posID") ? null
            : parts.FirstOrDefault(part => part.Value.Contains(value)).Key is { } owner ? $"{owner}:{value}"
            : Places.Contains(value) ? $"posID:{value}"
            : null;
        return meant is null ? "" : $" Did you mean '{meant}'?";
    }

    private void CheckSound(ScenarioCommand command, string name)
    {
        if (!files.Has(name))
            Tell(command, files.Miss(name));
        else if (files.FindSoundMistake(name) is { } mistake)
            Tell(command, $"\"{name}\" {mistake}");
    }

    private void CheckLips(ScenarioCommand command, CanvasData.Node? node, string name)
    {
        if (!files.Has(name))
            Tell(command, files.Miss(name));
        else if (lips.Add(name) && LipSync.ReadHead(ResourceProvider.LoadBytes(name)) is null)
            Tell(command, $"\"{name}\" is no lip-sync file.");

        if (node is not null && figures.MotionsOf(node).ToArray() is { Length: > 0 } motions && !motions.Contains(LipSync.Open))
            Tell(command, $"\"{node.id}\" has no motion \"{LipSync.Open}\", so its lips stay as they are.");
    }

    /// <summary>Which background shows at a line depends on the way there, so what any of them has will do.</summary>
    private HashSet<string> FindBackgroundVariables()
    {
        HashSet<string> variables = new(StringComparer.Ordinal);
        foreach (FunctionCommand background in commands.OfType<FunctionCommand>().Where(command => command.Name == "background"))
        {
            nodes.GetValueOrDefault(background.Arguments.FirstOrDefault(""))?.ForEach(part =>
            {
                if (part is CanvasData.Variants or CanvasData.Text)
                    variables.Add(part.name);
            });
        }

        return variables;
    }

    /// <summary>A figure's own motions have plain names; all others are files with curves.</summary>
    private void CheckMotion(ScenarioCommand command, CanvasData.Node? node, string name)
    {
        if (files.Has(name))
            StageCheck.ReadCurves(name);
        else if (name.AsSpan().ContainsAny('/', '.'))
            Tell(command, files.Miss(name));
        else if (node is not null)
            Need(command, figures.MotionsOf(node), name, $"\"{node.id}\" has no motion");
        else
            Need(command, nodes.Values.SelectMany(figures.MotionsOf), name, "No figure has a motion");
    }

    private void CheckPart(ScenarioCommand command, CanvasData.Node node, string part, string value, Signature signature)
    {
        bool isText = false;
        node.ForEach(inner => isText |= inner is CanvasData.Text && inner.name == part);
        if (isText)
            return;

        OrderedDictionary<string, List<string>> parts = node.GetVars();
        List<string>? values = parts.GetValueOrDefault(part);
        if (values is not null && (Vocabulary.Nothing.Contains(value) || values.Contains(value)))
            return;

        string hint = HintAtKey(signature, value, parts);
        if (values is null)
            Tell(command, $"\"{node.id}\" has no {part}, so it cannot be \"{value}\".{hint}", part, hint.Length > 0 ? null : [.. parts.Keys, .. signature.Keys.Where(key => key != part)]);
        else
            Tell(command, $"\"{node.id}\" has no {part} \"{value}\".{hint}", value, hint.Length > 0 ? null : values);
    }
}
