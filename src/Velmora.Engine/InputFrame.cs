using System.Numerics;

namespace Velmora.Engine;

/// <summary>What the player does in one frame, as a backend reports it.</summary>
public sealed class InputFrame
{
    /// <summary>The pointer in view pixels from the bottom-left corner.</summary>
    public Vector2 Pointer { get; set; }

    /// <summary>The buttons that are down: left, right, middle.</summary>
    public bool[] Buttons { get; } = new bool[3];

    /// <summary>How often the left button went down since the frame before, which may be more than once.</summary>
    public int Presses { get; set; }

    /// <summary>Notches that the wheel turned; up and right are positive.</summary>
    public Vector2 Wheel { get; set; }

    public List<Touch> Touches { get; } = [];

    /// <summary>The keys that are down.</summary>
    public HashSet<Key> Keys { get; } = [];

    /// <summary>Keys that went down, or repeat while held, in this frame.</summary>
    public List<Key> Typed { get; } = [];

    /// <summary>How often the space bar or Enter went down in this frame; a slow frame can hold several presses.</summary>
    public int GoOnPresses { get; set; }

    /// <summary>Text that the keyboard entered in this frame.</summary>
    public string Text { get; set; } = "";

    /// <summary>Hands this frame over: what happens once leaves, what lasts stays.</summary>
    internal void MoveTo(InputFrame other)
    {
        other.Pointer = Pointer;
        Buttons.CopyTo(other.Buttons, 0);
        other.Presses = Presses;
        other.Wheel = Wheel;
        other.Touches.Clear();
        other.Touches.AddRange(Touches);
        other.Keys.Clear();
        other.Keys.UnionWith(Keys);
        other.Typed.Clear();
        other.Typed.AddRange(Typed);
        other.GoOnPresses = GoOnPresses;
        other.Text = Text;

        Presses = 0;
        Wheel = default;
        Touches.Clear();
        Typed.Clear();
        GoOnPresses = 0;
        Text = "";
    }
}
