namespace Velmora.Engine;

/// <summary>Why the game cannot start, in words for whoever started it.</summary>
public sealed class StartException(string reason) : Exception(reason)
{
    /// <summary>True when the game runs already, for the same player.</summary>
    public bool IsSecondRun { get; init; }
}
