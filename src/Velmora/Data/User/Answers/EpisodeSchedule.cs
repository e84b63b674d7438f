using Velmora.Wire;

namespace Velmora.Data.User.Answers;

/// <summary>Whether the next chapter is open already, and when it will be.</summary>
public sealed class EpisodeSchedule
{
    public int Ruby { get; set; }

    public int Day { get; set; }

    public bool Available { get; set; }

    /// <summary>In seconds since 1970.</summary>
    public int NextTs { get; set; }

    public static EpisodeSchedule Unpack(WireValue value) => new()
    {
        Ruby = value.IntAt("ruby"),
        Day = value.IntAt("day"),
        Available = value.Find("available")?.AsBool() ?? true,
        NextTs = value.IntAt("next_ts"),
    };
}
