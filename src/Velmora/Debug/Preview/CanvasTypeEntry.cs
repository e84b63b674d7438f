namespace Velmora.Debug.Preview;

/// <summary>Something that a stage layout offers, as an editor lists it.</summary>
public sealed record CanvasTypeEntry(string? id, string? name, string? type, List<CanvasTypeEntry.Variants>? vars)
{
    /// <summary>What can be chosen about it, such as its expressions.</summary>
    public sealed record Variants(string name, List<string> values);
}
