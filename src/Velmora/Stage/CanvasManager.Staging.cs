using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Stage.Layout;
using Velmora.Stage.Nodes;

namespace Velmora.Stage;

// What the script does with one object. Each operation answers false when there is no object of the name.
public sealed partial class CanvasManager
{
    /// <summary>Stands between a place and a part of what is there. No layout can have it in a name, and no script.</summary>
    internal const char PartMark = '\n';

    /// <summary>Stands between a place and the curves that have led on from there, which no name has either.</summary>
    internal const char WayMark = '\r';

    /// <summary>
    /// In a play for two, the players' characters when they have changed places, so that each player sees the own one on the same side;
    /// else empty.
    /// </summary>
    public static List<string> SwapLocationObjectIdList { get; set; } = [];

    /// <summary>
    /// Whether places on the left and the right are exchanged. All that stands beside the players' characters changes sides with them, or
    /// one would cover the other.
    /// </summary>
    public static bool SwapsSides => SwapLocationObjectIdList.Count > 0;

    public static bool SetPos(string name, float x, float y) => SetPos(name, x, y, 1);

    public static bool SetPos(string name, float x, float y, float scale) => SetPos(name, x, y, scale, time: 0, onDone: null);

    /// <summary>
    /// Moves an object in some seconds. The action runs once, however the movement ends: there, for another movement, or with
    /// the object; without an object at once.
    /// </summary>
    public static bool SetPos(string name, float x, float y, float scale, float time, Action? onDone) =>
        Move(name, locationId: null, new ObjectPosScale(null, new Vector2(x, y), scale), time, onDone);

    /// <summary>
    /// Brings an object to a place that the layout names, whatever the screen's shape, or where another object stands now. Time and
    /// action are as for any other movement.
    /// </summary>
    public static bool SetPos(string name, string locationId, float time = 0, Action? onDone = null) =>
        Move(name, locationId, GetObjectPosScale(locationId), time, onDone);

    /// <summary>The name of the place that an object was last put at; empty when it has none.</summary>
    public static string GetPosName(string name) => FindObject(name)?.PosName ?? "";

    /// <summary>The name that an object goes by on stage; empty when there is no such object.</summary>
    public static string GetNodeName(string name) => FindObject(name)?.Name ?? "";

    /// <summary>
    /// Plays an animation: a count above 0 so many times, 0 for ever, less shows only its end. Figures that know it on a layer
    /// play it; when none does, on layer 0, the object follows the curves of this name. The action runs once when an animation
    /// with an end on layer 0 is over in whatever way.
    /// </summary>
    public static bool SetAnim(string name, string? animation, int count, int layer, Action? onDone)
    {
        if (WithParts(name, found => found.SetAnim(animation, count, layer, onDone)))
            return true;

        if (count != 0)
            onDone?.Invoke();

        return false;
    }

    /// <summary>Brings an object to the end of the curves that it follows, if they have one.</summary>
    public static bool EndCurves(string name) => With(name, found => found.EndCurves());

    /// <summary>Lets the figures of an object that have come to the end of an animation do again what the layout says.</summary>
    public static bool Revive(string name) => WithParts(name, found => found.ForEach(part => part.ReviveFigure()));

    /// <summary>Leads the parts of a name along the curves of a resource.</summary>
    public static bool SetAnim(string name, string? animation, string? part) =>
        WithParts(name, found => found.SetAnim(animation, part));

    /// <summary>Multiplies all colours of an object.</summary>
    public static bool SetColor(string name, float red, float green, float blue, float alpha) =>
        With(name, found => found.SetColor(new Color(red, green, blue, alpha)));

    /// <summary>Gives an object one of the <see cref="EffectNames"/>; any other name is the normal one.</summary>
    public static bool SetEffect(string name, string? effect) => With(name, found => found.SetEffect(effect switch
    {
        EffectNames.Greyscale => Instance.GrayScaleMaterial,
        EffectNames.Sepia => Instance.SepiaMaterial,
        _ => null,
    }));

    public static bool SetFlip(string name, bool isFlipped) => With(name, found => found.Location.IsFlipped = isFlipped);

    /// <summary>Sets a variable, which chooses variants and replaces texts from the next <see cref="ApplyLoad"/> on.</summary>
    public static bool SetObjectVar(string name, string variable, string? value) => With(name, found => found.SetVar(variable, value));

    /// <summary>Moves the lips of an object's figures along with a voice; no data ends that.</summary>
    public static bool SetSpeak(string name, string? data, float level) =>
        WithParts(name, found => found.SetSpeak(data, level));

    /// <summary>Shows or hides an object, or its parts of a name.</summary>
    public static bool ShowObject(string name, bool isShown, string? part = null) =>
        WithParts(name, found => found.Show(isShown, part));

    /// <summary>
    /// Where a place lies: that of an object on stage or, behind a dot, of its part, or else that of a node of the layout. Where
    /// sides are swapped, a node with left or right in its name gives way to the one on the other side. Behind a place and its
    /// <see cref="PartMark"/> stands the way from there to a part; behind a <see cref="WayMark"/> stand curves, for their end. With a
    /// <see cref="PartMark"/> before it, a name is that of the layout, whatever stands on the stage.
    /// </summary>
    public static ObjectPosScale GetObjectPosScale(string locationId)
    {
        if (locationId.LastIndexOfAny([PartMark, WayMark]) is int mark and > 0)
        {
            ObjectPosScale place = GetObjectPosScale(locationId[..mark]);
            string rest = locationId[(mark + 1)..];
            return locationId[mark] == PartMark ? FollowWay(rest, place) : FindEnd(rest, place);
        }

        if (locationId.StartsWith(PartMark))
            return FindInLayout(locationId[1..]);

        string? part = null;
        if (locationId.IndexOf('.') is int dot and > 0)
            (locationId, part) = (locationId[..dot], locationId[(dot + 1)..]);

        return FindObject(locationId) is { } found ? found.GetPosScale(part) : FindInLayout(locationId);
    }

    private static ObjectPosScale FindInLayout(string nodeId)
    {
        CanvasData.Node? node = Document?.GetNode(nodeId);
        if (SwapsSides && node is not null)
            node = FindOnOtherSide(node) ?? node;

        return node switch
        {
            null => new ObjectPosScale(null, Vector2.Zero),
            CanvasData.Anchor anchor => Answer(anchor, anchor.GetPosAndOffset(), anchor.GetScale()),
            _ => Answer(node, node.GetPos(), node.scale),
        };

        static ObjectPosScale Answer(CanvasData.Node node, Vector2 position, float scale) =>
            new(node.name, position, scale, CameraRoot.GetInfluence(node.layer));
    }

    /// <summary>
    /// Where a part of a node lies, seen from the node's place. Of several that share the name, it is the one that shows while the variables
    /// are set so. Without such a part it is that place itself.
    /// </summary>
    internal static ObjectPosScale FindPart(string partId, CanvasData.Node? node, OrderedDictionary<string, string?> variables)
    {
        var whole = new ObjectPosScale(null, Vector2.Zero);
        return node is null ? whole : Find(node, whole, isShown: true) ?? Find(node, whole, isShown: false) ?? whole;

        ObjectPosScale? Find(CanvasData.Node inner, ObjectPosScale outer, bool isShown, string? curves = null)
        {
            // The layout's own curves, too, may lead a part on.
            var own = new ObjectPosScale(null, inner.GetPos(), inner.scale);
            if (!string.IsNullOrEmpty(curves) && GetAnimation(curves) is { Looped: false })
                own = FindEnd(curves, own);

            var place = new ObjectPosScale(null, outer.Pos + (own.Pos * outer.Scale), outer.Scale * own.Scale);
            string? variant = isShown && inner is CanvasData.Variants variants ? variables.GetValueOrDefault(inner.name) ?? variants.@default ?? "" : null;
            return inner.Children
                .Where(child => variant is null || child.name == variant)
                .Select(child => Find(child, place, isShown, (inner as CanvasData.Animation)?.path))
                .LastOrDefault(found => found is not null) ?? (inner.id == partId && variant is null ? place : null);
        }
    }

    /// <summary>Where curves lead that begin at a place.</summary>
    internal static ObjectPosScale FindEnd(string curves, ObjectPosScale place) => GetAnimation(curves) is not { } animation ? place : place with
    {
        Pos = place.Pos + (animation.GetCurve<Vector2>("pos")?.Get(animation.Length) ?? Vector2.Zero),
        Scale = place.Scale * (animation.GetCurve<float>("scale")?.Get(animation.Length) ?? 1),
    };

    /// <summary>
    /// Where a way leads from a place: so far to the right, so far up, and to so much of its size. Scenes that an older game kept say
    /// "node.part" instead.
    /// </summary>
    private static ObjectPosScale FollowWay(string way, ObjectPosScale place)
    {
        ObjectPosScale step = way.Split(' ') is [var x, var y, var last] && float.TryParse(last, out float scale)
            ? new(null, new Vector2(float.Parse(x), float.Parse(y)), scale)
            : FindPart(way[(way.IndexOf('.') + 1)..], Document?.GetNode(way.Split('.')[0]), []);
        return place with { Pos = place.Pos + (step.Pos * place.Scale), Scale = place.Scale * step.Scale };
    }

    private static CanvasData.Node? FindOnOtherSide(CanvasData.Node node)
    {
        string name = node.name.Contains("left") ? node.name.Replace("left", "right") : node.name.Replace("right", "left");
        return name == node.name ? null : Document!.Nodes.Find(other => other.name == name);
    }

    private static bool Move(string name, string? locationId, ObjectPosScale target, float time, Action? onDone)
    {
        if (FindObject(name) is not { } found)
        {
            onDone?.Invoke();
            return false;
        }

        found.SetPos(locationId, target, time, onDone);
        return true;
    }

    private static bool With(string name, Action<StageObject> action)
    {
        if (FindObject(name) is not { } found)
            return false;

        action(found);
        return true;
    }

    /// <summary>For what concerns the parts of an object, which must be built for it.</summary>
    private static bool WithParts(string name, Action<StageObject> action) => With(name, found =>
    {
        found.ApplyLoad();
        action(found);
    });

    /// <summary>Where something stands on the canvas, and how far its layer follows the stage's camera.</summary>
    public sealed record ObjectPosScale(string? Name, Vector2 Pos, float Scale = 1, float Influence = 1);

    public static class EffectNames
    {
        public const string Normal = "normal";
        public const string Greyscale = "greyscale";
        public const string Sepia = "sepia";
    }
}
