using System.Numerics;
using Velmora.Core.Util.Files;
using static Velmora.Stage.Armatures.ArmatureData;

namespace Velmora.Stage.Armatures;

/// <summary>Turns a skeleton file into what a figure is made of.</summary>
internal sealed class ArmatureReader(SkeletonFile.ArmatureEntry source, float frameRate)
{
    private readonly List<SkeletonFile.BoneEntry> bones = SortBones(source.bone);

    /// <summary>The figure of a name; none when the text has none, or is no skeleton file.</summary>
    public static ArmatureData? Read(string? text, string? name)
    {
        SkeletonFile? file = JsonHelper.FromJson<SkeletonFile>(text);
        return file?.armature.Find(entry => entry.name == name) is { } found
            ? new ArmatureReader(found, found.frameRate ?? file.frameRate).Read()
            : null;
    }

    /// <summary>Brings parents before their children; a bone whose parent is missing goes without one.</summary>
    private static List<SkeletonFile.BoneEntry> SortBones(List<SkeletonFile.BoneEntry> entries)
    {
        return [.. entries.OrderBy(DepthOf)];

        int DepthOf(SkeletonFile.BoneEntry bone)
        {
            int depth = 0;
            for (SkeletonFile.BoneEntry? next = bone; next is not null && depth <= entries.Count; depth++)
                next = entries.Find(other => other.name == next.parent);

            return depth;
        }
    }

    private ArmatureData Read() => new()
    {
        Bones = [.. bones.Select(bone => new Bone(FindBone(bone.parent), ToPlace(bone.transform)))],
        Slots = [.. source.slot.Select(ReadSlot)],
        Animations = source.animation.DistinctBy(entry => entry.name).ToDictionary(entry => entry.name, ReadAnimation, StringComparer.Ordinal),
    };

    private Slot ReadSlot(SkeletonFile.SlotEntry slot)
    {
        SkeletonFile.SkinSlotEntry? dress = source.skin.FirstOrDefault()?.slot.Find(entry => entry.name == slot.name);
        IEnumerable<Display> displays = dress?.display.Select(display =>
            new Display(display.name, display.path ?? display.name, new Vector2(display.pivot.x, 1 - display.pivot.y), ToPlace(display.transform))) ?? [];
        return new Slot(slot.name, FindBone(slot.parent), slot.displayIndex, ToVector(slot.color), [.. displays]);
    }

    private Animation ReadAnimation(SkeletonFile.AnimationEntry entry)
    {
        Dictionary<Property, Timeline> timelines = [];
        foreach (SkeletonFile.BoneTimelineEntry bone in entry.bone)
        {
            int index = FindBone(bone.name);
            Add(PropertyKind.BonePosition, index, bone.translateFrame, frame => new Vector4(frame.x, -frame.y, 0, 0));
            Add(PropertyKind.BoneAngles, index, bone.rotateFrame, frame => new Vector4(ToAngles(frame.rotate, frame.skew), 0, 0));
            Add(PropertyKind.BoneScale, index, bone.scaleFrame, frame => new Vector4(frame.x, frame.y, 0, 0));
        }

        foreach (SkeletonFile.SlotTimelineEntry slot in entry.slot)
        {
            int index = source.slot.FindIndex(other => other.name == slot.name);
            Add(PropertyKind.SlotColor, index, slot.colorFrame, frame => ToVector(frame.value));
            Add(PropertyKind.SlotDisplay, index, slot.displayFrame, frame => new Vector4(frame.value));
        }

        return new Animation(entry.duration / frameRate, entry.fadeInTime, timelines);

        void Add<T>(PropertyKind kind, int index, List<T> frames, Func<T, Vector4> readValue)
            where T : SkeletonFile.Frame
        {
            if (index < 0 || frames.Count == 0)
                return;

            float time = 0;
            var keys = new Timeline.Key[frames.Count];
            for (int i = 0; i < keys.Length; i++)
            {
                Vector4 value = readValue(frames[i]);

                // Bones turn the short way round.
                if (kind is PropertyKind.BoneAngles && i > 0)
                    value.X = keys[i - 1].Value.X + MathF.IEEERemainder(value.X - keys[i - 1].Value.X, MathF.Tau);

                keys[i] = new Timeline.Key(time / frameRate, value, frames[i].GetEasing());
                time += frames[i].duration;
            }

            timelines[new Property(kind, index)] = new Timeline(keys);
        }
    }

    private int FindBone(string? name) => bones.FindIndex(bone => bone.name == name);

    private static Place ToPlace(SkeletonFile.TransformEntry place) =>
        new(new Vector2(place.x, -place.y), ToAngles(place.skY, place.skX - place.skY), new Vector2(place.scX, place.scY));

    private static Vector2 ToAngles(float rotation, float skew) =>
        new(float.DegreesToRadians(-rotation), float.DegreesToRadians(-skew));

    private static Vector4 ToVector(SkeletonFile.ColorEntry color) => new Vector4(color.rM, color.gM, color.bM, color.aM) / 100;
}
