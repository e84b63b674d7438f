namespace Velmora.Engine.UI.Keys;

/// <summary>What a control is to a player who uses the keyboard.</summary>
[Flags]
public enum ControlKeys
{
    /// <summary>One of the things to choose from: the arrow keys lead to it, its digit and Enter press it.</summary>
    Choice = 0,

    /// <summary>What leads on: the space bar and Enter press it until the player chooses something else.</summary>
    WayOn = 1,

    /// <summary>What leads back: Escape presses it.</summary>
    WayBack = 2,

    /// <summary>What stands beside the matter, or costs something: it is never chosen before the player goes there.</summary>
    Aside = 4,

    /// <summary>What is there for fingers alone, since keys do the same in another way.</summary>
    Never = 8,
}
