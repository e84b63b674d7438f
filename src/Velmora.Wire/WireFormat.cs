using System.Buffers;
using MessagePack;

namespace Velmora.Wire;

/// <summary>Turns values into MessagePack and back.</summary>
public static class WireFormat
{
    private const int MaxDepth = 64;

    public static byte[] Write(WireValue value)
    {
        var buffer = new ArrayBufferWriter<byte>();
        var writer = new MessagePackWriter(buffer);
        Write(ref writer, value);
        writer.Flush();
        return buffer.WrittenSpan.ToArray();
    }

    /// <summary>Reads a message that consists of exactly one value.</summary>
    /// <exception cref="FormatException">The bytes are no such message.</exception>
    public static WireValue Read(ReadOnlyMemory<byte> bytes)
    {
        try
        {
            var reader = new MessagePackReader(bytes);
            WireValue value = Read(ref reader, MaxDepth);
            return reader.End ? value : throw new FormatException("Something stands behind the end of the message.");
        }
        catch (Exception error) when (error is MessagePackSerializationException or EndOfStreamException or OverflowException)
        {
            throw new FormatException("The message cannot be read.", error);
        }
    }

    private static void Write(ref MessagePackWriter writer, WireValue value)
    {
        switch (value.Content)
        {
            case null:
                writer.WriteNil();
                break;
            case bool flag:
                writer.Write(flag);
                break;
            case long number:
                writer.Write(number);
                break;
            case double number:
                writer.Write(number);
                break;
            case string text:
                writer.Write(text);
                break;
            case WireValue[] items:
                writer.WriteArrayHeader(items.Length);
                foreach (WireValue item in items)
                    Write(ref writer, item);

                break;
            case KeyValuePair<WireValue, WireValue>[] entries:
                writer.WriteMapHeader(entries.Length);
                foreach ((WireValue key, WireValue item) in entries)
                {
                    Write(ref writer, key);
                    Write(ref writer, item);
                }

                break;
        }
    }

    private static WireValue Read(ref MessagePackReader reader, int depth)
    {
        if (depth == 0)
            throw new FormatException($"The message is nested more than {MaxDepth} deep.");

        switch (reader.NextMessagePackType)
        {
            case MessagePackType.Nil:
                reader.ReadNil();
                return WireValue.Nil;
            case MessagePackType.Boolean:
                return reader.ReadBoolean();
            case MessagePackType.Integer:
                return reader.ReadInt64();
            case MessagePackType.Float:
                return reader.ReadDouble();
            case MessagePackType.String:
                return reader.ReadString();
            case MessagePackType.Array:
                // The reader has checked that the message is long enough for so many items.
                var items = new WireValue[reader.ReadArrayHeader()];
                for (int i = 0; i < items.Length; i++)
                    items[i] = Read(ref reader, depth - 1);

                return WireValue.List(items);
            case MessagePackType.Map:
                var entries = new KeyValuePair<WireValue, WireValue>[reader.ReadMapHeader()];
                for (int i = 0; i < entries.Length; i++)
                    entries[i] = KeyValuePair.Create(Read(ref reader, depth - 1), Read(ref reader, depth - 1));

                return entries.DistinctBy(entry => entry.Key.Content).Count() == entries.Length
                    ? WireValue.Map(entries)
                    : throw new FormatException("The message has two entries under one key.");
            default:
                throw new FormatException($"The message holds {reader.NextMessagePackType}, which nobody sends.");
        }
    }
}
