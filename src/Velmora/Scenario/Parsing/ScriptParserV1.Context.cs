using Velmora.Scenario.Checking;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Wire;

namespace Velmora.Scenario.Parsing;

public static partial class ScriptParserV1
{
    /// <summary>Where one parse stands.</summary>
    private sealed class ParseContext(ScriptSource source, StoryTexts? translation)
    {
        /// <summary>Index of the line that is being parsed; blocks move it to the last line they took.</summary>
        public int Index { get; private set; }

        public string CurrentLine => source.Lines[Index];

        public List<ScenarioCommand> Commands { get; } = [];

        /// <summary>Why the script cannot be played; the rest of it is read nevertheless, so that the author hears of everything at once.</summary>
        public List<ScriptException> Problems { get; } = [];

        /// <summary>The innermost choice that is still open.</summary>
        public ChoiceStartCommand? Choice { get; set; }

        /// <summary>The innermost dial-lock puzzle that is still open.</summary>
        public CryptographStartCommand? Cryptograph { get; set; }

        /// <summary>Number of bodies around the current line.</summary>
        public int Depth { get; set; }

        public bool NextOpensBlock => Index + 1 < source.Lines.Length && source.Lines[Index + 1] == "{";

        public bool MoveNext()
        {
            if (Index + 1 >= source.Lines.Length)
                return false;

            Index++;
            return true;
        }

        /// <summary>Moves onto the "{" of the next line and returns its index.</summary>
        public int OpenBlock() => ++Index;

        /// <summary>Moves on inside a block; false once its "}" is reached, or the script ends before it.</summary>
        public bool MoveNextInBlock(int opening)
        {
            if (MoveNext())
                return CurrentLine != "}";

            Warn("this block is never closed", opening);
            return false;
        }

        /// <summary>Moves over blank lines to an "else" line that continues the chain; stays where it is without one.</summary>
        public bool MoveToElse()
        {
            int next = Index + 1;
            while (next < source.Lines.Length && source.Lines[next].Length == 0)
                next++;

            if (next == source.Lines.Length || !source.Lines[next].StartsWith("else", StringComparison.Ordinal))
                return false;

            Index = next;
            return true;
        }

        /// <summary>Gives a command the next number, and the place of the current line.</summary>
        public void Add(ScenarioCommand command)
        {
            Commands.Add(command);
            command.Id = Commands.Count;
            command.Line = source.NumberOf(Index);
        }

        /// <summary>A text as the player is to read it. One whose translation was forgotten stays in its own language.</summary>
        public string Translate(string text, string? speaker = null)
        {
            text = StoryTexts.BreakLines(text);
            if (translation is null || string.IsNullOrWhiteSpace(text))
                return text;

            if (translation.Find(text, speaker) is { } translated)
                return translated;

            Warn($"{StoryTexts.FileName} has no translation of \"{StoryTexts.KeyOf(text, speaker)}\"");
            return text;
        }

        public ScriptArguments Read(List<string> arguments) => new(arguments, Fail);

        /// <summary>Tells of arguments that would be passed over.</summary>
        public void Check(string keyword, IReadOnlyList<string> arguments)
        {
            if (!Vocabulary.Keywords.TryGetValue(keyword, out Signature? signature))
                return;

            foreach (string mistake in signature.FindMistakes(keyword, arguments))
                Warn(mistake);
        }

        public void Fail(string problem) => Problems.Add(Error(problem));

        public void Warn(string message, int? line = null) =>
            Log.Mistake($"{source.File}:{source.NumberOf(line ?? Index)}: {message}");

        public ScriptException Error(string problem) => new(source.File, source.NumberOf(Index), problem);
    }
}
