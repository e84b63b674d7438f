using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>A mark in a row of a list.</summary>
public sealed class ToggleCheckItem : Toggle
{
    /// <summary>Limits how many marks are on; none where nothing does.</summary>
    public CheckGroupItem? CheckGroup { get; set; }

    public void AddCheckGroup() => CheckGroup?.AddItem(this);

    public void RemoveCheckGroup() => CheckGroup?.RemoveItem(this);

    public void Onclick() => IsChecked = !IsChecked;
}
