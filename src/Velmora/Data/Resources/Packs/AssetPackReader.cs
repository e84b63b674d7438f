using System.IO.Compression;
using System.IO.Hashing;

namespace Velmora.Data.Resources.Packs;

/// <summary>
/// Reads a pack: a file of a story package wrapped together with its name, its checksums and keys and values about it.
/// </summary>
public sealed class AssetPackReader
{
    private byte[] file = [];
    private Entry? entry;

    /// <summary>What failed last.</summary>
    public string? Error { get; private set; }

    public int Version { get; private set; }

    public TargetPlatform TargetPlatform { get; private set; }

    public FileType FileType { get; private set; }

    /// <summary>
    /// The data of a file, out of its pack if it is one. None, and a line in the log, when the pack is damaged.
    /// </summary>
    public static byte[]? Unpack(string name, byte[] bytes, out Entry? entry)
    {
        entry = null;
        var reader = new AssetPackReader();
        if (!reader.Open(bytes))
            return bytes;

        entry = reader.GetEntry();
        byte[]? data = reader.ReadData();
        if (data is null)
            Log.Error($"The pack of \"{name}\" cannot be read: {reader.Error}");

        return data;
    }

    /// <summary>False when the bytes are no pack, or one of a newer kind.</summary>
    public bool Open(byte[] bytes)
    {
        Close();
        if (bytes.Length < AssetPackFormat.PreambleSize || !bytes.AsSpan().StartsWith(AssetPackFormat.Magic))
            return Fail("not a qadp pack");

        int version = BitConverter.ToUInt16(bytes, 4);
        if (version > AssetPackFormat.LastVersion)
            return Fail("incompatible version");

        file = bytes;
        Version = version;
        TargetPlatform = (TargetPlatform)bytes[6];
        FileType = (FileType)bytes[7];
        return true;
    }

    /// <summary>Lets go of the pack and of all that was read from it.</summary>
    public void Close()
    {
        entry = null;
        file = [];
        Error = null;
        (Version, TargetPlatform, FileType) = (0, default, default);
    }

    /// <summary>What the pack says about its file; none when that is damaged.</summary>
    public Entry? GetEntry() => entry ??= Guarded(ReadEntry);

    /// <summary>The file's data; none when the pack is damaged. Checksums are left to <see cref="Entry.VerifyCrc"/>.</summary>
    public byte[]? ReadData() => GetEntry() is { } known ? Guarded(() => ReadData(known)) : null;

    private Entry ReadEntry()
    {
        using var preamble = new BinaryReader(new MemoryStream(file));
        preamble.BaseStream.Position = 8;
        int headerSize = preamble.ReadInt32();
        byte encryption = preamble.ReadByte();
        byte seed = preamble.ReadByte();

        if (headerSize < 0 || headerSize > file.Length - AssetPackFormat.PreambleSize)
            throw new InvalidDataException("The header is longer than the pack.");

        byte[] header = file.AsSpan(AssetPackFormat.PreambleSize, headerSize).ToArray();

        if (encryption == (byte)DataEncryption.SimpleXor)
            AssetPackFormat.Scramble(seed, header);
        else if (encryption != (byte)DataEncryption.Unencrypted)
            throw new InvalidDataException("unsupported header encryption");

        using var reader = new BinaryReader(new MemoryStream(header));

        // In the order of the file.
        return new Entry
        {
            Name = AssetPackFormat.ReadText(reader),
            DataSize = reader.ReadUInt32(),
            DataCRC32 = reader.ReadUInt32(),
            DataCompression = (DataCompression)reader.ReadByte(),
            DataEncryption = (DataEncryption)reader.ReadByte(),
            Chunks = ReadChunks(reader, AssetPackFormat.PreambleSize + headerSize),
            Meta = ReadMeta(reader),
        };
    }

    private static Chunk[] ReadChunks(BinaryReader reader, int dataStart)
    {
        var chunks = new Chunk[reader.ReadUInt16()];
        for (int i = 0; i < chunks.Length; i++)
            chunks[i] = new Chunk(dataStart + reader.ReadUInt32(), reader.ReadUInt32(), reader.ReadUInt32(), reader.ReadUInt32());

        return chunks;
    }

    private static Dictionary<string, string> ReadMeta(BinaryReader reader)
    {
        var meta = new Dictionary<string, string>();

        // A header may end here, and a key that comes twice is no reason to do without the file.
        if (reader.BaseStream.Position == reader.BaseStream.Length)
            return meta;

        for (int count = reader.ReadUInt16(); count > 0; count--)
            meta.TryAdd(AssetPackFormat.ReadText(reader), AssetPackFormat.ReadText(reader));

        return meta;
    }

    private byte[] ReadData(Entry known)
    {
        if (known.Chunks is [])
            throw new InvalidDataException("The pack holds no data.");

        if (known.Chunks is [var only])
        {
            using Stream all = Open(only, known.DataCompression);
            return Unpacking.ReadAll(all);
        }

        // Many chunks can lie in the same place, so each is unpacked only as far as it is needed.
        long size = known.Chunks.Sum(chunk => (long)chunk.UnpackedSize);
        Unpacking.CheckSize(size);
        byte[] data = new byte[size];
        Span<byte> free = data;
        foreach (Chunk chunk in known.Chunks)
        {
            using Stream part = Open(chunk, known.DataCompression);
            part.ReadExactly(free[..(int)chunk.UnpackedSize]);
            free = free[(int)chunk.UnpackedSize..];
        }

        return data;
    }

    private Stream Open(Chunk chunk, DataCompression compression)
    {
        if (chunk.FileOffset + chunk.StoredSize > file.Length)
            throw new InvalidDataException("The pack is cut off.");

        var stored = new MemoryStream(file, (int)chunk.FileOffset, (int)chunk.StoredSize);
        return compression == DataCompression.Deflate ? new ZLibStream(stored, CompressionMode.Decompress) : stored;
    }

    private T? Guarded<T>(Func<T> read)
        where T : class
    {
        if (file.Length == 0)
        {
            Fail("invalid reader");
            return null;
        }

        try
        {
            return read();
        }
        catch (Exception error) when (error is IOException or InvalidDataException or ArgumentException or OverflowException)
        {
            Fail(error.Message);
            return null;
        }
    }

    private bool Fail(string error)
    {
        Error = error;
        return false;
    }

    /// <summary>The one file of a pack.</summary>
    public sealed class Entry
    {
        public required string Name { get; init; }

        /// <summary>Size of the unpacked data.</summary>
        public required uint DataSize { get; init; }

        /// <summary>Checksum of the unpacked data; 0 when none was taken.</summary>
        public required uint DataCRC32 { get; init; }

        public required DataCompression DataCompression { get; init; }

        /// <summary>Only a note; the data is never scrambled.</summary>
        public required DataEncryption DataEncryption { get; init; }

        public required IReadOnlyDictionary<string, string> Meta { get; init; }

        internal Chunk[] Chunks { get; init; } = [];

        public bool VerifyCrc(ReadOnlySpan<byte> data) => DataCRC32 == 0 || Crc32.HashToUInt32(data) == DataCRC32;
    }

    /// <summary>A piece of the data: where it is stored, and how much of the unpacked data it gives.</summary>
    internal readonly record struct Chunk(long FileOffset, uint StoredSize, uint UnpackedSize, uint Crc32);
}
