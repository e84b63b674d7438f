namespace Velmora.Data.User;

/// <summary>A record with a file of its own.</summary>
public interface IBinaryRecord
{
    string Path { get; set; }

    void Write(BinaryWriter writer);

    /// <summary>Fills the record; a file of another kind or version is an error.</summary>
    void Read(BinaryReader reader);
}
