namespace Velmora.Stage.Armatures;

/// <summary>
/// A skeleton file as it is written: y goes down, angles are degrees, times are frames. Entries that are not named here, such
/// as deformed pictures and bones that reach for a target, are passed over.
/// </summary>
internal sealed class SkeletonFile
{
    public const float UsualFrameRate = 24;

    public float frameRate = UsualFrameRate;
    public List<ArmatureEntry> armature = [];

    internal sealed class ArmatureEntry
    {
        public string name = "";
        public float? frameRate;
        public List<BoneEntry> bone = [];
        public List<SlotEntry> slot = [];
        public List<SkinEntry> skin = [];
        public List<AnimationEntry> animation = [];
    }

    internal sealed class BoneEntry
    {
        public string name = "";
        public string? parent;
        public TransformEntry transform = new();
    }

    internal sealed class TransformEntry
    {
        public float x, y, skX, skY, scX = 1, scY = 1;
    }

    internal sealed class SlotEntry
    {
        public string name = "";
        public string parent = "";
        public int displayIndex;
        public ColorEntry color = new();
    }

    /// <summary>How much is left of each channel, in parts of a hundred.</summary>
    internal sealed class ColorEntry
    {
        public float rM = 100, gM = 100, bM = 100, aM = 100;
    }

    internal sealed class SkinEntry
    {
        public List<SkinSlotEntry> slot = [];
    }

    internal sealed class SkinSlotEntry
    {
        public string name = "";
        public List<DisplayEntry> display = [];
    }

    internal sealed class DisplayEntry
    {
        public string name = "";

        /// <summary>The picture in the atlas, when it is not called like the display.</summary>
        public string? path;
        public TransformEntry transform = new();
        public PivotEntry pivot = new();
    }

    internal sealed class PivotEntry
    {
        public float x = 0.5f, y = 0.5f;
    }

    internal sealed class AnimationEntry
    {
        public string name = "";
        public float duration = 1;
        public float fadeInTime;
        public List<BoneTimelineEntry> bone = [];
        public List<SlotTimelineEntry> slot = [];
    }

    internal sealed class BoneTimelineEntry
    {
        public string name = "";
        public List<PointFrame> translateFrame = [];
        public List<TurnFrame> rotateFrame = [];
        public List<ScaleFrame> scaleFrame = [];
    }

    internal sealed class SlotTimelineEntry
    {
        public string name = "";
        public List<ColorFrame> colorFrame = [];
        public List<DisplayFrame> displayFrame = [];
    }

    /// <summary>A key, and how it passes into the next one; without an easing it stays until then.</summary>
    internal abstract class Frame
    {
        public float duration = 1;
        public float? tweenEasing;

        /// <summary>A way of its own into the next key, in place of an easing; it is taken as even.</summary>
        public float[]? curve;

        public float? GetEasing() => tweenEasing ?? (curve is null ? null : 0);
    }

    internal sealed class PointFrame : Frame
    {
        public float x, y;
    }

    internal sealed class TurnFrame : Frame
    {
        public float rotate, skew;
    }

    internal sealed class ScaleFrame : Frame
    {
        public float x = 1, y = 1;
    }

    internal sealed class ColorFrame : Frame
    {
        public ColorEntry value = new();
    }

    internal sealed class DisplayFrame : Frame
    {
        public int value;
    }
}
