namespace Velmora.Data.User;

/// <summary>How far the player has come in a choice, a dial lock or a challenge that is not over yet.</summary>
public sealed class EventProgress
{
    public int LivesLost { get; set; }

    /// <summary>How long its countdown has run.</summary>
    public float SecondsPassed { get; set; }

    /// <summary>Taps that have counted.</summary>
    public int Taps { get; set; }

    /// <summary>Where the options lead that were taken so far.</summary>
    public List<int> Taken { get; init; } = [];

    public static EventProgress Read(BinaryReader reader) => new()
    {
        LivesLost = reader.ReadInt32(),
        SecondsPassed = reader.ReadSingle(),
        Taps = reader.ReadInt32(),
        Taken = ReadTaken(reader),
    };

    public void Write(BinaryWriter writer)
    {
        writer.Write(LivesLost);
        writer.Write(SecondsPassed);
        writer.Write(Taps);
        writer.Write(Taken.Count);
        Taken.ForEach(writer.Write);
    }

    private static List<int> ReadTaken(BinaryReader reader)
    {
        List<int> taken = [];
        for (int left = reader.ReadInt32(); left > 0; left--)
            taken.Add(reader.ReadInt32());

        return taken;
    }
}
