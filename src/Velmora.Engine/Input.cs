using System.Numerics;

namespace Velmora.Engine;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Cancelled,
}

/// <summary>A finger on the screen, in view pixels from the bottom-left corner.</summary>
public readonly record struct Touch(int Id, Vector2 Position, TouchPhase Phase);

/// <summary>Keys that the game asks for; the values are those of no platform.</summary>
public enum Key
{
    Escape,
    Enter,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    Space,
    LeftShift,
    RightShift,
    LeftControl,
    RightControl,
    LeftCommand,
    RightCommand,
    A,
    C,
    V,
    X,
    Z,
    F1,
    F2,
    F3,
    F4,
    F5,
    F11,
    F12,
}

/// <summary>What the player does in one frame, as a backend reports it.</summary>
public sealed class InputFrame
{
    /// <summary>The pointer in view pixels from the bottom-left corner.</summary>
    public Vector2 Pointer { get; set; }

    /// <summary>The buttons that are down: left, right, middle.</summary>
    public bool[] Buttons { get; } = new bool[3];

    /// <summary>Notches that the wheel turned; up and right are positive.</summary>
    public Vector2 Wheel { get; set; }

    public List<Touch> Touches { get; } = [];

    /// <summary>The keys that are down.</summary>
    public HashSet<Key> Keys { get; } = [];

    /// <summary>Keys that went down, or repeat while held, in this frame.</summary>
    public List<Key> Typed { get; } = [];

    /// <summary>Text that the keyboard entered in this frame.</summary>
    public string Text { get; set; } = "";

    /// <summary>Hands this frame over: what happens once leaves, what lasts stays.</summary>
    internal void MoveTo(InputFrame other)
    {
        other.Pointer = Pointer;
        Buttons.CopyTo(other.Buttons, 0);
        other.Wheel = Wheel;
        other.Touches.Clear();
        other.Touches.AddRange(Touches);
        other.Keys.Clear();
        other.Keys.UnionWith(Keys);
        other.Typed.Clear();
        other.Typed.AddRange(Typed);
        other.Text = Text;

        Wheel = default;
        Touches.Clear();
        Typed.Clear();
        Text = "";
    }
}

/// <summary>What the player does in this frame.</summary>
public static class Input
{
    private static readonly InputFrame Frame = new();
    private static readonly bool[] WereDown = new bool[3];
    private static readonly HashSet<Key> KeysBefore = [];

    /// <summary>The pointer in view pixels from the bottom-left corner.</summary>
    public static Vector2 PointerPosition => Frame.Pointer;

    public static Vector2 Wheel => Frame.Wheel;

    public static IReadOnlyList<Touch> Touches => Frame.Touches;

    /// <summary>Text that the keyboard entered in this frame.</summary>
    public static string TypedText => Frame.Text;

    /// <summary>Keys that went down, or repeat while held, in this frame, in their order.</summary>
    public static IReadOnlyList<Key> TypedKeys => Frame.Typed;

    public static bool IsButtonDown(int button) => Frame.Buttons[button];

    public static bool WasButtonPressed(int button) => Frame.Buttons[button] && !WereDown[button];

    public static bool WasButtonReleased(int button) => !Frame.Buttons[button] && WereDown[button];

    public static bool IsKeyDown(Key key) => Frame.Keys.Contains(key);

    public static bool WasKeyPressed(Key key) => Frame.Keys.Contains(key) && !KeysBefore.Contains(key);

    /// <summary>The back key of the game: Escape on a keyboard.</summary>
    public static bool WasBackPressed => WasKeyPressed(Key.Escape);

    internal static void BeginFrame(IBackend backend)
    {
        Frame.Buttons.CopyTo(WereDown, 0);
        KeysBefore.Clear();
        KeysBefore.UnionWith(Frame.Keys);
        backend.ReadInput(Frame);
        LetFirstTouchPoint();
    }

    internal static void Reset()
    {
        new InputFrame().MoveTo(Frame);
        Array.Clear(WereDown);
        KeysBefore.Clear();
    }

    /// <summary>The first finger also moves the pointer and presses its button; the mouse makes no touches.</summary>
    private static void LetFirstTouchPoint()
    {
        if (Frame.Touches.Count == 0)
            return;

        Touch first = Frame.Touches[0];
        Frame.Pointer = first.Position;
        Frame.Buttons[0] = first.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled);
    }
}
