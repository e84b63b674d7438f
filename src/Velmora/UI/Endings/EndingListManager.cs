using Velmora.Data.Master;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Keys;
using Velmora.Multiplayer;
using Velmora.UI.Framework;

namespace Velmora.UI.Endings;

/// <summary>The rows of the ending list. They are copies of one, and used again when the list is filled anew.</summary>
public sealed class EndingListManager : HXUIComponent
{
    /// <summary>What shows around a row that is brought into sight.</summary>
    private const float Margin = 24;

    private readonly List<EndingListItem> items = [];

    public EndingListItem? Item { get; set; }

    public SceneObject? Content { get; set; }

    public IReadOnlyList<EndingListItem> Items => items;

    /// <summary>
    /// Marks the row that the partner would like, and brings it into sight; by keyboard it takes one key to agree, since there is
    /// little time. A place outside the list takes the mark away.
    /// </summary>
    public void MarkWish(int place)
    {
        foreach ((int index, EndingListItem item) in items.Index())
        {
            if (item.Wish!.IsActive == (index == place))
                continue;

            item.Wish.IsActive = index == place;
            item.Button!.Keys = index == place ? ControlKeys.WayOn : ControlKeys.Choice;
            item.WishText.SetText(PartnerName.Fill(MasterDataManager.I18N("WISH_THIS")));
            if (index == place)
                SceneObject.GetComponent<ScrollView>()!.Show(item.Layout, Margin);
        }
    }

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
