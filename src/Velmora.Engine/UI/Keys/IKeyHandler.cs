namespace Velmora.Engine.UI.Keys;

/// <summary>
/// Has a use of its own for some keys. It is asked while the chosen control lies on its object or below it, and else while the
/// middle of the view shows it; a control only where nothing else is chosen, and none about the arrows that lead on from something aside.
/// </summary>
public interface IKeyHandler
{
    /// <summary>Called when a key goes down, and again while it repeats; true when that was all the key is to do.</summary>
    bool OnKey(Key key);
}
