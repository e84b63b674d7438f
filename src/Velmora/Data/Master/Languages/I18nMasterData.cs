/*
 * Turns a key and its text, taken from a server's list or from binary, into a record. I18nMaster
 * calls Unpack for each entry and hands over Write and Read as callbacks; those two must keep the
 * same field order.
 */
using Velmora.Wire;

namespace Velmora.Data.Master.Languages;

/// <summary>One text of a language and the key that the game has for it.</summary>
public sealed class I18nMasterData
{
    private const int RecordVersion = 1;

    public string I18nKey { get; set; } = "";

    public string I18nValue { get; set; } = "";

    /// <summary>
    /// Elements after the second are ignored, and a shorter list throws.
    /// </summary>
    public static I18nMasterData Unpack(WireValue value) => value.AsList() is [var key, var text, ..]
        ? new I18nMasterData { I18nKey = ReadText(key), I18nValue = ReadText(text) }
        : throw new FormatException("A text of a language lacks its key.");

    public void Write(BinaryWriter writer)
    {
        writer.Write(RecordVersion);
        writer.Write(I18nKey);
        writer.Write(I18nValue);
    }

    public void Read(BinaryReader reader)
    {
        if (reader.ReadInt32() != RecordVersion)
            throw new InvalidDataException("unkown version");

        I18nKey = reader.ReadString();
        I18nValue = reader.ReadString();
    }

    /// <summary>
    /// Trims both ends; an empty text passes, a null throws.
    /// </summary>
    private static string ReadText(WireValue value) => value.AsText()?.Trim() ?? throw new FormatException("A text of a language is missing.");
}
