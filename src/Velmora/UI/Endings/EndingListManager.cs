using Velmora.UI.Framework;

namespace Velmora.UI.Endings;

/// <summary>The rows of the ending list. They are copies of one, and used again when the list is filled anew.</summary>
public sealed class EndingListManager : HXUIComponent
{
    private readonly List<EndingListItem> items = [];

    public EndingListItem? Item { get; set; }

    public SceneObject? Content { get; set; }

    public IReadOnlyList<EndingListItem> Items => items;

    /// <summary>Makes the list hold so many rows. Each new one tells its place when it is pressed.</summary>
    public void SetCount(int count, Action<int> onClick)
    {
        Item!.SceneObject.IsActive = false;
        while (items.Count < count)
        {
            int place = items.Count;
            EndingListItem item = Item.CloneObject(Content);
            item.SceneObject.IsActive = true;
            item.Button!.Click.Add(() => onClick(place));
            items.Add(item);
        }

        while (items.Count > count)
        {
            items[^1].SceneObject.Destroy();
            items.RemoveAt(items.Count - 1);
        }
    }
}
