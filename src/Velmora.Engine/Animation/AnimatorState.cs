namespace Velmora.Engine.Animation;

/// <summary>Something that an animator can be doing.</summary>
public sealed record AnimatorState
{
    public required string Name { get; init; }

    /// <summary>What moves meanwhile; nothing in a state that only rests.</summary>
    public AnimationClip Clip { get; init; } = new();

    /// <summary>The state that follows at the end of the clip; without one, this state stays.</summary>
    public string? Next { get; init; }

    /// <summary>A number of the animator that multiplies its speed here.</summary>
    public string? SpeedName { get; init; }

    /// <summary>The switch or trigger of the animator that leads here from any other state; "!" before it asks for the opposite.</summary>
    public string? When { get; init; }

    /// <summary>The only state from which <see cref="When"/> leads here.</summary>
    public string? From { get; init; }
}
