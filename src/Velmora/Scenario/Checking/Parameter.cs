using Velmora.Engine.Templates;
using Velmora.Scenario.Parsing;

namespace Velmora.Scenario.Checking;

/// <summary>What a value in a script stands for.</summary>
internal enum Meaning
{
    /// <summary>Anything.</summary>
    Text,

    /// <summary>One of the words that are listed.</summary>
    Word,
    Number,

    /// <summary>A number that is never below 0.</summary>
    Count,

    /// <summary>A part of a colour, from 0 to 1.</summary>
    Share,

    /// <summary>A time that somebody may wait for.</summary>
    Seconds,
    Switch,
    Sound,

    /// <summary>A file that moves a figure's lips.</summary>
    Lips,

    /// <summary>A file with curves, or a motion that a figure knows.</summary>
    Motion,

    /// <summary>Something that the stage layout describes.</summary>
    Node,

    /// <summary>Something that the script has put on the stage.</summary>
    Object,

    /// <summary>Any of the two, to stand or to look at.</summary>
    Place,

    /// <summary>What a variable of the object says, such as its face.</summary>
    Part,

    /// <summary>The name of such a variable, behind which stands what it says.</summary>
    Variable,
}

/// <summary>An argument of a command: its name, and what its value means.</summary>
internal sealed record Parameter(string Name, Meaning Meaning)
{
    /// <summary>Five minutes. A slow cloud may take them, but who writes more seconds thinks of thousandths.</summary>
    public const int LongTime = 300;

    public string[] Words { get; init; } = [];

    /// <summary>False for one that counts only behind its key.</summary>
    public bool HasPlace { get; init; } = true;

    /// <summary>The command does nothing without it.</summary>
    public bool IsNeeded { get; init; }

    /// <summary>Empty brackets switch something on, an empty part is taken off, and an empty motion ends the one before.</summary>
    public bool CanBeEmpty => Meaning is Meaning.Text or Meaning.Part or Meaning.Switch or Meaning.Motion;

    /// <summary>Why a value cannot be what the parameter wants, as far as that can be said without the story.</summary>
    public string? FindMistake(string value) => Meaning switch
    {
        Meaning.Word when !Words.Contains(value, StringComparer.OrdinalIgnoreCase) =>
            $"\"{value}\" is not one of {string.Join(", ", Words)}.{Suggestion.For(value, Words)}",
        Meaning.Number when !ScriptValue.TryNumber(value, out _) => $"\"{value}\" is no number.",
        Meaning.Count when !ScriptValue.TryInteger(value, out int count) || count < 0 => $"\"{value}\" is no whole number from 0 on.",
        Meaning.Share when !ScriptValue.TryNumber(value, out float share) || share is < 0 or > 1 => $"\"{value}\" is no number from 0 to 1.",
        Meaning.Seconds when !ScriptValue.TrySeconds(value, out _) => $"\"{value}\" is no number of seconds that could pass.",
        Meaning.Seconds when ScriptValue.TrySeconds(value, out float seconds) && seconds >= LongTime => $"\"{value}\" are seconds, which is very long.",
        Meaning.Switch when !ScriptValue.TrySwitch(value, out _) => $"\"{value}\" is neither true nor false.",
        _ => null,
    };
}
