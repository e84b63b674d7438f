namespace Velmora.Engine.UI.Keys;

/// <summary>
/// Has a use of its own for some keys. It is asked while the chosen control lies on its object or below it, or, while nothing
/// is chosen, what the middle of the view shows.
/// </summary>
public interface IKeyHandler
{
    /// <summary>Called when a key goes down, and again while it repeats; true when that was all the key is to do.</summary>
    bool OnKey(Key key);
}
