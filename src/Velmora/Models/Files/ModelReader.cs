using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Velmora.Models.Files;

/// <summary>Reads the little-endian numbers and texts of model and motion files. Whatever reaches behind the end is an error.</summary>
internal ref struct ModelReader(ReadOnlySpan<byte> bytes)
{
    private ReadOnlySpan<byte> rest = bytes;

    public readonly int Left => rest.Length;

    public ReadOnlySpan<byte> ReadBytes(int count)
    {
        if (count < 0 || count > rest.Length)
            throw new EndOfStreamException("The file ends too early.");

        ReadOnlySpan<byte> read = rest[..count];
        rest = rest[count..];
        return read;
    }

    public void Skip(int count) => ReadBytes(count);

    public byte ReadByte() => ReadBytes(1)[0];

    public ushort ReadUInt16() => BinaryPrimitives.ReadUInt16LittleEndian(ReadBytes(2));

    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(ReadBytes(4));

    public uint ReadUInt32() => BinaryPrimitives.ReadUInt32LittleEndian(ReadBytes(4));

    public float ReadFloat() => BinaryPrimitives.ReadSingleLittleEndian(ReadBytes(4));

    public Vector3 ReadVector3() => new(ReadFloat(), ReadFloat(), ReadFloat());

    public Vector4 ReadVector4() => new(ReadFloat(), ReadFloat(), ReadFloat(), ReadFloat());

    /// <summary>How many records follow, each of at least so many bytes; no more than the file has room for.</summary>
    public int ReadCount(int recordSize)
    {
        int count = ReadInt32();
        return count >= 0 && (long)count * recordSize <= Left
            ? count
            : throw new InvalidDataException($"The file speaks of {count} records and has {Left} bytes left.");
    }

    /// <summary>A text in UTF-16 behind its length in bytes.</summary>
    public string ReadText()
    {
        int length = ReadInt32();
        return length < 1 ? "" : Encoding.Unicode.GetString(ReadBytes(length));
    }

    public void SkipText()
    {
        int length = ReadInt32();
        if (length > 0)
            Skip(length);
    }

    /// <summary>The number of a record in another table, stored in so many bytes; -1 means none.</summary>
    public int ReadIndex(int width) => width switch
    {
        1 => (sbyte)ReadByte(),
        2 => (short)ReadUInt16(),
        4 => ReadInt32(),
        _ => 0,
    };

    /// <summary>The number of a vertex. There is always one, so short numbers have no sign.</summary>
    public int ReadVertexIndex(int width) => width switch
    {
        1 => ReadByte(),
        2 => ReadUInt16(),
        4 => ReadInt32(),
        _ => 0,
    };
}
