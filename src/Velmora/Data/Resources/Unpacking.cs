namespace Velmora.Data.Resources;

/// <summary>Keeps a small file from unpacking to more than the machine can hold.</summary>
internal static class Unpacking
{
    /// <summary>Far more than any file of a story has.</summary>
    public const int LargestFile = 256 << 20;

    private const int PieceSize = 1 << 16;

    /// <summary>Reads a stream that unpacks something up to its end; more than the largest file is an error.</summary>
    public static byte[] ReadAll(Stream unpacked)
    {
        using var data = new MemoryStream();
        byte[] piece = new byte[PieceSize];
        while (unpacked.Read(piece) is var count and > 0)
        {
            CheckSize(data.Length + count);
            data.Write(piece, 0, count);
        }

        return data.ToArray();
    }

    /// <summary>Reads what a stream should unpack to. What is shorter or longer than it should be is damaged.</summary>
    public static byte[] ReadExactly(Stream unpacked, long length)
    {
        CheckSize(length);
        byte[] data = GC.AllocateUninitializedArray<byte>((int)length);
        unpacked.ReadExactly(data);
        return unpacked.ReadByte() < 0 ? data : throw new InvalidDataException("It is longer than its package says.");
    }

    public static void CheckSize(long size)
    {
        if (size > LargestFile)
            throw new InvalidDataException($"It unpacks to more than {LargestFile >> 20} MB.");
    }
}
