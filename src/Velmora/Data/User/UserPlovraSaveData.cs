using Velmora.Wire;

namespace Velmora.Data.User;

/// <summary>What belongs to a whole story rather than to one episode: the name that the player gave the main character.</summary>
public sealed class UserPlovraSaveData(string path) : IBinaryRecord
{
    private const int RecordVersion = 1;

    public string Path { get; set; } = path;

    public int PlovraId { get; set; }

    public string NickName { get; set; } = "";

    /// <summary>True while the server has not seen the last change.</summary>
    public bool IsDirty { get; set; }

    /// <summary>The save's version as the server last gave it.</summary>
    public string Version { get; set; } = "";

    public void Clear() => (PlovraId, NickName, IsDirty, Version) = (0, "", false, "");

    /// <summary>Reads what the server keeps. It has no file of its own.</summary>
    public static UserPlovraSaveData Unpack(WireValue value) => new("")
    {
        PlovraId = value.IntAt("plovra_id"),
        NickName = value.TextAt("nickname") ?? "",
        Version = value.TextAt("version") ?? "",
    };

    public void Write(BinaryWriter writer)
    {
        writer.Write(FileIOManager.SaveMagic);
        writer.Write(RecordVersion);
        writer.Write(PlovraId);
        writer.Write(NickName);
        writer.Write(IsDirty);
        writer.Write(Version);
    }

    public void Read(BinaryReader reader)
    {
        if (reader.ReadInt32() != FileIOManager.SaveMagic)
            throw new InvalidDataException("read file id error");

        if (reader.ReadInt32() != RecordVersion)
            throw new InvalidDataException("unkown version");

        PlovraId = reader.ReadInt32();
        NickName = reader.ReadString();
        IsDirty = reader.ReadBoolean();
        Version = reader.ReadString();
    }
}
