using System.Text.Json;
using Velmora.Engine.Templates;
using Velmora.LocalServer.Stories;

namespace Velmora.Tools.StoryPackages;

/// <summary>The data file that an author can put beside a story, as the server reads it.</summary>
/// <param name="Path">Where it lies, or would lie.</param>
/// <param name="Rules">What it says; none when it cannot be read.</param>
internal sealed record DataFile(string Path, StoryRules? Rules)
{
    public bool IsForTwo => Rules?.Players == 2;

    /// <summary>What players read of it. A word in capitals is the key of a text that the game has in all its languages.</summary>
    public IEnumerable<string> Texts => Rules is null
        ? []
        : Rules.Endings.SelectMany(ending => new[] { ending.Title, ending.Detail }).Prepend(Rules.About)
            .Where(text => text.Any(letter => char.IsLower(letter) || letter > 0x7F));

    /// <param name="path">Where the file lies.</param>
    /// <param name="tell">Hears of a mistake in it.</param>
    public static DataFile Read(string path, Action<string> tell) => new(path, Read(path, StoryRules.Read, tell));

    /// <summary>Tells of a mistake in the rules for players, who would get the usual ones, and of constants that no game asks for.</summary>
    public static void CheckPlayerRules(string path, Action<string> tell)
    {
        if (!File.Exists(path) || Read(path, DataFiles.Read<PlayerRules>, tell) is not { } rules)
            return;

        foreach (string name in rules.Constants.Keys.Except(PlayerRules.KnownConstants))
            tell($"{path}:{DataFiles.FindLine(path, depth: 2, name)}: the game asks for no \"{name}\".{Suggestion.For(name, PlayerRules.KnownConstants)}");
    }

    private static T? Read<T>(string path, Func<string, T> read, Action<string> tell)
        where T : class
    {
        try
        {
            // Other letters are found first, for they are no mistake in what is written.
            if (File.Exists(path))
                StoryText.Read(path);

            return read(path);
        }
        catch (InvalidDataException mistake)
        {
            tell(mistake.Message + Suggest((mistake.InnerException as JsonException)?.Path?.Split('.') ?? [], typeof(T)));
            return null;
        }
    }

    /// <summary>What a name may mean that the record at its place does not have.</summary>
    /// <param name="place">The names that lead there from the file's own record, as in "$", "endings[2]", "titel".</param>
    /// <param name="type">The file's own record.</param>
    private static string Suggest(string[] place, Type? type)
    {
        foreach (string step in place.Skip(1).SkipLast(1))
        {
            Type? member = type is null ? null : DataFiles.NamesIn(type).FirstOrDefault(known => known.Name == step.Split('[')[0])?.PropertyType;
            type = member?.GetElementType() ?? member;
        }

        string[] names = type is null ? [] : [.. DataFiles.NamesIn(type).Select(known => known.Name)];
        if (place is not ["$", .., var name] || names.Length == 0 || names.Contains(name.Split('[')[0]))
            return "";

        return Suggestion.For(name, names) is { Length: > 0 } hint ? hint : $" What can stand here is {string.Join(", ", names)}.";
    }
}
