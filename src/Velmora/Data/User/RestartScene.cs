namespace Velmora.Data.User;

/// <summary>What a scene was like when a block of the script began once more.</summary>
/// <param name="State">The scene state, as its JSON text.</param>
/// <param name="Texts">The texts among the story's flags. Nothing else in a save holds them, for the script sets them anew.</param>
public sealed record RestartScene(string State, Dictionary<string, string> Texts)
{
    /// <param name="reader">Stands at the texts.</param>
    public void ReadTexts(BinaryReader reader)
    {
        for (int left = reader.ReadInt32(); left > 0; left--)
            Texts[reader.ReadString()] = reader.ReadString();
    }

    public void WriteTexts(BinaryWriter writer)
    {
        writer.Write(Texts.Count);
        foreach ((string name, string text) in Texts)
        {
            writer.Write(name);
            writer.Write(text);
        }
    }
}
