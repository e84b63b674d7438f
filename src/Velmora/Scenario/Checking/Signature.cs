using System.Text.RegularExpressions;
using Velmora.Engine.Templates;
using Velmora.Scenario.Parsing;

namespace Velmora.Scenario.Checking;

/// <summary>
/// The arguments of a command, as in "=object x:number posID+place *": a name and what its value means. Those with "=" stand first
/// and have no key, those with "+" count only behind their key, and with "*" any other key is a variable of the object. Without one
/// that has a "!" behind its name the command does nothing.
/// </summary>
internal sealed partial class Signature
{
    private readonly List<Parameter> raw = [];
    private readonly List<Parameter> keyed = [];
    private readonly bool hasParts;

    public Signature(string text)
    {
        foreach (string item in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (item == "*")
            {
                hasParts = true;
                continue;
            }

            int mark = item.IndexOfAny([':', '+', '=']);
            string name = item[..mark];
            string meaning = item[(mark + 1)..];
            bool isKnown = Enum.TryParse(meaning, ignoreCase: true, out Meaning known);
            (item[mark] == '=' ? raw : keyed).Add(new Parameter(name.TrimEnd('!'), isKnown ? known : Meaning.Word)
            {
                Words = isKnown ? [] : meaning.Split('|'),
                HasPlace = item[mark] != '+',
                IsNeeded = name.EndsWith('!'),
            });
        }
    }

    /// <summary>The keys that the arguments can have.</summary>
    public IEnumerable<string> Keys => keyed.Select(parameter => parameter.Name);

    /// <summary>
    /// What is wrong with a line that the parser reads by itself. It knows an argument only when key and colon begin it, and passes
    /// over all others.
    /// </summary>
    public IEnumerable<string> FindMistakes(string name, IReadOnlyList<string> arguments)
    {
        if (FindQuote(arguments) is { } quote)
        {
            yield return quote;
            yield break;
        }

        foreach (string argument in arguments.Skip(raw.Count).Where(argument => !string.IsNullOrWhiteSpace(argument)))
        {
            if (keyed.Find(parameter => argument.StartsWith($"{parameter.Name}:", StringComparison.Ordinal)) is not { } known)
                yield return Refuse(name, argument, arguments);
            else if (argument[(known.Name.Length + 1)..].Trim() is not { Length: > 0 } value)
                yield return $"\"{argument.Trim()}\" has no value.";
            else if (known.FindMistake(value) is { } mistake)
                yield return mistake;
        }
    }

    /// <summary>A quote behind a key is a letter like any other: it is printed, and the next comma ends the argument.</summary>
    public string? FindQuote(IReadOnlyList<string> arguments) =>
        arguments.Skip(raw.Count).Select(argument => LateQuote().Match(argument)).FirstOrDefault(quote => quote.Success) is { } found
            ? $"Quotes stand around a whole argument, with its key: \"{found.Groups[1].Value}:…\""
            : null;

    /// <summary>What a command lacks to do anything; none when it has all that it needs.</summary>
    public Parameter? FindMissing(IReadOnlyList<string> arguments)
    {
        Parameter?[] given = [.. Read(arguments).Where(entry => entry.Value.Length > 0 || entry.Parameter?.CanBeEmpty == true).Select(entry => entry.Parameter)];
        return raw.Concat(keyed).FirstOrDefault(parameter => parameter.IsNeeded && !given.Contains(parameter));
    }

    /// <summary>What to say of an argument that a command does not know.</summary>
    public string Refuse(string name, string argument, IReadOnlyList<string> arguments)
    {
        // Half of the world writes 0,6.
        bool isFraction = raw.Count == 1 && arguments is [var whole, var part] && ScriptValue.TryInteger(whole, out _) && ScriptValue.TryInteger(part, out _);
        string hint = isFraction ? $" Numbers have a point: {arguments[0]}.{arguments[1].Trim()}" : Suggestion.For(argument.Split(':', '=')[0], Keys);

        // The colon of a text has made a key of what stands before it.
        if (hint.Length == 0 && argument.Contains(':') && keyed.FindLast(parameter => parameter is { Meaning: Meaning.Text, HasPlace: true }) is { } text)
            hint = $" A text with a colon wants a key of its own: \"{text.Name}:{argument}\"";

        return $"\"{name}\" does not take \"{argument}\".{hint}";
    }

    /// <summary>Finds out what each argument stands for. One that the command does not know comes without a parameter.</summary>
    public IEnumerable<(Parameter? Parameter, string Value)> Read(IReadOnlyList<string> arguments)
    {
        var places = new Queue<Parameter>(keyed.Where(parameter => parameter.HasPlace));
        for (int i = 0; i < arguments.Count; i++)
        {
            string argument = arguments[i];
            int colon = argument.IndexOf(':');
            if (i < raw.Count)
            {
                yield return (raw[i], argument);
            }
            else if (colon > 0 && (hasParts || keyed.Count > 0))
            {
                string key = argument[..colon].TrimEnd().TrimEnd('"');
                string value = argument[(colon + 1)..].TrimStart().TrimStart('"');
                Parameter? named = keyed.Find(parameter => parameter.Name == key) ?? (hasParts ? new Parameter(key, Meaning.Part) : null);
                yield return named is not null && (value.Length > 0 || named.CanBeEmpty) ? (named, value) : (null, argument);
            }
            else
            {
                yield return (places.TryDequeue(out Parameter? next) ? next : null, argument);
            }
        }
    }

    [GeneratedRegex(@"^\s*(\w+)\s*:\s*""")]
    private static partial Regex LateQuote();
}
