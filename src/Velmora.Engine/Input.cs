using System.Numerics;

namespace Velmora.Engine;

/// <summary>What the player does in this frame.</summary>
public static class Input
{
    private static readonly InputFrame Frame = new();
    private static readonly bool[] WereDown = new bool[3];
    private static readonly HashSet<Key> KeysBefore = [];
    private static string keptText = "";

    /// <summary>The pointer in view pixels from the bottom-left corner.</summary>
    public static Vector2 PointerPosition => Frame.Pointer;

    /// <summary>How often the left button went down in this frame. A slow frame can hold several clicks.</summary>
    public static int PressCount => Frame.Presses;

    public static Vector2 Wheel => Frame.Wheel;

    public static IReadOnlyList<Touch> Touches => Frame.Touches;

    /// <summary>Text that the keyboard entered in this frame.</summary>
    public static string TypedText => Frame.Text;

    /// <summary>Whether what is typed may be text, since a field has the caret or could get it. The system's input method has the keys then.</summary>
    internal static bool IsWriting { get; set; }

    /// <summary>Keys that went down, or repeat while held, in this frame, in their order.</summary>
    public static IReadOnlyList<Key> TypedKeys => Frame.Typed;

    public static bool IsButtonDown(int button) => Frame.Buttons[button];

    public static bool WasButtonPressed(int button) => Frame.Buttons[button] && !WereDown[button];

    public static bool WasButtonReleased(int button) => !Frame.Buttons[button] && WereDown[button];

    public static bool IsKeyDown(Key key) => Frame.Keys.Contains(key);

    public static bool WasKeyPressed(Key key) => Frame.Keys.Contains(key) && !KeysBefore.Contains(key);

    /// <summary>The keys that lead on: the space bar and Enter.</summary>
    public static bool WasGoOnPressed => WasKeyPressed(Key.Space) || WasKeyPressed(Key.Enter);

    /// <summary>How often one of them went down in this frame.</summary>
    public static int GoOnCount => Math.Max(Frame.GoOnPresses, WasGoOnPressed ? 1 : 0);

    /// <summary>The keys that went down in this frame, and those that repeat. What the interface had use for is gone from here.</summary>
    internal static Key[] NewKeys => Frame.Keys.Count + Frame.Typed.Count == 0 ? [] : [.. Frame.Keys.Where(WasKeyPressed).Union(Frame.Typed)];

    /// <summary>Leaves a key to the one who had use for it: nobody else hears of it in this frame.</summary>
    internal static void Take(Key key)
    {
        KeysBefore.Add(key);
        Frame.Typed.RemoveAll(typed => typed == key);
    }

    /// <summary>Leaves the typed keys to the one who edits a text by them.</summary>
    internal static Key[] TakeTypedKeys()
    {
        Key[] keys = [.. Frame.Typed];
        Frame.Typed.Clear();
        return keys;
    }

    /// <summary>Leaves the typed text to the one who writes it down.</summary>
    internal static string TakeText()
    {
        string text = Frame.Text;
        Frame.Text = "";
        return text;
    }

    /// <summary>Lets the next frame begin with the typed text, for whoever can take it then.</summary>
    internal static void KeepText() => keptText = TakeText();

    internal static void BeginFrame(IBackend backend)
    {
        Frame.Buttons.CopyTo(WereDown, 0);
        KeysBefore.Clear();
        KeysBefore.UnionWith(Frame.Keys);
        backend.ReadInput(Frame);
        Frame.Text = keptText + Frame.Text;
        keptText = "";
        LetFirstTouchPoint();
    }

    internal static void Reset()
    {
        new InputFrame().MoveTo(Frame);
        Array.Clear(WereDown);
        KeysBefore.Clear();
        keptText = "";
        IsWriting = false;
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
