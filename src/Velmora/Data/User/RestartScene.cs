namespace Velmora.Data.User;

/// <summary>What a scene was like when a block of the script began once more.</summary>
/// <param name="State">The scene state, as its JSON text.</param>
/// <param name="Texts">The texts among the story's flags. Nothing else in a save holds them, for the script sets them anew.</param>
public sealed record RestartScene(string State, Dictionary<string, string> Texts)
{
    /// <param name="reader">Stands at the record.</param>
    /// <param name="hasTexts">Older saves do not hold them.</param>
    public static RestartScene Read(BinaryReader reader, bool hasTexts)
    {
        var scene = new RestartScene(reader.ReadString(), []);
        for (int left = hasTexts ? reader.ReadInt32() : 0; left > 0; left--)
            scene.Texts[reader.ReadString()] = reader.ReadString();

        return scene;
    }

    public void Write(BinaryWriter writer)
    {
        writer.Write(State);
        writer.Write(Texts.Count);
        foreach ((string name, string text) in Texts)
        {
            writer.Write(name);
            writer.Write(text);
        }
    }
}
