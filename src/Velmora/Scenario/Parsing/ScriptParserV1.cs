/*
 * Walks through a script line by line and builds the flat list of commands. Parse sets up the
 * ScriptSource and the ParseContext that the handlers share; ParseCommands sorts a line by its
 * first character into spoken text, tag or keyword; ParseKeyword sends keywords with blocks to
 * their own parsers and most others to CreateCommand. A handler may move the context over further
 * lines, so the loop in Parse goes on from the last one taken. Unreadable lines are collected as
 * problems, and Parse throws the first of them only when the reading is over.
 */
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Events;
using Velmora.Wire;

namespace Velmora.Scenario.Parsing;

/// <summary>
/// Turns the text of a chapter script into its numbered commands. Saves hold command ids, so what becomes a command never
/// changes, odd as it may be: the parser says a warning instead.
/// </summary>
public static partial class ScriptParserV1
{
    /// <param name="text">The whole script.</param>
    /// <param name="file">Names the script in messages.</param>
    /// <param name="translation">What the player reads in place of the script's own texts; none for these themselves.</param>
    /// <exception cref="ScriptException">The script holds a line that cannot be read.</exception>
    public static List<ScenarioCommand> Parse(string text, string file = "script", StoryTexts? translation = null)
    {
        var source = new ScriptSource(file, text);
        var context = new ParseContext(source, translation);
        if (source.OpenComment is { } line)
            Log.Mistake($"{file}:{line}: this comment is never closed, so nothing behind it is read");

        try
        {
            // Splitting gives at least one line even for an empty script, so the line at index 0
            // can be parsed before the first move.
            do
                ParseLine(context);
            while (context.MoveNext());
        }
        catch (ScriptException problem)
        {
            // Reached when the reading has to stop, as for blocks nested too deep; an ordinary bad
            // line was already recorded by ParseLine. Joining the list keeps earlier problems in
            // front of it.
            context.Problems.Add(problem);
        }

        if (context.Problems is not [var first, .. var others])
        {
            if (context.Commands.Count == 0)
                Log.Mistake($"{file}: the script has no line, so its chapter is over at once");

            return context.Commands;
        }

        // One exception carries one problem, so the others are logged before the first is thrown.
        others.ForEach(problem => Log.Error(problem.Message));
        first.Commands = context.Commands;
        throw first;
    }

    /// <summary>Parses the current line and the block that belongs to it. Behind a line that cannot be read, it goes on with the next.</summary>
    private static void ParseLine(ParseContext context)
    {
        try
        {
            ParseCommands(context);
        }
        catch (FormatException problem)
        {
            // Fail reports the line where the context stands now, which may lie below the one this
            // call began with: for a broken "else" it is the line of the "else", not of its "if".
            context.Fail(problem.Message);
        }
    }

    private static void ParseCommands(ParseContext context)
    {
        string line = RemoveLineComment(context.CurrentLine).TrimEnd();
        if (line.Length == 0)
            return;

        bool isTag = line[0] == '@';
        // In a tag the search for "(" begins at the blank behind the name, elsewhere at 0. So
        // "open" can be 0 only for a line that begins with a bracket, which is a text line.
        int nameEnd = isTag ? line.IndexOf(' ') : 0;
        if (nameEnd < 0)
        {
            context.Warn($"\"{line}\" is left out: a name wants a blank and an operation behind it");
            return;
        }

        int open = line.IndexOf('(', nameEnd);
        if (open == 0)
        {
            ParseText(context, line);
            return;
        }

        List<string> arguments = [];

        // The arguments come from the whole line, so that a "//" in an address does not cut them.
        if (open > 0)
            SplitNameAndArguments(context.CurrentLine, out line, arguments);

        if (!isTag)
            ParseKeyword(context, line, arguments);
        else if (line.Length > nameEnd)
            context.Add(new TagCommand { Name = line[1..nameEnd], Rest = line[(nameEnd + 1)..], Arguments = arguments });
        else
            throw new FormatException("a bracket stands where the operation should be");
    }

    private static void ParseKeyword(ParseContext context, string name, List<string> arguments)
    {
        ScriptArguments keyed = context.Read(arguments);
        context.Check(name, arguments);

        switch (name)
        {
            case "if":
                ParseConditions(context, keyed);
                break;
            case "choice":
                ParseChoice(context, keyed);
                break;
            case "choice_restart":
                AddChoiceRestart(context, keyed);
                break;
            case "cryptograph":
                ParseCryptograph(context, keyed);
                break;
            case "cryptograph_hint":
                AddHint(context, keyed);
                break;
            case "cryptograph_back":
                AddCryptographRestart(context);
                break;
            // CreateCommand counts on this case when it takes the first argument of
            // "set_expression" as not null.
            case "set_expression" when arguments.Count == 0:
                context.Warn("\"set_expression\" without a statement is left out");
                break;
            default:
                context.Add(CreateCommand(context, name, arguments, keyed));
                break;
        }
    }

    private static EventCommand CreateCommand(ParseContext context, string name, List<string> arguments, ScriptArguments keyed)
    {
        // Null for a name without brackets, but an empty string for "()", since SplitArguments
        // adds one piece even for an empty text.
        string? first = arguments.Count > 0 ? arguments[0] : null;

        switch (name)
        {
            case "wait":
                if (!ScriptValue.TrySeconds(first, out float seconds))
                    context.Warn("a \"wait\" without a number does not wait");

                return new WaitCommand { Seconds = seconds };
            case "wait_input":
                return new WaitCommand { WaitForInput = true };
            case "wait_sync":
                return new WaitSyncCommand();
            case "check_point":
                return new CheckPointCommand(first);
            case "game_over":
                return new GameOverCommand(keyed.Text("revert:"), keyed.Text("skip:"), context.Translate(keyed.Text("text:")));
            case "clear":
                return new ClearCommand();
            // A key stays as it is: of "title:Hello" only "Hello" is translated. Functions that
            // fall through to the end of this method keep their arguments untranslated.
            case "popup":
                return new FunctionCommand { Name = name, Arguments = arguments.ConvertAll(argument => TranslateArgument(context, argument)) };
            case "hide_timer":
                return new TimerShowCommand { Show = false };
            // Without a product key the guard fails, and the line becomes a FunctionCommand named
            // "purchase" at the end.
            case "purchase" when first is { Length: > 0 }:
                return new PurchaseCommand { ProductKey = first };
            case "set_expression":
                return new SetExpressionCommand { Expression = first! };
            case "reset_expression":
                return new ResetExpressionCommand
                {
                    Choice = keyed.Switch("choice:"),
                    Cryptograph = keyed.Switch("cryptograph:"),
                    CharacterBranch = keyed.Switch("characterBranch:"),
                };
            case "timing_QTE":
                return new TimingQteCommand
                {
                    PointInterval = keyed.Number("pointInterval:"),
                    SuccessRange = keyed.Number("successRange:"),
                    SuccessAngle = keyed.Number("successAngle:"),
                    BeamPath = keyed.Text("path:"),
                    TargetPath = keyed.Text("target:"),
                    SoloPlay = keyed.Switch("solo_play:"),
                };
            case "barrage_QTE":
                return new BarrageQteCommand
                {
                    TargetCount = keyed.LenientInteger("targetCount:"),
                    TimeLimit = keyed.LenientInteger("timeLimit:"),
                    WheelPath = keyed.Text("path:"),
                };
        }

        // A brace arrives here when no construct took it, such as a "{" below a "wait". It still
        // becomes a command and takes a number.
        if (name is "{" or "}" || name.StartsWith("else", StringComparison.Ordinal))
            context.Warn($"\"{name}\" belongs to no block: the lines around it always run");

        return new FunctionCommand { Name = name, Arguments = arguments };
    }
}
