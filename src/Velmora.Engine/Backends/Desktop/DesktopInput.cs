using System.Numerics;
using System.Text;
using Raylib_cs;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>Reads mouse and keyboard.</summary>
internal sealed class DesktopInput(DesktopWindow window)
{
    private static readonly MouseButton[] Buttons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    private static readonly Dictionary<KeyboardKey, Key> Keys = new()
    {
        [KeyboardKey.Escape] = Key.Escape,
        [KeyboardKey.Enter] = Key.Enter,
        [KeyboardKey.KpEnter] = Key.Enter,
        [KeyboardKey.Tab] = Key.Tab,
        [KeyboardKey.Backspace] = Key.Backspace,
        [KeyboardKey.Delete] = Key.Delete,
        [KeyboardKey.Left] = Key.Left,
        [KeyboardKey.Right] = Key.Right,
        [KeyboardKey.Up] = Key.Up,
        [KeyboardKey.Down] = Key.Down,
        [KeyboardKey.Home] = Key.Home,
        [KeyboardKey.End] = Key.End,
        [KeyboardKey.PageUp] = Key.PageUp,
        [KeyboardKey.PageDown] = Key.PageDown,
        [KeyboardKey.Space] = Key.Space,
        [KeyboardKey.LeftShift] = Key.LeftShift,
        [KeyboardKey.RightShift] = Key.RightShift,
        [KeyboardKey.LeftControl] = Key.LeftControl,
        [KeyboardKey.RightControl] = Key.RightControl,
        [KeyboardKey.LeftSuper] = Key.LeftCommand,
        [KeyboardKey.RightSuper] = Key.RightCommand,
        [KeyboardKey.Zero] = Key.Digit0,
        [KeyboardKey.Kp0] = Key.Digit0,
        [KeyboardKey.One] = Key.Digit1,
        [KeyboardKey.Kp1] = Key.Digit1,
        [KeyboardKey.Two] = Key.Digit2,
        [KeyboardKey.Kp2] = Key.Digit2,
        [KeyboardKey.Three] = Key.Digit3,
        [KeyboardKey.Kp3] = Key.Digit3,
        [KeyboardKey.Four] = Key.Digit4,
        [KeyboardKey.Kp4] = Key.Digit4,
        [KeyboardKey.Five] = Key.Digit5,
        [KeyboardKey.Kp5] = Key.Digit5,
        [KeyboardKey.Six] = Key.Digit6,
        [KeyboardKey.Kp6] = Key.Digit6,
        [KeyboardKey.Seven] = Key.Digit7,
        [KeyboardKey.Kp7] = Key.Digit7,
        [KeyboardKey.Eight] = Key.Digit8,
        [KeyboardKey.Kp8] = Key.Digit8,
        [KeyboardKey.Nine] = Key.Digit9,
        [KeyboardKey.Kp9] = Key.Digit9,
        [KeyboardKey.A] = Key.A,
        [KeyboardKey.C] = Key.C,
        [KeyboardKey.V] = Key.V,
        [KeyboardKey.X] = Key.X,
        [KeyboardKey.Z] = Key.Z,
        [KeyboardKey.F1] = Key.F1,
        [KeyboardKey.F2] = Key.F2,
        [KeyboardKey.F3] = Key.F3,
        [KeyboardKey.F4] = Key.F4,
        [KeyboardKey.F5] = Key.F5,
        [KeyboardKey.F11] = Key.F11,
        [KeyboardKey.F12] = Key.F12,
    };

    private readonly StringBuilder text = new();

    /// <summary>The keys that are held, by their place. A key stays the same until it is up, whatever layout the player turns to meanwhile.</summary>
    private readonly Dictionary<KeyboardKey, Key> held = [];

    public void Read(InputFrame frame)
    {
        // A click shorter than a frame is over before the library looks; it is shown for one frame. A longer one may be told a frame
        // before the library sees it.
        int seen = Raylib.IsMouseButtonPressed(MouseButton.Left) && !frame.Buttons[0] ? 1 : 0;
        int presses = X11Display.TakePresses() ?? Math.Max(seen, QuickClicks.Take());
        frame.Presses = Raylib.IsCursorOnScreen() ? presses : 0;
        bool isClicked = frame.Presses > 0 && !frame.Buttons[0];
        for (int i = 0; i < Buttons.Length; i++)
            frame.Buttons[i] = Raylib.IsMouseButtonDown(Buttons[i]);

        frame.Buttons[0] |= isClicked;
        frame.Pointer = ReadPointer();
        frame.Wheel = ReadWheel();

        frame.Typed.Clear();
        InputMethod.Follow(Input.IsWriting);
        while (Raylib.GetKeyPressed() is var pressed and not 0)
        {
            if (!Keys.TryGetValue(KeyboardLayout.Read((KeyboardKey)pressed), out Key key))
                continue;

            frame.Typed.Add(key);
            held[(KeyboardKey)pressed] = key;
        }

        frame.GoOnPresses = frame.Typed.Count(key => key is Key.Space or Key.Enter);

        // Beside a key that was pressed since the last frame all count that were down: of a quick Ctrl+V both may be up again.
        bool isPressed = frame.Typed.Count > 0;
        frame.Keys.Clear();
        foreach ((KeyboardKey place, Key key) in held)
        {
            bool isDown = Raylib.IsKeyDown(place);
            if (isDown || isPressed)
                frame.Keys.Add(key);

            if (!isDown)
                held.Remove(place);

            if (Raylib.IsKeyPressedRepeat(place))
                frame.Typed.Add(key);
        }

        frame.Text = ReadText();
    }

    /// <summary>The window counts from its top, and not always in pixels.</summary>
    private Vector2 ReadPointer()
    {
        (int width, int height) = window.Size;
        Vector2 scale = new(width / (float)Raylib.GetScreenWidth(), height / (float)Raylib.GetScreenHeight());
        Vector2 fromTop = Raylib.GetMousePosition() * scale;
        return new Vector2(fromTop.X, height - fromTop.Y) - new Vector2(Screen.Area.Left, Screen.Area.Bottom);
    }

    private static Vector2 ReadWheel()
    {
        Vector2 wheel = Raylib.GetMouseWheelMoveV();
        return new Vector2(-wheel.X, wheel.Y);
    }

    private string ReadText()
    {
        text.Clear();
        while (Raylib.GetCharPressed() is var letter and not 0)
            text.Append(new Rune(letter).ToString());

        return text.Length == 0 ? "" : text.ToString();
    }
}
