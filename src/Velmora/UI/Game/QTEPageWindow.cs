using Velmora.UI.Framework;

namespace Velmora.UI.Game;

/// <summary>The page on which a challenge is played.</summary>
public class QTEPageWindow : HXUIWindow
{
    /// <summary>True once the result has been shown.</summary>
    public bool IsFinished { get; protected set; }
}
