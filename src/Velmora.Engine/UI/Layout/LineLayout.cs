using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Layout;

/// <summary>How a row or column sizes its children along an axis.</summary>
public enum ChildSize
{
    /// <summary>They keep their own size.</summary>
    Own,

    /// <summary>They get what their content asks for, or less down to their smallest size where room is short.</summary>
    Content,

    /// <summary>They get what their content asks for, and share what room is left.</summary>
    Fill,
}

/// <summary>Places children one after the other.</summary>
public abstract class LineLayout : LayoutGroup
{
    private readonly int direction;

    private protected LineLayout(int direction) => this.direction = direction;

    /// <summary>Room between two children.</summary>
    public float Spacing { get; set => Change(ref field, value); }

    public ChildSize ChildWidth { get; set => Change(ref field, value); }

    public ChildSize ChildHeight { get; set => Change(ref field, value); }

    internal override LayoutWish GetWish(int axis)
    {
        List<LayoutTransform> children = FindChildren();
        float min = 0;
        float preferred = 0;
        foreach (LayoutTransform child in children)
        {
            LayoutWish wish = GetWish(child, axis);
            min = axis == direction ? min + wish.Min : Math.Max(min, wish.Min);
            preferred = axis == direction ? preferred + wish.Preferred : Math.Max(preferred, wish.Preferred);
        }

        float extra = Padding.Along(axis) + (axis == direction ? Spacing * Math.Max(0, children.Count - 1) : 0);
        return new LayoutWish(min + extra, preferred + extra);
    }

    internal override void Arrange(int axis)
    {
        List<LayoutTransform> children = FindChildren();
        float room = Layout.Size[axis] - Padding.Along(axis);
        if (axis == direction)
            ArrangeAlong(children, axis, room - (Spacing * (children.Count - 1)));
        else
            ArrangeAcross(children, axis, room);
    }

    /// <summary>Whatever takes the room that is left over gives way first where room is short, so that a text wraps beside a picture.</summary>
    private void ArrangeAlong(List<LayoutTransform> children, int axis, float room)
    {
        float left = room;
        float firm = 0;
        float loose = 0;
        float grow = 0;
        foreach (LayoutTransform child in children)
        {
            LayoutWish wish = GetWish(child, axis);
            left -= wish.Min;
            grow += wish.Grow;
            if (wish.Grow > 0)
                loose += wish.Preferred - wish.Min;
            else
                firm += wish.Preferred - wish.Min;
        }

        float firmKept = Meet(firm, ref left);
        float looseKept = Meet(loose, ref left);
        float share = left > 0 && grow > 0 ? left / grow : 0;
        float start = Padding.Before(axis) + (share > 0 ? 0 : left * Alignment(axis));
        foreach (LayoutTransform child in children)
        {
            LayoutWish wish = GetWish(child, axis);
            float kept = wish.Grow > 0 ? looseKept : firmKept;
            float size = wish.Min + ((wish.Preferred - wish.Min) * kept) + (wish.Grow * share);
            Place(child, axis, start, size);
            start += size + Spacing;
        }
    }

    /// <summary>Takes what is wished for off the room that is left; returns how much of it there is, from 0 to 1.</summary>
    private static float Meet(float wished, ref float left)
    {
        float met = wished > 0 ? Math.Clamp(left / wished, 0, 1) : 1;
        left -= wished * met;
        return met;
    }

    private void ArrangeAcross(List<LayoutTransform> children, int axis, float room)
    {
        foreach (LayoutTransform child in children)
        {
            LayoutWish wish = GetWish(child, axis);
            float size = wish.Grow > 0 ? Math.Max(wish.Min, room) : Math.Clamp(room, wish.Min, wish.Preferred);
            Place(child, axis, Padding.Before(axis) + ((room - size) * Alignment(axis)), size);
        }
    }

    private LayoutWish GetWish(LayoutTransform child, int axis)
    {
        ChildSize rule = axis == 0 ? ChildWidth : ChildHeight;
        bool asksContent = rule is not ChildSize.Own || child.Fitter?.Fits(axis) == true;
        LayoutWish? wish = asksContent ? LayoutWish.Of(child, axis) : null;
        if (rule is ChildSize.Fill)
            return (wish ?? default) with { Grow = Math.Max(1, wish?.Grow ?? 0) };

        // Without a say of its content an object stays as large as it is.
        return wish ?? new LayoutWish(child.Size[axis], child.Size[axis]);
    }
}
