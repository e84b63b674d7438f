using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Keys;

namespace Velmora.Engine.UI.Controls;

/// <summary>Something that the player operates. Its colour, and if wished its size, show what the pointer does to it.</summary>
public abstract class Control : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerLeave
{
    private const float FadeTime = 0.1f;

    /// <summary>The controls that are switched on, the newest last.</summary>
    internal static readonly List<Control> Shown = [];

    private bool isHovered;
    private Look shown = new(Color.White, 1);
    private Look wanted = new(Color.White, 1);
    private float fadeLeft;

    static Control() => GameLoop.Resetting += Shown.Clear;

    /// <summary>Off, the control does not react, but still keeps taps from what lies behind it.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>On for what nobody presses by mistake, or can take back at once: it reacts though it just came up under a finger.</summary>
    public bool TakesEveryTap { get; set; }

    /// <summary>What the control is to a player who uses the keyboard.</summary>
    public ControlKeys Keys { get; set; }

    /// <summary>The graphic that takes the colours below; when none is set, the one on the control's own object.</summary>
    public Graphic? Target { get; set; }

    public Color NormalColor { get; set; } = Color.White;

    /// <summary>Lighter than what it colours, as far as that is not white.</summary>
    public Color HoveredColor { get; set; } = new(1.1f, 1.1f, 1.1f);

    public Color PressedColor { get; set; } = new(0.88f, 0.88f, 0.88f);

    public Color DisabledColor { get; set; } = new(0.8f, 0.8f, 0.8f, 0.5f);

    /// <summary>The size at which the control and all below it show while it is pressed: below 1 it sinks.</summary>
    public float PressedScale { get; set; } = 1;

    /// <summary>
    /// True while the control reacts: it is on, neither it nor a group around it is switched off, and it did not just come up under a
    /// finger that taps on.
    /// </summary>
    public bool IsInteractable => IsSwitchedOn && (TakesEveryTap || !EventSystem.IsTooNew(this));

    /// <summary>True from a press until its release, wherever the pointer is meanwhile.</summary>
    public bool IsPressed { get; private set; }

    public BoundEvent Pressed { get; } = new();

    /// <summary>Raised for every <see cref="Pressed"/>, wherever the pointer is by then.</summary>
    public BoundEvent Released { get; } = new();

    /// <summary>When the control came into sight, in real time.</summary>
    internal double ShownSince { get; private set; }

    /// <summary>Moves what is drawn while the control is sunk; where it lies and is hit stays the same.</summary>
    internal Matrix4x4? Sinking =>
        shown.Scale == 1 ? null : Matrix4x4.CreateScale(shown.Scale, Transform.ToWorld(new Vector3(Layout.Rect.Center, 0)));

    /// <summary>Away from the pointer a press would come to nothing, and shows it.</summary>
    private protected virtual bool LooksPressed => IsPressed && isHovered;

    /// <summary>Whether the control is the ground that other things lie on, to which no key leads: so it is with what fills the view.</summary>
    protected internal virtual bool IsGround => FillsView;

    /// <summary>Whether hardly anything of the view is left beside the control.</summary>
    internal bool FillsView
    {
        get
        {
            const float Most = 0.95f;
            Vector2 size = Layout.ScreenRect.Size;
            return size.X > Screen.Width * Most && size.Y > Screen.Height * Most;
        }
    }

    private bool IsSwitchedOn => IsActiveAndEnabled && Interactable && CanvasGroup.IsInteractable(SceneObject);

    /// <summary>Does what a finger would that taps the control.</summary>
    public void Tap()
    {
        var finger = new PointerEvent(Layout.ScreenRect.Center) { Pressed = SceneObject };
        EventSystem.Send<IPointerDown>(SceneObject, finger);
        EventSystem.Send<IPointerUp>(SceneObject, finger);
        EventSystem.Send<IPointerClick>(SceneObject, finger);
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (!IsInteractable)
            return;

        IsPressed = true;
        Pressed.Raise();
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        if (!IsPressed)
            return;

        IsPressed = false;
        Released.Raise();
    }

    public virtual void OnPointerEnter(PointerEvent pointer) => isHovered = true;

    public virtual void OnPointerLeave(PointerEvent pointer) => isHovered = false;

    /// <summary>What was covered is to be seen again.</summary>
    internal static void AppearBelow(SceneObject node)
    {
        foreach (Control control in node.GetComponentsBelow<Control>().Where(control => control.IsOn))
        {
            Shown.Remove(control);
            control.Appear();
        }
    }

    protected override void OnEnabled() => Appear();

    /// <summary>A control that is switched off under the finger hears of no release any more.</summary>
    protected override void OnDisabled()
    {
        Shown.Remove(this);
        if (IsPressed && !IsDestroyed)
            OnPointerUp(new PointerEvent(Input.PointerPosition));
    }

    protected override void OnLateFrame()
    {
        Look look = FindLook();
        if (look != wanted)
        {
            wanted = look;
            fadeLeft = FadeTime;
        }

        if (fadeLeft <= 0)
            return;

        float part = Math.Min(1, Clock.RealDeltaTime / fadeLeft);
        fadeLeft -= Clock.RealDeltaTime;
        Show(new Look(Color.Lerp(shown.Tint, wanted.Tint, part), float.Lerp(shown.Scale, wanted.Scale, part)));
    }

    private void Appear()
    {
        Shown.Add(this);
        ShownSince = Clock.RealTime;
        isHovered = IsPressed = false;
        Show(shown = wanted = FindLook());
    }

    private Look FindLook()
    {
        if (!IsSwitchedOn)
            return new Look(DisabledColor, 1);

        if (LooksPressed)
            return new Look(PressedColor, PressedScale);

        return new Look(isHovered ? HoveredColor : NormalColor, 1);
    }

    private void Show(Look look)
    {
        shown = look;
        if ((Target.Alive() ?? SceneObject.GetComponent<Graphic>()) is { } graphic)
            graphic.Tint = look.Tint;
    }

    private readonly record struct Look(Color Tint, float Scale);
}
