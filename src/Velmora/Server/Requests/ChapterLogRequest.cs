using Velmora.Server.Transport;
using Velmora.Wire;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server.Requests;

/// <summary>Figures of a chapter under names of their own, for the server's log.</summary>
public sealed record ChapterLogRequest
{
    public int PlovraId { get; init; }

    public int EpisodeId { get; init; }

    public int ChapterId { get; init; }

    /// <summary>They are sent in this order.</summary>
    public OrderedDictionary<string, int> Values { get; init; } = [];

    public string? Description { get; init; }

    internal ApiCommand ToCommand() => new(
        "011003",
        [
            ("plovra_id", Digits(PlovraId)),
            ("episode_id", Digits(EpisodeId)),
            ("chapter_id", Digits(ChapterId)),
            .. Values.Select(value => (value.Key, (WireValue?)Digits(value.Value))),
            ("desc", Description),
        ]);
}
