using System.Security.Cryptography;

namespace Velmora.Core.Util.Files;

/// <summary>The last bytes of a record's file. They tell whether all before them is still as it was written.</summary>
public static class Checksum
{
    public const int Length = MD5.HashSizeInBytes;

    /// <summary>Ends a record, which has to begin where its stream does.</summary>
    public static void Append(BinaryWriter writer)
    {
        writer.Flush();
        writer.BaseStream.Position = 0;
        writer.Write(MD5.HashData(writer.BaseStream));
    }

    /// <summary>Looks at the whole record, wherever its reader stands.</summary>
    /// <exception cref="InvalidDataException">Something has changed.</exception>
    public static void Check(BinaryReader reader)
    {
        Stream stream = reader.BaseStream;
        long place = stream.Position;
        byte[] record = new byte[stream.Length];
        stream.Position = 0;
        stream.ReadExactly(record);
        stream.Position = place;
        if (record.Length < Length || !MD5.HashData(record.AsSpan(..^Length)).AsSpan().SequenceEqual(record.AsSpan(^Length..)))
            throw new InvalidDataException("the checksum is wrong");
    }
}
