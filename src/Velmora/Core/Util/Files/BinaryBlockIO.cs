namespace Velmora.Core.Util.Files;

/// <summary>Blocks with their length in front, so that a list survives one entry that cannot be read.</summary>
public static class BinaryBlockIO
{
    public static void WriteBlock(BinaryWriter writer, Action<BinaryWriter> writeBody)
    {
        long start = writer.BaseStream.Position;
        writer.Write(0);
        writeBody(writer);

        writer.Flush();
        long end = writer.BaseStream.Position;
        writer.BaseStream.Position = start;
        writer.Write((int)(end - start - sizeof(int)));
        writer.Flush();
        writer.BaseStream.Position = end;
    }

    /// <summary>Reads one block and ends behind it, however much of it the body took and whether or not it failed.</summary>
    public static void ReadBlock(BinaryReader reader, Action<BinaryReader> readBody)
    {
        int length = reader.ReadInt32();
        if (length < 0)
            throw new InvalidDataException("A block cannot have a negative length.");

        long end = reader.BaseStream.Position + length;

        try
        {
            readBody(reader);
        }
        catch (Exception)
        {
            // The entry stays as far as it was read; the list goes on.
        }

        reader.BaseStream.Position = end;
    }
}
