using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>The check marks of a list, of which only so many may be on at once.</summary>
public sealed class CheckGroupItem : HXUIComponent
{
    private readonly List<ToggleCheckItem> items = [];

    public void AddItem(ToggleCheckItem item) => items.Add(item);

    public void RemoveItem(ToggleCheckItem item) => items.Remove(item);

    /// <summary>Lets the player change every mark again.</summary>
    public void ResetFlag() => items.ForEach(item => Lock(item, false));

    /// <summary>
    /// Locks the marks that are off once as many as allowed are on; a limit below 1 allows all. False when something has to be
    /// chosen and nothing is.
    /// </summary>
    public bool UpdateParam(bool required, int maxCount)
    {
        int count = items.Count(item => item.IsChecked);
        bool isFull = maxCount >= 1 && maxCount < items.Count && count >= maxCount;
        items.ForEach(item => Lock(item, isFull && !item.IsChecked));
        return count > 0 || !required;
    }

    /// <summary>The row around a mark is a button that turns it.</summary>
    private static void Lock(ToggleCheckItem item, bool isLocked)
    {
        item.Interactable = !isLocked;
        if (item.SceneObject.GetComponentInParents<Button>() is { } row)
            row.Interactable = !isLocked;
    }
}
