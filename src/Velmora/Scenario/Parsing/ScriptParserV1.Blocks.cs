/*
 * Reads the constructs that own lines below them: "if" chains, choices and cryptographs.
 * ParseKeyword calls a handler while the context stands on the keyword's line; the handler leaves
 * it on the last line it took, so the caller's next step lands behind the construct. Bodies go
 * through ParseBody, which hands each line to ParseLine, and that may come back here for a nested
 * construct. The context's Choice and Cryptograph name the innermost open one; their parsers set
 * them before the block and put the outer one back behind it, which is how restarts and hints find
 * their owner.
 */
using System.Text.RegularExpressions;
using Velmora.Engine.Templates;
using Velmora.Scenario.Commands.Blocks;

namespace Velmora.Scenario.Parsing;

// Blocks lie flat in the command list: the opening command, each branch or option with its body behind it, the end.
public static partial class ScriptParserV1
{
    /// <summary>Deeper nesting is refused before it can fill the stack.</summary>
    private const int MaxDepth = 100;

    /// <summary>What can stand behind an option: its price, its condition and its picture.</summary>
    private static readonly string[] OptionMarks = ["@if", "@cnd", "@asset"];

    private static void ParseConditions(ParseContext context, ScriptArguments arguments)
    {
        // The end is made first because the start and the branches refer to it, but it is added
        // last, behind the bodies, and so gets the highest number of the chain.
        var end = new ConditionEndCommand { EndScreenClear = arguments.Switch("endScreenClear:") };
        var start = new ConditionStartCommand { ConditionEnd = end };
        ConditionCommand branch = ReadBranch(arguments, end, always: "");
        context.Add(start);
        if (branch is { Expression: "", Character: "" })
            context.Warn("an \"if\" without \"exp:\" and \"character:\" always holds");

        while (true)
        {
            start.Conditions.Add(branch);
            context.Add(branch);

            // Without a block the chain stops at once, so an "else" below is not taken here and
            // reaches CreateCommand as a stray line.
            if (!ParseBody(context))
            {
                context.Warn("a condition without a block decides nothing: the line below always runs");
                break;
            }

            // Only blank lines may stand in front of the "else". A "//" line is still in the
            // source at this point and ends the chain.
            if (!context.MoveToElse())
                break;

            // The name is thrown away, so a word that merely begins with "else" continues the
            // chain too.
            List<string> elseArguments = [];
            SplitNameAndArguments(context.CurrentLine, out _, elseArguments);
            context.Check("else", elseArguments);
            branch = ReadBranch(context.Read(elseArguments), end, always: "1");
        }

        context.Add(end);
    }

    /// <summary>
    /// "always" is used only when both values are empty: a bare "else" gets the expression "1",
    /// while "else(character:x)" keeps an empty expression and the character "x".
    /// </summary>
    private static ConditionCommand ReadBranch(ScriptArguments arguments, ConditionEndCommand end, string always)
    {
        string expression = arguments.Text("exp:");
        string character = arguments.Text("character:");

        return new ConditionCommand
        {
            Expression = expression.Length + character.Length == 0 ? always : expression,
            Character = character,
            End = end,
        };
    }

    private static void ParseChoice(ParseContext context, ScriptArguments arguments)
    {
        // Checked before anything is added, so a choice that is left out uses up no number. The
        // "{" has to be alone on the very next line; a blank line between counts as no block.
        if (!context.NextOpensBlock)
        {
            context.Warn("a \"choice\" without a block is left out");
            return;
        }

        bool noSync = arguments.Switch("noSync:");
        var end = new ChoiceEndCommand { Clear = arguments.Switch("endScreenClear:"), NoSync = noSync };
        var start = new ChoiceStartCommand
        {
            End = end,
            IsObjectChoice = arguments.Values("type:").Contains("objects"),
            AnswerCharaId = arguments.Text("ans:"),
            UseBackground = arguments.Switch("useBG:"),
            TimeLimit = arguments.Integer("timeLimit:"),
            LifeNum = arguments.Integer("lifeNum:"),
            SaveSelection = arguments.Switch("saveSelection:"),
            NoSync = noSync,
        };
        ChoiceStartCommand? outer = context.Choice;

        // Has to be set before the options are read: ReadOption looks at it to decide whether the
        // text is translated, and a "choice_restart" in a body refers to it.
        context.Choice = start;
        context.Add(start);
        int opening = context.OpenBlock();
        // Each line up to the "}" is one option, and ParseBody takes the block below it, if there
        // is one. Option A with one command in its body, then option B, give the order start, A,
        // command, B, end.
        while (context.MoveNextInBlock(opening))
        {
            ChoiceCommand option = ReadOption(context, end);
            start.Options.Add(option);
            context.Add(option);
            ParseBody(context);
        }

        if (start.Options.Count == 0)
            context.Warn("a \"choice\" without options is passed over", opening);

        context.Choice = outer;
        context.Add(end);
    }

    private static ChoiceCommand ReadOption(ParseContext context, ChoiceEndCommand end)
    {
        string line = context.CurrentLine;
        if (line.Length == 0 || line.StartsWith("//", StringComparison.Ordinal))
            context.Warn("a blank line or a comment between options is an option itself");

        if (Array.Find(OptionMarks, mark => line.Contains($"{mark}()", StringComparison.Ordinal)) is { } empty)
            context.Warn($"\"{empty}()\" has no value");

        (line, string productKey) = ExtractOptionTag(line, OptionMarks[0]);
        (line, string flagName) = ExtractOptionTag(line, OptionMarks[1]);
        (line, string assetName) = ExtractOptionTag(line, OptionMarks[2]);

        line = line.Trim();
        CheckOption(context, line);
        return new ChoiceCommand
        {
            Text = context.Choice is { IsObjectChoice: true } ? line : context.Translate(line),
            ProductKey = productKey,
            FlagName = flagName,
            AssetName = assetName,
            End = end,
        };
    }

    /// <summary>Tells of what was not meant to be printed on the option's button.</summary>
    private static void CheckOption(ParseContext context, string line)
    {
        if (line.EndsWith('{'))
            context.Warn("\"{\" belongs to the option here: a block begins with one on a line of its own");

        Match mark = OptionMark().Match(line);
        string name = mark.Groups[1].Value;
        if (OptionMarks.Contains(name))
            context.Warn($"\"{name}\" is printed on the option, for it wants brackets behind it");
        else if (mark.Groups[2].Length > 0)
            context.Warn($"\"{name}\" is printed on the option, which does not know it.{Suggestion.For(name, OptionMarks)}");
    }

    /// <summary>
    /// Outside a choice the command is still added, with a null ChoiceStart, so the numbers behind
    /// it do not shift.
    /// </summary>
    private static void AddChoiceRestart(ParseContext context, ScriptArguments arguments)
    {
        if (context.Choice is null)
            context.Warn("\"choice_restart\" stands outside any choice and does nothing");

        context.Add(new ChoiceRestartCommand { ChoiceStart = context.Choice, NoSync = arguments.Switch("noSync:") });
    }

    private static void ParseCryptograph(ParseContext context, ScriptArguments arguments)
    {
        if (!context.NextOpensBlock)
        {
            context.Warn("a \"cryptograph\" without a block is left out");
            return;
        }

        var end = new CryptographEndCommand { Clear = arguments.Switch("endScreenClear:") };
        var start = new CryptographStartCommand
        {
            CryptographEnd = end,
            CryptanalysisCharacter = arguments.Text("chara:"),
            CryptographImagePath = arguments.Text("path:"),
            PartnerCryptographImagePath = arguments.Text("partner_path:"),
            DialLockData = arguments.Items("dial_lock_data:"),
            DialLockCode = arguments.Items("dial_lock_code:"),
            TimeLimit = arguments.Integer("time_limit:"),
            LifeNum = arguments.Integer("life_num:"),
            SoloPlay = arguments.Switch("solo_play:"),
        };
        CryptographStartCommand? outer = context.Cryptograph;
        // Except leaves the code values that the dials do not offer: a code of 1, 9 against data
        // of 1, 2, 3 leaves 9. This only warns; the puzzle is added all the same.
        if (start.DialLockCode.Count != CryptographStartCommand.DialCount || start.DialLockCode.Except(start.DialLockData).Any())
            context.Warn($"nobody can open this \"cryptograph\": its code needs {CryptographStartCommand.DialCount} values of the dials");

        context.Cryptograph = start;
        context.Add(start);
        // The block was checked above, so the result is not needed. Hints in the body are put into
        // the start command during this call, which is complete only afterwards.
        ParseBody(context);

        context.Cryptograph = outer;
        context.Add(end);
    }

    /// <summary>
    /// A hint goes into the puzzle's own list and not through context.Add, so it gets neither a
    /// number nor a line.
    /// </summary>
    private static void AddHint(ParseContext context, ScriptArguments arguments)
    {
        if (context.Cryptograph is null)
        {
            context.Warn("a \"cryptograph_hint\" outside any cryptograph is left out");
            return;
        }

        if (arguments.Text("text:").Length + arguments.Text("path:").Length == 0)
            context.Warn("a \"cryptograph_hint\" without \"text:\" and \"path:\" tells nothing");

        // Other words are skipped and the last of the two known ones wins; with neither, the hint
        // is a plain one.
        bool isAnswer = arguments.Values("type:").LastOrDefault(type => type is "hint" or "answer") == "answer";

        context.Cryptograph.Hints.Add(new CryptographHintCommand
        {
            Type = isAnswer ? CryptographHintCommand.HintType.Answer : CryptographHintCommand.HintType.Hint,
            Text = context.Translate(arguments.Text("text:")),
            ImagePath = arguments.Text("path:"),
            Key = arguments.Text("key:"),
        });
    }

    private static void AddCryptographRestart(ParseContext context)
    {
        if (context.Cryptograph is null)
            context.Warn("\"cryptograph_back\" stands outside any cryptograph and does nothing");

        context.Add(new CryptographRestartCommand { CryptographStart = context.Cryptograph });
    }

    /// <summary>Parses the "{ … }" that follows the current line; false when there is none.</summary>
    private static bool ParseBody(ParseContext context)
    {
        if (!context.NextOpensBlock)
            return false;

        // ParseLine does not catch this exception, so it ends the reading in Parse. Depth counts
        // bodies only; the braces around a choice's options do not add to it.
        if (context.Depth == MaxDepth)
            throw context.Error($"blocks are nested more than {MaxDepth} deep");

        context.Depth++;
        int opening = context.OpenBlock();
        while (context.MoveNextInBlock(opening))
            ParseLine(context);

        context.Depth--;
        return true;
    }

    [GeneratedRegex(@"(@\w+)\s*(\(?)")]
    private static partial Regex OptionMark();
}
