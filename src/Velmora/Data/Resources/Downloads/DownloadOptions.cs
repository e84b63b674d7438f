namespace Velmora.Data.Resources.Downloads;

/// <summary>How a file is asked for, and how it is kept.</summary>
public sealed record DownloadOptions
{
    /// <summary>How often a failed download begins anew.</summary>
    public int Retry { get; init; }

    /// <summary>What the storage wants to see before it hands out the file; empty for none.</summary>
    public string StorageKey { get; init; } = "";

    /// <summary>What the file is encrypted with before it is written; empty to keep it as it came.</summary>
    public string EncryptionKey { get; init; } = "";
}
