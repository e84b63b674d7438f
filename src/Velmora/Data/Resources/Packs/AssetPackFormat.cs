using System.Buffers.Binary;
using System.Text;

namespace Velmora.Data.Resources.Packs;

/// <summary>How the data of a pack is stored.</summary>
public enum DataCompression : byte
{
    Raw,
    Deflate,
}

/// <summary>Whether the header of a pack is scrambled.</summary>
public enum DataEncryption : byte
{
    Unencrypted,
    SimpleXor,
}

/// <summary>Where a packed file can be used. Nothing depends on it.</summary>
public enum TargetPlatform : byte
{
    NotSet,
    Universal,
}

/// <summary>What a packed file is. There are no kinds yet.</summary>
public enum FileType : byte
{
    Unknown,
}

/// <summary>What reader and writer of packs have in common.</summary>
internal static class AssetPackFormat
{
    public const int PreambleSize = 16;
    public const int LastVersion = 1;

    public static ReadOnlySpan<byte> Magic => "QADP"u8;

    /// <summary>Hides a header from a casual look; the same call brings it back. It protects nothing.</summary>
    public static void Scramble(byte seed, Span<byte> bytes)
    {
        Span<byte> key = stackalloc byte[68];
        ulong state = ((ulong)(0x9E3779B9u + ((uint)seed * seed)) << 32) | 0x7F4A7C15u;
        for (int i = 0; i < key.Length; i += 4)
        {
            ulong next = unchecked((state * state) + 0xB5AD4ECEDA1CE2A9ul);
            BinaryPrimitives.WriteUInt32LittleEndian(key[i..], (uint)(next >> 32));
            state = ulong.RotateLeft(next, 32);
        }

        for (int i = 0; i < bytes.Length; i++)
            bytes[i] ^= key[i % key.Length];
    }

    public static string ReadText(BinaryReader reader) => Encoding.UTF8.GetString(reader.ReadExactly(reader.ReadUInt16()));

    public static void WriteText(BinaryWriter writer, string text)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        writer.Write(checked((ushort)bytes.Length));
        writer.Write(bytes);
    }

    /// <summary>Reads so many bytes; fewer are an error.</summary>
    public static byte[] ReadExactly(this BinaryReader reader, int count)
    {
        byte[] bytes = reader.ReadBytes(count);
        return bytes.Length == count ? bytes : throw new EndOfStreamException("The pack is cut off.");
    }
}
