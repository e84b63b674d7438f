namespace Velmora.Engine.UI.Layout;

/// <summary>Content that knows how large it likes to be.</summary>
public interface ILayoutContent
{
    float PreferredWidth { get; }

    /// <summary>Asked for when the width is settled.</summary>
    float PreferredHeight { get; }
}
