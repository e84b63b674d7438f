/*
 * Supplies the components that the template tests fill from markup, raise events on and call.
 * TemplatePart notes on waking what it can see by then, and every BindingTarget writes its calls
 * to one static list, which a test empties with TakeCalls.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.Tests.Templates;

internal enum PartKind
{
    First,
    Second,
}

/// <summary>A component with members of every sort that templates set.</summary>
internal sealed class TemplatePart : Component
{
    private float m_hidden;

    public string Text { get; set; } = "";

    public int Count { get; set; }

    public Color Tint { get; set; }

    public PartKind Kind { get; set; }

    public Vector2 Offset { get; set; }

    public TemplatePart? Friend { get; set; }

    public EventSource? Knob { get; set; }

    public Transform? Box { get; set; }

    public TemplatePart? Line { get; set; }

    public List<TemplatePart> Friends { get; set; } = [];

    public Entry[] Entries { get; set; } = [];

    public Action? Listener { get; set; }

    public float Hidden => m_hidden;

    /// <summary>
    /// Stays null until OnWake has run, which is how tests tell a part that sleeps from one that
    /// woke.
    /// </summary>
    public string? SeenWhileWaking { get; private set; }

    protected override void OnWake()
    {
        SeenWhileWaking = $"{Text} {Count} {Friend?.Text}";
        // Leaves the value as it is, but gives the field an assignment in code; templates set it
        // by its name.
        m_hidden += 0;
    }

    internal sealed class Entry
    {
        public string Label { get; set; } = "";

        public TemplatePart? Part { get; set; }
    }
}

internal sealed class EventSource : Component
{
    public BoundEvent<int> Turned { get; } = new();
}

internal sealed class BindingTarget : Component
{
    private static readonly List<string> Calls = [];

    public static string[] TakeCalls()
    {
        // Copied before the list is cleared, or the caller would get nothing.
        string[] calls = [.. Calls];
        Calls.Clear();
        return calls;
    }

    private void OnPlain() => Calls.Add($"{Name} plain");

    private void OnValue(int value) => Calls.Add($"{Name} {value}");

    private void OnText(string text) => Calls.Add($"{Name} {text}");

    private void OnSender(SceneObject sender) => Calls.Add($"{Name} from {sender.Name}");
}
