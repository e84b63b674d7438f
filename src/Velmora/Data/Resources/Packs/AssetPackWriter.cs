using System.IO.Compression;
using System.IO.Hashing;

namespace Velmora.Data.Resources.Packs;

/// <summary>Wraps a file in a pack; for the tools that make story packages.</summary>
public sealed class AssetPackWriter
{
    public IReadOnlyDictionary<string, string> Meta { get; init; } = new Dictionary<string, string>();

    public DataCompression Compression { get; init; }

    public DataEncryption HeaderEncryption { get; init; }

    /// <summary>Only a note for readers; the data is never scrambled.</summary>
    public DataEncryption DataEncryption { get; init; }

    public TargetPlatform TargetPlatform { get; init; } = TargetPlatform.Universal;

    public FileType FileType { get; init; }

    /// <summary>Bytes of data in each chunk; 0 puts all into one. Compressed data is always one chunk.</summary>
    public int ChunkSize { get; init; }

    public bool ComputeCrc { get; init; } = true;

    public void Write(Stream output, string name, byte[] data)
    {
        int chunkSize = ChunkSize > 0 ? ChunkSize : Math.Max(data.Length, 1);
        int chunkCount = Math.Max(1, (data.Length + chunkSize - 1) / chunkSize);
        if (Compression == DataCompression.Deflate && chunkCount > 1)
            throw new InvalidOperationException("Compressed data cannot be cut into chunks.");

        byte[] stored = Compression == DataCompression.Deflate ? Deflate(data) : data;
        byte[] header = MakeHeader(name, data, stored.Length, chunkSize, chunkCount);
        byte seed = (byte)Random.Shared.Next(255);

        if (HeaderEncryption == DataEncryption.SimpleXor)
            AssetPackFormat.Scramble(seed, header);

        using var writer = new BinaryWriter(output, System.Text.Encoding.UTF8, leaveOpen: true);
        writer.Write(AssetPackFormat.Magic);
        writer.Write((ushort)AssetPackFormat.LastVersion);
        writer.Write((byte)TargetPlatform);
        writer.Write((byte)FileType);
        writer.Write(header.Length);
        writer.Write((byte)HeaderEncryption);
        writer.Write(seed);
        writer.Write((ushort)0);
        writer.Write(header);
        writer.Write(stored);
    }

    private byte[] MakeHeader(string name, byte[] data, int storedSize, int chunkSize, int chunkCount)
    {
        using var header = new MemoryStream();
        using var writer = new BinaryWriter(header);
        AssetPackFormat.WriteText(writer, name);
        writer.Write(data.Length);
        writer.Write(Checksum(data));
        writer.Write((byte)Compression);
        writer.Write((byte)DataEncryption);

        writer.Write(checked((ushort)chunkCount));
        for (int i = 0; i < chunkCount; i++)
        {
            Span<byte> chunk = data.AsSpan(i * chunkSize, Math.Min(chunkSize, data.Length - (i * chunkSize)));
            writer.Write(i * chunkSize);
            writer.Write(chunkCount == 1 ? storedSize : chunk.Length);
            writer.Write(chunk.Length);
            writer.Write(Checksum(chunk));
        }

        writer.Write(checked((ushort)Meta.Count));
        foreach ((string key, string value) in Meta)
        {
            AssetPackFormat.WriteText(writer, key);
            AssetPackFormat.WriteText(writer, value);
        }

        return header.ToArray();
    }

    private uint Checksum(ReadOnlySpan<byte> bytes) => ComputeCrc ? Crc32.HashToUInt32(bytes) : 0;

    private static byte[] Deflate(byte[] data)
    {
        using var packed = new MemoryStream();
        using (var deflate = new ZLibStream(packed, CompressionLevel.SmallestSize))
            deflate.Write(data);

        return packed.ToArray();
    }
}
