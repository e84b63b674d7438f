using Velmora.Engine.Drawing;
using Velmora.Engine.UI.Controls;

namespace Velmora.Engine.UI.Keys;

/// <summary>Something to choose, as it lies there in the moment in which a key is pressed.</summary>
internal sealed class KeyThing(Control control, Rect place)
{
    public Control Control => control;

    /// <summary>Where a finger could press it.</summary>
    public Rect Place => place;

    public ScrollView? List { get; } = KeyReach.FindList(control);

    public bool IsScrolledAway { get; } = KeyReach.IsScrolledAway(control);
}
