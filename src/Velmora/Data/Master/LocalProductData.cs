using Velmora.Wire;

namespace Velmora.Data.Master;

/// <summary>Something that can be bought within a story, such as a paid option of a choice.</summary>
public sealed class LocalProductData
{
    public int ID { get; set; }

    /// <summary>The name that the story's script has for it.</summary>
    public string Key { get; set; } = "";

    public int TypeID { get; set; }

    public int PlovraId { get; set; }

    public int EpisodeId { get; set; }

    public int ChapterId { get; set; }

    public int Rubies { get; set; }

    public int Tickets { get; set; }

    /// <summary>A price is in rubies or in tickets.</summary>
    public bool IsForRubies => Tickets == 0;

    public int Price => IsForRubies ? Rubies : Tickets;

    public static LocalProductData Unpack(WireValue value)
    {
        IReadOnlyList<WireValue> parts = value.AsList() ?? [];
        if (parts.Count < 8)
            throw new FormatException("A product of a story has eight parts.");

        return new LocalProductData
        {
            ID = parts[0].AsInt(),
            Key = parts[1].AsText() ?? "",
            TypeID = parts[2].AsInt(),
            PlovraId = parts[3].AsInt(),
            EpisodeId = parts[4].AsInt(),
            ChapterId = parts[5].AsInt(),
            Rubies = parts[6].AsInt(),
            Tickets = parts[7].AsInt(),
        };
    }

    /// <summary>How many of the product the player has, which comes behind it.</summary>
    public static int UnpackOwned(WireValue value) => value.AsList() is [_, _, _, _, _, _, _, _, var owned, ..]
        ? owned.AsInt()
        : throw new FormatException("A product of a story lacks the number that the player has.");
}
