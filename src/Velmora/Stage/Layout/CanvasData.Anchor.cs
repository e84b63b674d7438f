using System.Numerics;
using Velmora.Core.Util.Display;

namespace Velmora.Stage.Layout;

public sealed partial class CanvasData
{
    /// <summary>A place for objects to stand at, which lies a little elsewhere on screens of other shapes.</summary>
    public sealed class Anchor() : Node("anchor")
    {
        private const int AspectCount = 10;

        /// <summary>Where places at the sides lie on screens of four shapes, unless the document says it.</summary>
        private static readonly (Vector2 Aspect, Vector2 Offset)[] SideDefaults =
        [
            (new(9, 19.5f), new(0, -40)),
            (new(9, 16), new(0, 0)),
            (new(2, 3), new(0, 20)),
            (new(3, 4), new(0, 10)),
        ];

        private readonly AspectData[] aspects = [.. Enumerable.Repeat(new AspectData { Scale = 1 }, AspectCount)];

        /// <summary>A number of an entry, to read and to write.</summary>
        private delegate ref float Slot(Anchor anchor);

        /// <summary>The screen shapes that the anchor knows; entries without a shape are unused.</summary>
        public IReadOnlyList<AspectData> AspectDataList => aspects;

        /// <summary>The attributes of the entries, which are numbered.</summary>
        internal static IEnumerable<NodeField> AspectFields { get; } = [.. Enumerable.Range(0, AspectCount).SelectMany(FieldsOf)];

        /// <summary>The entry whose shape comes nearest to the screen's; an empty one, with scale 0, when there is none.</summary>
        public AspectData FindAspectData()
        {
            float screen = (float)AspectModeTable.ScreenHeight / AspectModeTable.ScreenWidth;
            return aspects
                .Where(entry => entry.Aspect != Vector2.Zero)
                .DefaultIfEmpty()
                .MinBy(entry => MathF.Abs(screen - entry.AspectPercent));
        }

        public Vector2 GetPosAndOffset() => GetPos() + FindAspectData().Offset;

        public float GetScale() => FindAspectData().Scale is float factor and > 0 ? scale * factor : scale;

        /// <summary>Fills the unused entries of a place whose name begins with "left" or "right".</summary>
        public void SetDefault()
        {
            if (!name.StartsWith("left", StringComparison.OrdinalIgnoreCase) && !name.StartsWith("right", StringComparison.OrdinalIgnoreCase))
                return;

            foreach ((int i, (Vector2 aspect, Vector2 offset)) in SideDefaults.Index())
            {
                if ((aspects[i].Aspect, aspects[i].Offset) == default)
                    (aspects[i].Aspect, aspects[i].Offset) = (aspect, offset);
            }
        }

        private static IEnumerable<NodeField> FieldsOf(int i) =>
        [
            Field($"aspect{i}_w", anchor => ref anchor.aspects[i].Aspect.X),
            Field($"aspect{i}_h", anchor => ref anchor.aspects[i].Aspect.Y),
            Field($"aspectOffset{i}_x", anchor => ref anchor.aspects[i].Offset.X),
            Field($"aspectOffset{i}_y", anchor => ref anchor.aspects[i].Offset.Y),
            Field($"aspectScale{i}", anchor => ref anchor.aspects[i].Scale),
        ];

        private static NodeField Field(string name, Slot slot) =>
            new(name, typeof(float), node => slot((Anchor)node), (node, value) => slot((Anchor)node) = (float)value!);
    }

    /// <summary>How an anchor lies on screens of one shape.</summary>
    public struct AspectData
    {
        /// <summary>The shape, in any unit.</summary>
        public Vector2 Aspect;

        public Vector2 Offset;

        public float Scale;

        public readonly float AspectPercent => Aspect.Y / Aspect.X;
    }
}
