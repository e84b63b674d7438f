using System.Numerics;
using Velmora.Core.Util.Files;
using static Velmora.Stage.Armatures.ArmatureData;

namespace Velmora.Stage.Armatures;

/// <summary>Turns a skeleton file into what a figure is made of. The log tells what is wrong with the file.</summary>
internal sealed class ArmatureReader
{
    private readonly string path;
    private readonly SkeletonFile.ArmatureEntry source;
    private readonly float frameRate;
    private readonly List<SkeletonFile.BoneEntry> bones;
    private readonly Dictionary<string, int> bonePlaces;
    private readonly Dictionary<string, int> slotPlaces;

    private ArmatureReader(string path, SkeletonFile.ArmatureEntry source, float frameRate)
    {
        this.path = path;
        this.source = source;
        this.frameRate = frameRate;
        bones = SortBones(source.bone);
        bonePlaces = PlacesOf(bones, bone => bone.name);
        slotPlaces = PlacesOf(source.slot, slot => slot.name);
    }

    /// <summary>The figure of a name; none when the text has none, or is no skeleton file.</summary>
    public static ArmatureData? Read(string path, string? text, string? name)
    {
        if (JsonHelper.FromJsonFile<SkeletonFile>(path, text) is not { } file)
            return null;

        if (file.armature.Find(entry => entry.name == name) is not { } found)
        {
            Log.Error($"\"{path}\" has no figure \"{name}\".");
            return null;
        }

        float frameRate = found.frameRate ?? file.frameRate;
        if (frameRate > 0)
            return new ArmatureReader(path, found, frameRate).Read();

        Log.Error($"\"{path}\": \"{name}\" cannot have {frameRate} frames a second; it gets {SkeletonFile.UsualFrameRate}.");
        return new ArmatureReader(path, found, SkeletonFile.UsualFrameRate).Read();
    }

    /// <summary>Brings parents before their children.</summary>
    private static List<SkeletonFile.BoneEntry> SortBones(List<SkeletonFile.BoneEntry> entries)
    {
        Dictionary<string, int> places = PlacesOf(entries, bone => bone.name);
        int[] depths = new int[entries.Count];
        return [.. entries.Index().OrderBy(entry => DepthOf(entry.Index)).Select(entry => entry.Item)];

        int DepthOf(int bone)
        {
            // Up to a bone whose depth is known, and down again. In a ring each bone counts once.
            var way = new Stack<int>();
            for (int next = bone; next >= 0 && depths[next] == 0; next = places.GetValueOrDefault(entries[next].parent ?? "", -1))
            {
                depths[next] = 1;
                way.Push(next);
            }

            while (way.TryPop(out int next))
            {
                int parent = places.GetValueOrDefault(entries[next].parent ?? "", -1);
                depths[next] = parent < 0 ? 1 : depths[parent] + 1;
            }

            return depths[bone];
        }
    }

    /// <summary>Where the entry of each name stands; of two with the same name, the first.</summary>
    private static Dictionary<string, int> PlacesOf<T>(List<T> entries, Func<T, string> nameOf)
    {
        var places = new Dictionary<string, int>(StringComparer.Ordinal);
        for (int i = 0; i < entries.Count; i++)
            places.TryAdd(nameOf(entries[i]), i);

        return places;
    }

    private ArmatureData Read() => new()
    {
        Bones = [.. bones.Select((bone, i) => new Bone(FindParent(bone, i), ToPlace(bone.transform)))],
        Slots = [.. source.slot.Select(ReadSlot)],
        Animations = source.animation.Where(CanEnd).DistinctBy(entry => entry.name).ToDictionary(entry => entry.name, ReadAnimation, StringComparer.Ordinal),
    };

    private Slot ReadSlot(SkeletonFile.SlotEntry slot)
    {
        SkeletonFile.SkinSlotEntry? dress = source.skin.FirstOrDefault()?.slot.Find(entry => entry.name == slot.name);
        IEnumerable<Display> displays = dress?.display.Select(display =>
            new Display(display.name, display.path ?? display.name, new Vector2(display.pivot.x, 1 - display.pivot.y), ToPlace(display.transform))) ?? [];
        return new Slot(slot.name, FindBone(slot.parent), slot.displayIndex, ToVector(slot.color), [.. displays]);
    }

    /// <summary>Whoever waits for an animation would wait for ever when the stage's clock cannot reach its end.</summary>
    private bool CanEnd(SkeletonFile.AnimationEntry entry)
    {
        bool canEnd = entry.duration >= 0 && entry.duration / frameRate * 1000 < int.MaxValue;
        if (!canEnd)
            Log.Error($"\"{path}\": the animation \"{entry.name}\" cannot last {entry.duration} frames and is left out.");

        return canEnd;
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
            int index = slotPlaces.GetValueOrDefault(slot.name, -1);
            Add(PropertyKind.SlotColor, index, slot.colorFrame, frame => ToVector(frame.value));
            Add(PropertyKind.SlotDisplay, index, slot.displayFrame, frame => new Vector4(frame.value));
        }

        // A file can say -0, by which time would run backwards.
        return new Animation(MathF.Abs(entry.duration) / frameRate, entry.fadeInTime, timelines);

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

    private int FindBone(string name) => bonePlaces.GetValueOrDefault(name, -1);

    /// <summary>A bone goes without a parent that is missing, or that would hang on the bone itself.</summary>
    private int FindParent(SkeletonFile.BoneEntry bone, int place) => FindBone(bone.parent ?? "") is var parent && parent < place ? parent : -1;

    private static Place ToPlace(SkeletonFile.TransformEntry place) =>
        new(new Vector2(place.x, -place.y), ToAngles(place.skY, place.skX - place.skY), new Vector2(place.scX, place.scY));

    private static Vector2 ToAngles(float rotation, float skew) =>
        new(float.DegreesToRadians(-rotation), float.DegreesToRadians(-skew));

    private static Vector4 ToVector(SkeletonFile.ColorEntry color) => new Vector4(color.rM, color.gM, color.bM, color.aM) / 100;
}
