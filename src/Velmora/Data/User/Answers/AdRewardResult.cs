using Velmora.Wire;

namespace Velmora.Data.User.Answers;

/// <summary>What a mini-game offers when it begins.</summary>
public sealed class AdRewardResult
{
    public int Point { get; set; }

    public int Prize { get; set; }

    public int Ad { get; set; }

    public string? AdNetwork { get; set; }

    public static AdRewardResult Unpack(WireValue value) => new()
    {
        Point = value.IntAt("point"),
        Prize = value.IntAt("prize"),
        Ad = value.IntAt("ad"),
        AdNetwork = value.TextAt("adnetwork"),
    };
}
