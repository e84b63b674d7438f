using System.Buffers;
using MessagePack;

namespace Velmora.Wire;

/// <summary>Turns values into MessagePack and back.</summary>
public static class WireFormat
{
    private const int MaxDepth = 64;

    /// <summary>In memory a value takes many times its place in the message. Games and servers say some thousands at once.</summary>
    private const int MaxValues = 200_000;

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
            int left = MaxValues;
            WireValue value = Read(ref reader, MaxDepth, ref left);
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

    /// <param name="reader">Stands before the value.</param>
    /// <param name="depth">How deep it may still be nested.</param>
    /// <param name="left">How many values may still come.</param>
    private static WireValue Read(ref MessagePackReader reader, int depth, ref int left)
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
                var items = new WireValue[Take(reader.ReadArrayHeader(), ref left)];
                for (int i = 0; i < items.Length; i++)
                    items[i] = Read(ref reader, depth - 1, ref left);

                return WireValue.List(items);
            case MessagePackType.Map:
                var entries = new KeyValuePair<WireValue, WireValue>[Take(reader.ReadMapHeader(), ref left)];
                for (int i = 0; i < entries.Length; i++)
                    entries[i] = KeyValuePair.Create(ReadKey(ref reader), Read(ref reader, depth - 1, ref left));

                return entries.DistinctBy(entry => entry.Key.Content).Count() == entries.Length
                    ? WireValue.Map(entries)
                    : throw new FormatException("The message has two entries under one key.");
            default:
                throw new FormatException($"The message holds {reader.NextMessagePackType}, which nobody sends.");
        }
    }

    /// <summary>
    /// Texts and small numbers are all that is ever a key. Of larger numbers a stranger could choose many that share a hash, and looking
    /// for double ones would take for ever.
    /// </summary>
    private static WireValue ReadKey(ref MessagePackReader reader) => reader.NextMessagePackType switch
    {
        MessagePackType.String => reader.ReadString(),
        MessagePackType.Integer => reader.ReadByte(),
        _ => throw new FormatException("The message has a key that is none."),
    };

    private static int Take(int count, ref int left) => (left -= count) >= 0
        ? count
        : throw new FormatException($"The message has more than {MaxValues} values.");
}
