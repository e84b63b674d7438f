using Velmora.Wire;

namespace Velmora.Data.User.Answers;

/// <summary>Rubies and tickets that come with a login or with the end of a story.</summary>
public readonly record struct EpisodeBonus(int Rubies, int Tickets)
{
    public bool IsEmpty => Rubies < 1 && Tickets < 1;

    public static EpisodeBonus Unpack(WireValue value) => new(value.IntAt("ruby"), value.IntAt("ticket"));
}
