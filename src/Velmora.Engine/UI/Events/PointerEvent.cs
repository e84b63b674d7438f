using System.Numerics;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Events;

/// <summary>What the pointer does. One record accompanies the pointer all the time; code that sends events makes its own.</summary>
public sealed class PointerEvent(Vector2 position)
{
    /// <summary>The pointer in view pixels from the bottom-left corner.</summary>
    public Vector2 Position { get; set; } = position;

    /// <summary>How far the pointer moved since the last frame.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Where the pointer was when its button went down.</summary>
    public Vector2 PressPosition { get; set; } = position;

    /// <summary>Notches that the wheel turned; up and right are positive.</summary>
    public Vector2 Wheel { get; set; }

    /// <summary>The frontmost object under the pointer.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>The object that took the press.</summary>
    public SceneObject? Pressed { get; set; }

    public bool IsDragging { get; set; }
}
