using Velmora.Wire;

namespace Velmora.Server.Answers;

/// <summary>The endings of a story, in the server's order.</summary>
public sealed record EndingListResponse(List<EndingListResponse.Ending> Endings)
{
    /// <summary>The type of a true ending.</summary>
    public const int TrueEnding = 1;

    internal static EndingListResponse? Unpack(WireValue answer)
    {
        if (answer.Find("050023") is not { } entry)
            return null;

        IReadOnlyList<WireValue> endings = entry.IsMap && entry.Find("endings") is { IsList: true } list ? list.AsList()! : [];
        return new([.. endings.Where(ending => ending.IsMap).Select(Ending.Unpack).OfType<Ending>()]);
    }

    /// <summary>One of them. A number that the server leaves out is -1.</summary>
    public sealed record Ending
    {
        /// <summary>Names the title in the table of texts.</summary>
        public string? TitleKey { get; init; }

        public string? DetailKey { get; init; }

        public required int EndingId { get; init; }

        /// <summary><see cref="TrueEnding"/> or another.</summary>
        public int EndingType { get; init; } = -1;

        /// <summary>Its place in the list, and the number of its pictures.</summary>
        public int Priority { get; init; } = -1;

        /// <summary>The rubies that open it.</summary>
        public int OpenRubyNum { get; init; } = -1;

        /// <summary>The id comes first; what stands before it belongs to no ending.</summary>
        internal static Ending? Unpack(WireValue value)
        {
            WireValue ending = value.StartingAt("ending_id");
            return ending.Find("ending_id") is not { } id ? null : new()
            {
                EndingId = id.AsInt(),
                TitleKey = ending.TextAt("title_key"),
                DetailKey = ending.TextAt("detail_key"),
                EndingType = ending.Find("ending_type")?.AsInt() ?? -1,
                Priority = ending.Find("priority")?.AsInt() ?? -1,
                OpenRubyNum = ending.Find("open_ruby_num")?.AsInt() ?? -1,
            };
        }
    }
}
