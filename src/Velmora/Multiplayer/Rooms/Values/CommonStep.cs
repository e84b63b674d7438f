namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>
/// Where a player stands in what the two do together. Both count the steps, and a wait passes on its phase, on a later one, or on a
/// later step: only the latest value can be seen.
/// </summary>
/// <param name="Number">Which step it is; it only rises.</param>
/// <param name="Phase">How far the player is in it; it rises within the step.</param>
/// <param name="Content">What the player says in it, such as the option that was chosen.</param>
public readonly record struct CommonStep(int Number, int Phase, int Content)
{
    /// <summary>Whether a player who stands here has reached that phase of that step, or left it behind.</summary>
    public bool HasReached(int number, int phase) => Number > number || (Number == number && Phase >= phase);
}
