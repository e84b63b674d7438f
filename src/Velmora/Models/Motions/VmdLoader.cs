using System.Globalization;
using System.Numerics;
using System.Text;
using Velmora.Data.Resources;
using Velmora.Engine.Animation;
using Velmora.Models.Files;

namespace Velmora.Models.Motions;

/// <summary>Loads motions and poses for figures. Bones and morphs are found by their names, which are in the old Japanese code page.</summary>
public static partial class VmdLoader
{
    private const string MotionMagic = "Vocaloid Motion Data 0002";
    private const string PoseMagic = "Vocaloid Pose Data file";
    private const int JapaneseCodePage = 932;

    private static readonly Encoding Japanese = CodePagesEncodingProvider.Instance.GetEncoding(JapaneseCodePage)!;

    /// <summary>A motion or a pose of the installed resource provider; none when there is no such file, or it is neither.</summary>
    public static VmdMotion? Load(string name) => ResourceProvider.LoadBytes(name) switch
    {
        null => null,
        var bytes when StartsWithMagic(bytes, PoseMagic) => LoadVpd(bytes, name),
        var bytes => LoadVmd(bytes, name),
    };

    public static VmdMotion? LoadVmd(string name) => ResourceProvider.LoadBytes(name) is { } bytes ? LoadVmd(bytes, name) : null;

    public static VmdMotion? LoadVpd(string name) => ResourceProvider.LoadBytes(name) is { } bytes ? LoadVpd(bytes, name) : null;

    /// <summary>Reads a motion; none when the bytes are something else.</summary>
    /// <exception cref="IOException">The file ends too early.</exception>
    public static VmdMotion? LoadVmd(byte[] bytes, string name)
    {
        const int HeaderSize = 50;
        const int CameraFrameSize = 61;
        const int LightFrameSize = 28;
        const int ShadowFrameSize = 9;
        if (!StartsWithMagic(bytes, MotionMagic))
            return null;

        var motion = new VmdMotion(name);
        var file = new ModelReader(bytes);
        file.Skip(HeaderSize);
        ReadBones(ref file, motion);
        ReadMorphs(ref file, motion);

        // Old files end behind the lights or the shadows, and a section that is cut short is the last one.
        bool goesOn = SkipFrames(ref file, CameraFrameSize) && SkipFrames(ref file, LightFrameSize)
            && file.Left > 8 && SkipFrames(ref file, ShadowFrameSize) && file.Left > 0;
        if (goesOn)
            ReadSwitches(ref file, motion);

        return motion;
    }

    /// <summary>Reads a pose; none when the bytes are something else.</summary>
    /// <exception cref="FormatException">A number is none.</exception>
    public static VmdMotion? LoadVpd(byte[] bytes, string name)
    {
        if (!StartsWithMagic(bytes, PoseMagic))
            return null;

        string text = Decode(bytes).ReplaceLineEndings("\r");
        if (text.Split(';', 3) is not [_, _, var rest])
            return null;

        var motion = new VmdMotion(name);
        int at = 0;
        while (ReadUpTo('{') is not null && ReadUpTo('\r') is { } bone
            && ReadUpTo(';')?.Split(',') is { Length: >= 3 } position
            && ReadUpTo('\r') is not null && ReadUpTo(';')?.Split(',') is { Length: >= 4 } rotation)
        {
            motion.boneCurves[bone] = FramesToBoneCurves(
            [
                new BoneFrame(
                    0,
                    new Vector3(Number(position[0]), Number(position[1]), Number(position[2])),
                    new Quaternion(Number(rotation[0]), Number(rotation[1]), Number(rotation[2]), Number(rotation[3]))),
            ]);
        }

        return motion;

        // What stands before the next mark; none when there is no further one.
        string? ReadUpTo(char mark)
        {
            int end = rest.IndexOf(mark, at);
            if (end < 0)
                return null;

            string read = rest[at..end];
            at = end + 1;
            return read;
        }

        static float Number(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
    }

    private static bool StartsWithMagic(byte[] bytes, string magic) => bytes.AsSpan().StartsWith(Encoding.ASCII.GetBytes(magic));

    private static void ReadBones(ref ModelReader file, VmdMotion motion)
    {
        const int InterpolationSize = 64;
        var frames = new OrderedDictionary<string, List<BoneFrame>>();
        for (int left = file.ReadInt32(); left > 0; left--)
        {
            string bone = ReadName(ref file, 15);
            var frame = new BoneFrame(
                file.ReadUInt32(),
                file.ReadVector3(),
                new Quaternion(file.ReadFloat(), file.ReadFloat(), file.ReadFloat(), file.ReadFloat()),
                file.ReadBytes(InterpolationSize)[..16].ToArray());
            ListOf(frames, bone).Add(frame);
        }

        foreach ((string bone, List<BoneFrame> own) in frames)
            motion.boneCurves.Add(bone, FramesToBoneCurves(own));
    }

    private static void ReadMorphs(ref ModelReader file, VmdMotion motion)
    {
        var frames = new OrderedDictionary<string, List<(uint Number, float Weight)>>();
        for (int left = file.ReadInt32(); left > 0; left--)
            ListOf(frames, ReadName(ref file, 15)).Add((file.ReadUInt32(), file.ReadFloat()));

        foreach ((string morph, List<(uint Number, float Weight)> own) in frames)
        {
            var keys = InOrder(own, frame => frame.Number).Select(frame => (BoneFrame.TimeOf(frame.Number), frame.Weight));
            motion.morphCurves.Add(morph, MakeCurve([.. keys], (from, to) => to - from));
        }
    }

    private static void ReadSwitches(ref ModelReader file, VmdMotion motion)
    {
        for (int left = file.ReadInt32(); left > 0; left--)
        {
            float time = BoneFrame.TimeOf(file.ReadUInt32());
            file.Skip(1);
            for (int entries = file.ReadInt32(); entries > 0; entries--)
                Switch(motion, ReadName(ref file, 20), time, isOff: file.ReadByte() == 0);
        }
    }

    /// <summary>A chain works until it is first switched, and every switch is a short step, not a slope.</summary>
    private static void Switch(VmdMotion motion, string chain, float time, bool isOff)
    {
        const float HalfFrame = 0.016666668f;
        const float Step = 0.0033333336f;
        if (!motion.ikCurves.TryGetValue(chain, out Curve? curve))
        {
            motion.ikCurves.Add(chain, curve = new Curve());
            if (time > HalfFrame && isOff)
                AddIfFree(0, 0);
        }

        float value = isOff ? 1 : 0;
        if (curve.Keys is [.., var last] && last.Value >= 0.5f != isOff)
            AddIfFree(time - Step, 1 - value);

        AddIfFree(time, value);

        void AddIfFree(float at, float what)
        {
            if (curve.Keys.All(key => key.Time != at))
                curve.Add(new CurveKey(at, what));
        }
    }

    private static List<T> ListOf<T>(OrderedDictionary<string, List<T>> lists, string name)
    {
        if (!lists.TryGetValue(name, out List<T>? list))
            lists.Add(name, list = []);

        return list;
    }

    /// <summary>Skips a section; false when the file ends before it does.</summary>
    private static bool SkipFrames(ref ModelReader file, int size)
    {
        long length = Math.Max(0L, file.ReadInt32()) * size;
        if (length > file.Left)
            return false;

        file.Skip((int)length);
        return true;
    }

    private static string ReadName(ref ModelReader file, int length) => Decode(file.ReadBytes(length)).Replace("\n", "");

    /// <summary>The text before the first zero.</summary>
    private static string Decode(ReadOnlySpan<byte> bytes)
    {
        int end = bytes.IndexOf((byte)0);
        return Japanese.GetString(end < 0 ? bytes : bytes[..end]);
    }
}
