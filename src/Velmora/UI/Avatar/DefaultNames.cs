using System.Text.Json;
using Velmora.Data.Master;

namespace Velmora.UI.Avatar;

/// <summary>
/// The names that are proposed for characters. One of the two games draws them, by their places in the list of names, so that both
/// propose the same.
/// </summary>
public static class DefaultNames
{
    private const int Men = 5;
    private const int Women = 10;

    /// <summary>Draws a name for each character; two of one kind have different ones as long as there are enough.</summary>
    public static string Draw(IReadOnlyList<AvatarCharacterData> characters)
    {
        var left = Enum.GetValues<GenderIdentity>().ToDictionary(gender => gender, gender => Enumerable.Range(0, NamesFor(gender).Length).ToList());
        return JsonSerializer.Serialize(characters.Select(character => Take(left[character.GenderIdentities])));

        static int Take(List<int> places)
        {
            if (places.Count == 0)
                return 0;

            int place = places[Random.Shared.Next(places.Count)];
            places.Remove(place);
            return place;
        }
    }

    /// <summary>The places that were drawn; none when the partner's game sent something else.</summary>
    public static int[] Read(string? places)
    {
        try
        {
            return string.IsNullOrEmpty(places) ? [] : JsonSerializer.Deserialize<int[]>(places) ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    /// <summary>The name at a place, in the player's language; the first one where there is no such place.</summary>
    public static string Find(GenderIdentity gender, int place) =>
        MasterDataManager.I18N(NamesFor(gender).ElementAtOrDefault(place) ?? NamesFor(gender)[0]);

    private static string[] NamesFor(GenderIdentity gender) => gender switch
    {
        GenderIdentity.Male => Keys("MALE", Men),
        GenderIdentity.Female => Keys("FEMALE", Women),
        _ => [.. Keys("MALE", Men), .. Keys("FEMALE", Men)],
    };

    private static string[] Keys(string kind, int count) =>
        [.. Enumerable.Range(1, count).Select(number => $"KVS06_DEFAULT_{kind}_NAME_{number:D2}")];
}
