/*
 * Holds a language's texts by key and moves them between two forms: Unpack builds a table from the
 * server's answer, while Write and Read store and restore it in binary. The entries are left to
 * I18nMasterData, which checks a version number of its own.
 */
using Velmora.Core.Util.Files;
using Velmora.Wire;

namespace Velmora.Data.Master.Languages;

/// <summary>All texts of a language, as the server has them for one story.</summary>
public sealed class I18nMaster
{
    private const int FormatVersion = 1;

    public string Version { get; set; } = "";

    public int LanguageId { get; set; }

    public OrderedDictionary<string, I18nMasterData> I18nDict { get; } = new(StringComparer.Ordinal);

    /// <summary>Reads the texts from the server's answer; none when that lacks a part.</summary>
    public static I18nMaster? Unpack(WireValue value)
    {
        if (value.Find("language_id") is not { } id || value.TextAt("version") is not { } version || value.Find("i18n") is not { } texts)
            return null;

        var table = new I18nMaster { LanguageId = id.AsInt(), Version = version };
        // Through the indexer a repeated key replaces the earlier text instead of throwing. A
        // malformed entry raises FormatException and does not lead to null.
        foreach (I18nMasterData text in texts.AsListOf(I18nMasterData.Unpack))
            table.I18nDict[text.I18nKey] = text;

        return table;
    }

    public void Write(BinaryWriter writer)
    {
        writer.Write(FormatVersion);
        writer.Write(Version);
        writer.Write(LanguageId);
        // The count stands ahead of the entries because Read loops by it.
        writer.Write(I18nDict.Count);
        foreach (I18nMasterData text in I18nDict.Values)
            BinaryBlockIO.WriteBlock(writer, text.Write);
    }

    public void Read(BinaryReader reader)
    {
        if (reader.ReadInt32() != FormatVersion)
            throw new InvalidDataException("unkown version");

        Version = reader.ReadString();
        LanguageId = reader.ReadInt32();
        int count = reader.ReadInt32();
        for (int i = 0; i < count; i++)
        {
            var text = new I18nMasterData();
            BinaryBlockIO.ReadBlock(reader, text.Read);
            // Add throws on a key that is already present, so Read needs a table that holds none
            // of these keys yet.
            I18nDict.Add(text.I18nKey, text);
        }
    }
}
