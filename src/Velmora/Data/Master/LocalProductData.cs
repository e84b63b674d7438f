namespace Velmora.Data.Master;

/// <summary>Something that can be bought within a story, such as a paid option of a choice.</summary>
public sealed class LocalProductData
{
    public int ID { get; set; }

    /// <summary>The name that the story's script has for it.</summary>
    public string Key { get; set; } = "";

    public int EpisodeId { get; set; }

    /// <summary>Its price in rubies.</summary>
    public int Rubies { get; set; }

    /// <summary>Its price in tickets, on top of the rubies.</summary>
    public int Tickets { get; set; }
}
