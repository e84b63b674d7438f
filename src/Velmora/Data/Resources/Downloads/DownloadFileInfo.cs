using Velmora.Wire;

namespace Velmora.Data.Resources.Downloads;

/// <summary>One file of a story as the server offers it for download.</summary>
public sealed record DownloadFileInfo
{
    public required string Url { get; init; }

    public required string Path { get; init; }

    /// <summary>Names the file in the cache, and in the story's manifest.</summary>
    public required string Hash { get; init; }

    /// <summary>What the storage wants to see before it hands out the file; empty for none.</summary>
    public required string EncryptionKey { get; init; }

    public required int Kb { get; init; }

    public static DownloadFileInfo Unpack(WireValue value)
    {
        IReadOnlyList<WireValue> parts = value.AsList() ?? [];
        if (parts.Count < 5)
            throw new FormatException("A file to download has five parts.");

        return new DownloadFileInfo
        {
            Url = parts[0].AsText() ?? "",
            Path = parts[1].AsText() ?? "",
            Hash = parts[2].AsText() ?? "",
            EncryptionKey = parts[3].AsText() ?? "",
            Kb = parts[4].AsInt(),
        };
    }
}
