using System.Numerics;
using static Velmora.Stage.Armatures.ArmatureData;

namespace Velmora.Stage.Armatures;

/// <summary>A figure on stage: what it wears, what it does, and the pose that follows from that.</summary>
internal sealed class Armature(ArmatureData data)
{
    /// <summary>Begins the names of the slots that tags mean which stand before any colon.</summary>
    public const string UsualSlot = "tag";

    /// <summary>Those on the highest layer first.</summary>
    private readonly List<ArmatureMotion> motions = [];

    /// <summary>The display that each slot shows; -1 is none.</summary>
    private readonly int[] displays = [.. data.Slots.Select(slot => slot.DisplayIndex)];

    private readonly Matrix3x2[] bones = new Matrix3x2[data.Bones.Count];

    /// <summary>True when the figure has come to the end of what it did.</summary>
    public bool IsStill => motions.TrueForAll(static motion => motion.Layer > 0 || motion.IsOver);

    public bool HasAnimation(string name) => data.Animations.ContainsKey(name);

    /// <summary>
    /// Plays an animation some times, or for ever with 0. The action runs once, when it is over or another one takes its
    /// place. None when the figure does not know the animation.
    /// </summary>
    public ArmatureMotion? Play(string name, int playTimes, int layer = 0, string group = "", Action? onEnd = null)
    {
        if (!data.Animations.TryGetValue(name, out Animation? animation))
            return null;

        var motion = new ArmatureMotion(animation, playTimes, onEnd) { Layer = layer, Group = group };
        Replace(motion, animation.FadeTime);
        return motion;
    }

    /// <summary>Takes the last pose of an animation at once and stays so.</summary>
    public void ShowEnd(string name)
    {
        var motion = new ArmatureMotion(data.Animations[name], playTimes: 1, onEnd: null) { Layer = 0, Group = "" };
        motion.SkipToEnd();
        Replace(motion, fadeTime: 0);
    }

    /// <summary>Shows in all slots what the figure wears by nature.</summary>
    public void Undress()
    {
        for (int i = 0; i < displays.Length; i++)
            displays[i] = data.Slots[i].DisplayIndex;
    }

    /// <summary>
    /// Puts things on, as in "eyes:happy,mouth:smile,open,hat:". Slots whose names begin with a word before a colon show their
    /// first display that has one of the words after it in its name, or nothing. Words before any colon mean slots named "tag".
    /// </summary>
    public void Dress(string? tags)
    {
        foreach ((string key, List<string> words) in ReadTags(tags ?? ""))
        {
            foreach ((int i, Slot slot) in data.Slots.Index().Where(entry => entry.Item.Name.StartsWith(key, StringComparison.Ordinal)))
                displays[i] = slot.Displays.FindIndex(display => words.Exists(display.Name.Contains));
        }
    }

    public void Advance(float seconds)
    {
        foreach (ArmatureMotion motion in motions)
            motion.Advance(seconds);

        // Whoever waited may start new motions.
        for (int i = 0; i < motions.Count; i++)
            motions[i].TellEnd();

        motions.RemoveAll(static motion => motion.IsGone);
    }

    /// <summary>Brings what has an end there, or to the end of its present pass.</summary>
    public void FinishMotions()
    {
        float time = 0;
        foreach (ArmatureMotion motion in motions)
            time = Math.Max(time, motion.TimeLeft);

        if (time > 0)
            Advance(time);
    }

    /// <summary>Ends everything; whoever waits goes on.</summary>
    public void Stop()
    {
        ArmatureMotion[] stopped = [.. motions];
        motions.Clear();
        foreach (ArmatureMotion motion in stopped)
        {
            motion.Leave(0);
            motion.TellEnd();
        }
    }

    /// <summary>Calls an action with each picture that shows, back to front, with its place on the figure and its colour.</summary>
    public void Pose(Action<Display, Matrix3x2, Vector4> show)
    {
        for (int i = 0; i < bones.Length; i++)
        {
            (int parent, Place rest) = data.Bones[i];
            Vector4 position = Blend(PropertyKind.BonePosition, i, Vector4.Zero);
            Vector4 angles = Blend(PropertyKind.BoneAngles, i, Vector4.Zero);
            Vector4 scale = Blend(PropertyKind.BoneScale, i, Vector4.One);
            bones[i] = new Place(
                rest.Position + new Vector2(position.X, position.Y),
                rest.Angles + new Vector2(angles.X, angles.Y),
                rest.Scale * new Vector2(scale.X, scale.Y)).ToMatrix();
            if (parent >= 0)
                bones[i] *= bones[parent];
        }

        for (int i = 0; i < displays.Length; i++)
        {
            Slot slot = data.Slots[i];
            int index = FindDisplay(i);
            if (index < 0 || index >= slot.Displays.Count)
                continue;

            Display display = slot.Displays[index];
            Matrix3x2 bone = slot.Bone < 0 ? Matrix3x2.Identity : bones[slot.Bone];
            show(display, display.Place.ToMatrix() * bone, Blend(PropertyKind.SlotColor, i, slot.Color));
        }
    }

    /// <summary>The beginnings of slots' names with the words that stand behind each.</summary>
    public static OrderedDictionary<string, List<string>> ReadTags(string text)
    {
        OrderedDictionary<string, List<string>> tags = new(StringComparer.Ordinal);
        string key = UsualSlot;
        foreach (string item in text.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            int colon = item.IndexOf(':');
            if (colon == 0)
                continue;

            if (colon > 0)
                key = item[..colon];

            tags.TryAdd(key, []);
            if (colon < item.Length - 1)
                tags[key].Add(item[(colon + 1)..]);
        }

        return tags;
    }

    private void Replace(ArmatureMotion motion, float fadeTime)
    {
        foreach (ArmatureMotion other in motions)
        {
            if (other.Layer == motion.Layer && other.Group == motion.Group)
                other.Leave(fadeTime);
        }

        int next = motions.FindIndex(other => other.Layer < motion.Layer);
        motions.Insert(next < 0 ? motions.Count : next, motion);
    }

    /// <summary>
    /// What all motions together make of a property: those of a layer share by their weights what higher layers left, and
    /// what none of them takes stays as it is at rest.
    /// </summary>
    private Vector4 Blend(PropertyKind kind, int index, Vector4 rest)
    {
        Vector4 value = rest;
        float left = 1;
        for (int i = 0; i < motions.Count && left > 0;)
        {
            int layer = motions[i].Layer;
            Vector4 change = Vector4.Zero;
            float share = 0;
            for (; i < motions.Count && motions[i].Layer == layer; i++)
            {
                if (!motions[i].Animation.Timelines.TryGetValue(new Property(kind, index), out Timeline? timeline))
                    continue;

                change += (timeline.At(motions[i].Time) - rest) * motions[i].Share;
                share += motions[i].Share;
            }

            value += change * (left / Math.Max(share, 1));
            left -= left * Math.Min(share, 1);
        }

        return value;
    }

    /// <summary>Displays cannot be mixed: the first motion that mostly counts decides, or what the figure wears.</summary>
    private int FindDisplay(int slot)
    {
        foreach (ArmatureMotion motion in motions)
        {
            if (motion.Share >= 0.5f && motion.Animation.Timelines.TryGetValue(new Property(PropertyKind.SlotDisplay, slot), out Timeline? timeline))
                return (int)timeline.At(motion.Time).X;
        }

        return displays[slot];
    }
}
