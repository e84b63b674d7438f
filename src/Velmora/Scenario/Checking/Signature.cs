namespace Velmora.Scenario.Checking;

/// <summary>
/// The arguments of a command, as in "=object x:number posID+place *": a name and what its value means. Those with "=" stand first
/// and have no key, those with "+" count only behind their key, and with "*" any other key is a variable of the object.
/// </summary>
internal sealed class Signature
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
            string meaning = item[(mark + 1)..];
            bool isKnown = Enum.TryParse(meaning, ignoreCase: true, out Meaning known);
            (item[mark] == '=' ? raw : keyed).Add(new Parameter(item[..mark], isKnown ? known : Meaning.Word)
            {
                Words = isKnown ? [] : meaning.Split('|'),
                HasPlace = item[mark] != '+',
            });
        }
    }

    /// <summary>The keys that the arguments can have.</summary>
    public IEnumerable<string> Keys => keyed.Select(parameter => parameter.Name);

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
                Parameter? named = keyed.Find(parameter => parameter.Name == key) ?? (hasParts ? new Parameter(key, Meaning.Part) : null);
                yield return (named, named is null ? argument : argument[(colon + 1)..].TrimStart().TrimStart('"'));
            }
            else
            {
                yield return (places.TryDequeue(out Parameter? next) ? next : null, argument);
            }
        }
    }
}
