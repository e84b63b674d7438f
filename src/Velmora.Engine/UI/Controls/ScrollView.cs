using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.Controls;

/// <summary>What happens where the content ends.</summary>
public enum ScrollEnds
{
    /// <summary>The content can be drawn a little further and springs back.</summary>
    Elastic,

    /// <summary>The content stops.</summary>
    Firm,

    /// <summary>The content has no end.</summary>
    None,
}

/// <summary>
/// Shows a part of a content that is larger than itself. The player drags the content, throws it or turns the wheel, wherever
/// a graphic takes hits. The rectangle around the content is the part that is seen, and cuts off the rest.
/// </summary>
public partial class ScrollView : Component, IDragPrepare, IDragBegin, IDrag, IDragEnd, IScroll
{
    /// <summary>What one notch of the wheel moves, in units of the canvas.</summary>
    private const float WheelStep = 120;

    /// <summary>How easily the content is drawn beyond its ends.</summary>
    private const float Give = 0.55f;

    /// <summary>What comes back from the screen is not exact: a part that is cut off by less, in units of the canvas, is in sight.</summary>
    private const float Trace = 1;

    /// <summary>In units a second: so slow a content is about to rest.</summary>
    private const float Slow = 200;

    private readonly ScrollMotion motion = new();
    private Vector2 dragStart;
    private Vector2 contentStart;
    private Vector2 lastPlace;
    private Vector2 lastPosition;
    private bool isSettled;

    public LayoutTransform? Content { get; set; }

    /// <summary>The part of the view in which the content shows.</summary>
    public LayoutTransform? Viewport => Content?.Parent as LayoutTransform;

    /// <summary>Whether the player can move the content to the sides.</summary>
    public bool Horizontal { get; set; } = true;

    /// <summary>Whether the player can move the content up and down.</summary>
    public bool Vertical { get; set; } = true;

    public ScrollEnds Ends { get; set; }

    /// <summary>Whether the content glides on when it is let go.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>The height of a line where the content is to rest only at whole lines, so that none is cut; 0 lets it rest anywhere.</summary>
    public float LineHeight { get; set; }

    public bool IsDragging { get; private set; }

    /// <summary>How fast the content moves, in units a second.</summary>
    [Transient]
    public Vector2 Velocity
    {
        get => motion.Velocity;
        set => motion.Velocity = value;
    }

    /// <summary>
    /// The part that shows: 0 at the left and at the bottom, 1 at the right and at the top. Along an axis on which all
    /// of the content fits it stays 0.
    /// </summary>
    [Transient]
    public Vector2 Position
    {
        get
        {
            if (Viewport is null)
                return default;

            (Rect view, Rect content) = Measure();
            Vector2 hidden = content.Size - view.Size;
            Vector2 way = view.Min - content.Min;
            return new Vector2(hidden.X > 0 ? way.X / hidden.X : 0, hidden.Y > 0 ? way.Y / hidden.Y : 0);
        }

        set
        {
            if (Viewport is null)
                return;

            (Rect view, Rect content) = Measure();
            Vector2 hidden = content.Size - view.Size;
            Vector2 way = view.Min - content.Min - (hidden * value);
            Move(new Vector2(hidden.X > 0 ? way.X : 0, hidden.Y > 0 ? way.Y : 0));
        }
    }

    /// <summary>Raised once a frame when the content moved, with its position.</summary>
    public BoundEvent<Vector2> Moved { get; } = new();

    public BoundEvent DragBegun { get; } = new();

    public BoundEvent DragEnded { get; } = new();

    /// <summary>Lets the content stand where it is.</summary>
    public void StopMovement() => motion.Stop();

    /// <summary>Sends the content softly on a way, as the wheel does.</summary>
    public void Send(Vector2 way) => motion.Send(way);

    /// <summary>Sends the content so far that a part of it is in sight, with some room above and below.</summary>
    public void Show(LayoutTransform part, float margin)
    {
        StopMovement();
        Send(new Vector2(0, FindWayTo(part, margin)));
    }

    /// <summary>
    /// How far the content has to go up until a part of it is in sight, with some room above and below; down is less than 0. It counts from
    /// where the wheel has sent the content.
    /// </summary>
    public float FindWayTo(LayoutTransform part, float margin)
    {
        Rect area = part.ScreenRect;
        if (Viewport?.ScreenToLocal(area.Min) is not { } min || Viewport.ScreenToLocal(area.Max) is not { } max)
            return 0;

        float above = max.Y + motion.WheelWay.Y + margin - Viewport.Rect.Max.Y;
        float below = Viewport.Rect.Min.Y - min.Y - motion.WheelWay.Y + margin;
        return above > Trace ? -above : below > Trace ? below : 0;
    }

    /// <summary>Whether the content goes on above what shows, for a direction over 0, or else below.</summary>
    public bool IsMoreHidden(float direction)
    {
        (Rect view, Rect content) = Measure();
        return (direction > 0 ? content.Max.Y - view.Max.Y : view.Min.Y - content.Min.Y) > ScrollMotion.Still;
    }

    /// <summary>A press holds content that glides.</summary>
    public virtual void OnDragPrepare(PointerEvent pointer) => StopMovement();

    public virtual void OnDragBegin(PointerEvent pointer)
    {
        if (Viewport?.ScreenToLocal(pointer.Position) is not { } point)
            return;

        StopMovement();
        IsDragging = true;
        dragStart = point;
        contentStart = Content!.AnchoredPosition;
        DragBegun.Raise();
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!IsDragging || Viewport?.ScreenToLocal(pointer.Position) is not { } point)
            return;

        Move(OnOpenAxes(contentStart + point - dragStart - Content!.AnchoredPosition));
        Vector2 back = FindWayBack();
        if (Ends is ScrollEnds.Elastic)
            back -= new Vector2(Resist(back.X, Viewport.Size.X), Resist(back.Y, Viewport.Size.Y));

        Move(back);
    }

    public virtual void OnDragEnd(PointerEvent pointer)
    {
        if (!IsDragging)
            return;

        IsDragging = false;
        DragEnded.Raise();
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        // A view that moves to the sides only follows the usual wheel all the same.
        Vector2 turned = Horizontal && !Vertical && pointer.Wheel.X == 0 ? new Vector2(-pointer.Wheel.Y, 0) : pointer.Wheel;
        Send(OnOpenAxes(turned) * -WheelStep);
    }

    protected override void OnEnabled()
    {
        IsDragging = isSettled = false;
        StopMovement();
        RememberPlace();
    }

    /// <summary>A view that is switched off under the finger hears of no end of the drag any more.</summary>
    protected override void OnDisabled()
    {
        if (IsDragging && !IsDestroyed)
            OnDragEnd(new PointerEvent(Input.PointerPosition));
    }

    protected override void OnLateFrame()
    {
        if (Viewport is null)
            return;

        if (!isSettled)
            SettleIn();

        FollowBars();
        if (IsDragging)
            motion.Measure(Content!.AnchoredPosition - lastPlace, Clock.RealDeltaTime);
        else
            Glide();

        ShowBars();
        if (lastPlace == Content!.AnchoredPosition && lastPosition == Position)
            return;

        RememberPlace();
        Moved.Raise(lastPosition);
    }

    private static float Resist(float way, float size) =>
        MathF.CopySign((1 - (1 / ((Math.Abs(way) * Give / size) + 1))) * size, way);

    /// <summary>Once the first layout is done, the content goes to where it belongs without a spring.</summary>
    private void SettleIn()
    {
        isSettled = true;
        Move(FindWayBack());
        ShowBars();
        SceneObject window = Viewport!.SceneObject;
        if (window.GetComponent<RectClip>() is null && window.GetComponent<PictureMask>() is null)
            window.AddComponent<RectClip>();
    }

    private void Glide()
    {
        if (LineHeight > 0
            && !motion.FollowsWheel
            && Math.Abs(Velocity.Y) < Slow
            && !Input.IsButtonDown(0)
            && FindWayToLine() is not 0 and var way)
            Send(new Vector2(0, way));

        bool stopsAtEnds = Ends is ScrollEnds.Firm || motion.FollowsWheel;
        Move(motion.Step(FindWayBack(), Ends is ScrollEnds.Elastic, Inertia, Clock.RealDeltaTime));
        if (!stopsAtEnds)
            return;

        Vector2 back = FindWayBack();
        if (back != Vector2.Zero)
            StopMovement();

        Move(back);
    }

    private void Move(Vector2 way)
    {
        if (way != Vector2.Zero)
            Content!.AnchoredPosition += way;
    }

    private void RememberPlace()
    {
        lastPlace = Content?.AnchoredPosition ?? default;
        lastPosition = Position;
    }

    private Vector2 OnOpenAxes(Vector2 way) => new(Horizontal ? way.X : 0, Vertical ? way.Y : 0);

    /// <summary>How far the content has to move until no room is left beside it that it could fill.</summary>
    private Vector2 FindWayBack()
    {
        if (Ends is ScrollEnds.None)
            return default;

        (Rect view, Rect content) = Measure();
        Vector2 way = Vector2.Min(view.Min - content.Min, Vector2.Zero) + Vector2.Max(view.Max - content.Max, Vector2.Zero);
        return OnOpenAxes(new Vector2(Math.Abs(way.X) < ScrollMotion.Still ? 0 : way.X, Math.Abs(way.Y) < ScrollMotion.Still ? 0 : way.Y));
    }

    /// <summary>How far it is to where the nearest line begins; nothing beyond the ends, from where the content comes back anyway.</summary>
    private float FindWayToLine()
    {
        (Rect view, Rect content) = Measure();
        float hidden = content.Size.Y - view.Size.Y;
        float above = content.Max.Y - view.Max.Y;
        return above > 0 && above < hidden ? Math.Min(MathF.Round(above / LineHeight) * LineHeight, hidden) - above : 0;
    }

    /// <summary>
    /// The rectangles of view and content in the view's space. Content that is too small counts as large as the view, so
    /// that it rests at the side where its pivot is.
    /// </summary>
    private (Rect View, Rect Content) Measure()
    {
        Rect view = Viewport!.Rect;
        var place = new Vector2(Content!.LocalPosition.X, Content.LocalPosition.Y);
        Vector2 size = Vector2.Max(Content.Size * new Vector2(Content.LocalScale.X, Content.LocalScale.Y), view.Size);
        return (view, new Rect(place - (Content.Pivot * size), size));
    }
}
