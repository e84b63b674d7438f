using System.Buffers.Binary;

namespace Velmora.Stage.Armatures;

/// <summary>Opens and closes a figure's mouth along with a voice, by mixing a closed and an open pose.</summary>
internal sealed class LipSync
{
    /// <summary>What a figure has to know to speak, beside <see cref="Closed"/>.</summary>
    public const string Open = "speak_max";

    private const string Closed = "speak_min";
    private const int HeaderLength = 12;

    private readonly Armature armature;
    private readonly int rate;
    private readonly float[] levels;
    private readonly ArmatureMotion closed;
    private readonly ArmatureMotion open;
    private int time;

    private LipSync(Armature armature, int rate, float[] levels)
    {
        this.armature = armature;
        this.rate = rate;
        this.levels = levels;
        closed = armature.Play(Closed, playTimes: 0, layer: 1, Closed)!;
        open = armature.Play(Open, playTimes: 0, layer: 1, Open)!;
        Advance(0);
    }

    /// <summary>
    /// Starts to speak with the mouth openings of a lip-sync file, each multiplied by a weight. None when the figure cannot
    /// speak or the file is damaged.
    /// </summary>
    public static LipSync? Start(Armature armature, byte[] file, float weight)
    {
        if (!armature.HasAnimation(Closed) || !armature.HasAnimation(Open) || ReadHead(file) is not var (rate, count))
            return null;

        float[] levels = new float[count];
        for (int i = 0; i < count; i++)
            levels[i] = Math.Min(1, weight * BinaryPrimitives.ReadSingleLittleEndian(file.AsSpan(HeaderLength + (i * sizeof(float)))));

        return new LipSync(armature, rate, levels);
    }

    /// <summary>How many mouth openings a file has for a second, and how many in all; none when it is damaged or something else.</summary>
    public static (int Rate, int Count)? ReadHead(ReadOnlySpan<byte> file)
    {
        if (file.Length < HeaderLength)
            return null;

        // The first four bytes can be anything.
        int version = BinaryPrimitives.ReadInt32LittleEndian(file[4..]);
        int rate = BinaryPrimitives.ReadInt16LittleEndian(file[8..]);
        int count = BinaryPrimitives.ReadInt16LittleEndian(file[10..]);
        return version == 1 && rate > 0 && count > 0 && file.Length >= HeaderLength + (count * sizeof(float)) ? (rate, count) : null;
    }

    /// <summary>Follows the voice by some milliseconds; false when it has ended.</summary>
    public bool Advance(int milliseconds)
    {
        time += milliseconds;
        (int index, int beyond) = Math.DivRem(time * rate, 1000);
        if (index >= levels.Length)
            return false;

        float next = levels[Math.Min(index + 1, levels.Length - 1)];
        open.Weight = float.Lerp(levels[index], next, beyond / 1000f);
        closed.Weight = 1 - open.Weight;
        return true;
    }

    /// <summary>Gives the mouth back.</summary>
    public void Stop()
    {
        closed.Leave(closed.Animation.FadeTime);
        open.Leave(open.Animation.FadeTime);
        armature.Play("speak_stop", playTimes: 1, layer: 1, Closed);
        armature.Play("speak_stop", playTimes: 1, layer: 1, Open);
    }
}
