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

    /// <summary>A lock or challenge is over, and the player still looks at its outcome; or the lock is open for good.</summary>
    public bool IsDecided { get; set; }

    /// <param name="reader">Stands at the record.</param>
    /// <param name="hasOutcome">Older saves do not say whether it was decided.</param>
    public static EventProgress Read(BinaryReader reader, bool hasOutcome) => new()
    {
        LivesLost = reader.ReadInt32(),
        SecondsPassed = reader.ReadSingle(),
        Taps = reader.ReadInt32(),
        Taken = ReadTaken(reader),
        IsDecided = hasOutcome && reader.ReadBoolean(),
    };

    public void Write(BinaryWriter writer)
    {
        writer.Write(LivesLost);
        writer.Write(SecondsPassed);
        writer.Write(Taps);
        writer.Write(Taken.Count);
        Taken.ForEach(writer.Write);
        writer.Write(IsDecided);
    }

    private static List<int> ReadTaken(BinaryReader reader)
    {
        List<int> taken = [];
        for (int left = reader.ReadInt32(); left > 0; left--)
            taken.Add(reader.ReadInt32());

        return taken;
    }
}
