using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>A line of a <see cref="DynamicVScrollText"/>.</summary>
public sealed class DynamicScrollTextItem : Component
{
    public Label? Line { get; set; }

    public void OnUpdateItem(int index, DynamicVScrollText list) => Line.SetText(list.Lines[index]);
}
