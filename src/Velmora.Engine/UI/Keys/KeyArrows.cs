using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI.Controls;

namespace Velmora.Engine.UI.Keys;

/// <summary>Knows where the arrow keys lead: to the nearest thing on that side.</summary>
internal sealed class KeyArrows
{
    /// <summary>How much worse it is to lie aside than to lie further on.</summary>
    private const float AsideWeight = 3;

    private const float OffsetWeight = 0.3f;

    /// <summary>Of two things that are equally near, the one that leads on is nearer, by so many pixels.</summary>
    private const float WayOnLead = 1;

    private static readonly Vector2[] Directions = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    /// <summary>All there is, as one reads it.</summary>
    private readonly KeyThing[] things;

    /// <summary>What each thing lies on.</summary>
    private readonly Dictionary<KeyThing, KeyThing[]> grounds;

    private readonly KeyThing start;

    private KeyArrows(Control from)
    {
        things = [.. KeyReach.Things];
        start = Array.Find(things, thing => thing.Control == from) ?? new KeyThing(from, from.Layout.ScreenRect);

        // The key before this one may have brought something up over it.
        if (!things.Contains(start))
            things = [start, .. things];

        grounds = things.ToDictionary(thing => thing, thing => Array.FindAll(things, ground => LiesOn(thing, ground)));
    }

    /// <summary>
    /// The nearest control on one side of another, first of all in the same list. Who has scrolled on from what is chosen comes back to it.
    /// </summary>
    public static Control? FindBeside(Control from, Vector2 direction)
    {
        if (KeyReach.FindList(from) is { } list && FindWay(list, from, direction) > 0)
            return from;

        var arrows = new KeyArrows(from);
        return (arrows.FindNext(arrows.start, direction) ?? arrows.FindLeftOut(direction))?.Control;
    }

    /// <summary>
    /// The list that has to be read on before the next thing above or below is chosen: more than it can show may stand between, and what
    /// stands at its end. None where a choice passes over nothing.
    /// </summary>
    public static ScrollView? FindTextBefore(Control? next, Control from, Vector2 direction)
    {
        if (direction.Y == 0)
            return null;

        if (next is not null && KeyReach.FindList(next) is { } list)
            return FindWay(list, next, direction) > list.Viewport!.Size.Y ? list : null;

        return KeyReach.FindList(from) is { Content: { } content } left && left.IsMoreHidden(direction.Y) && EndsWithText(content.ScreenRect, from.Layout.ScreenRect)
            ? left
            : null;

        bool EndsWithText(Rect list, Rect last) => (direction.Y < 0 ? last.Min.Y - list.Min.Y : list.Max.Y - last.Max.Y) > last.Height / 2;
    }

    /// <summary>How far a list has yet to be scrolled up or down until all of a control is in sight.</summary>
    private static float FindWay(ScrollView list, Control control, Vector2 direction) => list.FindWayTo(control.Layout, 0) * -direction.Y;

    private static KeyThing? FindNearest(IEnumerable<KeyThing> things, Rect from, Vector2 direction) => things
        .Where(thing => LiesBeside(from, thing.Place, direction))
        .MinBy(thing => Distance(from, thing.Place, direction) - (thing.Control.Keys.HasFlag(ControlKeys.WayOn) ? WayOnLead : 0));

    /// <summary>To what a list hides one comes only past all that it shows.</summary>
    private static bool LiesBehindList(KeyThing hidden, Rect from, Vector2 direction) =>
        hidden.List!.Viewport!.ScreenRect is var window
        && LiesBeside(from, window, direction)
        && LiesBeside(window, hidden.Place, direction);

    /// <summary>Whether a thing lies on another one; in different lists they only pass each other.</summary>
    private static bool LiesOn(KeyThing thing, KeyThing ground) =>
        thing != ground && thing.List == ground.List && ground.Place.Contains(thing.Place.Center);

    /// <summary>
    /// Whether the middle of the smaller of two rectangles lies beyond the edge of the larger one, and not much more aside than on. Where
    /// one lies on the other, the larger one's middle has to lie beyond the edge of the smaller.
    /// </summary>
    private static bool LiesBeside(Rect from, Rect to, Vector2 direction)
    {
        const float Steepest = 2;
        bool isOnOther = from.Contains(to.Center) || to.Contains(from.Center);
        Vector2 size = isOnOther ? Vector2.Min(from.Size, to.Size) : Vector2.Max(from.Size, to.Size);
        float way = Vector2.Dot(to.Center - from.Center, direction);
        return way > Vector2.Dot(size / 2, Vector2.Abs(direction)) && GapAside(from, to, direction) < way * Steepest;
    }

    private static float GapAside(Rect from, Rect to, Vector2 direction)
    {
        Vector2 gap = Vector2.Abs(to.Center - from.Center) - ((from.Size + to.Size) / 2);
        return Math.Max(0, Vector2.Dot(gap, Vector2.One - Vector2.Abs(direction)));
    }

    /// <summary>How far on a rectangle lies, and how far aside, which counts little where the two overlap as seen in the direction.</summary>
    private static float Distance(Rect from, Rect to, Vector2 direction)
    {
        Vector2 way = to.Center - from.Center;
        float offset = Vector2.Dot(Vector2.Abs(way), Vector2.One - Vector2.Abs(direction));
        return Vector2.Dot(way, direction) + (GapAside(from, to, direction) * AsideWeight) + (offset * OffsetWeight);
    }

    /// <summary>Whether a control has a use of its own for an arrow.</summary>
    private static bool IsTakenBy(Control control, Vector2 direction) =>
        control is IKeyHandler && (control is Slider { Origin: Side.Left or Side.Right } ? direction.X : direction.Y) != 0;

    private KeyThing? FindNext(KeyThing from, Vector2 direction)
    {
        // To what lies on something else one comes only from there.
        KeyThing[] open = Array.FindAll(things, thing => thing != from && grounds[thing].All(ground => ground == from || grounds[from].Contains(ground)));
        Rect place = from.Place;
        if (from.List is { } list)
        {
            if (FindNearest(open.Where(thing => thing.List == list), place, direction) is { } next)
                return next;

            // A list is left as a whole: where in it something lies, perhaps out of sight, says nothing about the things around it.
            open = Array.FindAll(open, thing => thing.List != list);
            place = list.Viewport!.ScreenRect;
        }

        return FindNearest(open.Where(thing => !thing.IsScrolledAway || LiesBehindList(thing, place, direction)), place, direction)
            ?? FindAroundCorner(from, direction);
    }

    /// <summary>What has a use of its own for Up and Down is left at the end of its row.</summary>
    private KeyThing? FindAroundCorner(KeyThing from, Vector2 direction) =>
        from.Control is IKeyHandler && direction.X != 0 ? FindNext(from, new Vector2(0, -direction.X)) : null;

    /// <summary>
    /// Things can lie so that something else is always nearer than one of them. An arrow that leads nowhere goes on to what no arrows lead
    /// to from here, or back, as one reads.
    /// </summary>
    private KeyThing? FindLeftOut(Vector2 direction)
    {
        List<KeyThing> found = [start];
        for (int i = 0; i < found.Count; i++)
            found.AddRange([.. FindAround(found[i]).Except(found)]);

        int place = Array.IndexOf(things, start);
        IEnumerable<KeyThing> others = [.. things[(place + 1)..], .. things[..place]];
        return (direction.X > direction.Y ? others : others.Reverse()).FirstOrDefault(thing => !found.Contains(thing));
    }

    private IEnumerable<KeyThing> FindAround(KeyThing from) =>
        Directions.Where(direction => !IsTakenBy(from.Control, direction)).Select(direction => FindNext(from, direction)).OfType<KeyThing>();
}
