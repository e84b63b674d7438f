namespace Velmora.Data.User;

/// <summary>Which story is played, and with whom. A file of it, which is named after the two, also holds the place.</summary>
public sealed class UserScenarioSaveData(string path = "") : IBinaryRecord
{
    private const int VERSION = 1;

    public string Path { get; set; } = path;

    public int PlovraID { get; set; }

    /// <summary>Empty in solo play.</summary>
    public string PartnerMatchingIdentifier { get; set; } = "";

    public int CommandID { get; set; }

    public int EpisodeID { get; set; }

    public int ChapterID { get; set; }

    public void Write(BinaryWriter writer)
    {
        writer.Write(FileIOManager.SaveMagic);
        writer.Write(VERSION);
        writer.Write(CommandID);
        writer.Write(EpisodeID);
        writer.Write(ChapterID);
    }

    public void Read(BinaryReader reader)
    {
        if (reader.ReadInt32() != FileIOManager.SaveMagic)
            throw new InvalidDataException("read file id error");

        if (reader.ReadInt32() != VERSION)
            throw new InvalidDataException("unkown version");

        CommandID = reader.ReadInt32();
        EpisodeID = reader.ReadInt32();
        ChapterID = reader.ReadInt32();
    }
}
