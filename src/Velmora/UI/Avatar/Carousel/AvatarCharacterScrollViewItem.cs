using System.Numerics;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Layout;

namespace Velmora.UI.Avatar.Carousel;

/// <summary>Characters, or the looks of one, side by side: one in sight, the others to the left and to the right of it.</summary>
public sealed class AvatarCharacterScrollViewItem : Component
{
    private readonly List<AvatarCharacterAvatarItem> pages = [];
    private int shown = -1;

    public AvatarCharacterScrollRect? ScrollRect { get; set; }

    /// <summary>Holds the pages, each as large as the view.</summary>
    public GridLayout? Content { get; set; }

    /// <summary>What one page is made of.</summary>
    public AvatarCharacterAvatarItem? ItemTemplate { get; set; }

    /// <summary>The words about the character in sight, where the page has room for them.</summary>
    public Label? NameText { get; set; }

    public Label? DescriptionText { get; set; }

    /// <summary>Shown while there is more than one to choose from.</summary>
    public SceneObject? Arrows { get; set; }

    /// <summary>Raised with the place of an entry that comes into sight, and when the carousel was filled.</summary>
    public BoundEvent<int> OnAvatarChanged { get; } = new();

    /// <summary>Fills the carousel anew.</summary>
    /// <param name="entries">At least one.</param>
    /// <param name="start">The place of the one that is in sight first.</param>
    public void InitContent(IReadOnlyList<AvatarEntry> entries, int start)
    {
        pages.ForEach(page => page.SceneObject.Destroy());
        pages.Clear();
        shown = -1;

        bool isLoop = entries.Count > 1;
        int copies = isLoop ? 1 : 0;
        Arrows?.IsActive = isLoop;
        ScrollRect!.IsLoop = isLoop;
        ScrollRect.SetHPageNum(entries.Count + (2 * copies));
        Content!.CellSize = ScrollRect.Viewport!.Size;
        for (int page = -copies; page < entries.Count + copies; page++)
            AddPage(entries, (page + entries.Count) % entries.Count);

        SetAvatarIndex(start);
    }

    /// <summary>Brings the entry at a place into sight at once; the first one where there is no such place.</summary>
    public void SetAvatarIndex(int index)
    {
        int page = pages.FindIndex(ScrollRect!.IsLoop ? 1 : 0, item => item.Index == index);
        ScrollRect.ScrollImmediatelyTo(page >= 0 ? page : ScrollRect.IsLoop ? 1 : 0);
        OnScrollEnd();
    }

    public void OnClickFlickL() => ScrollRect!.FlickL();

    public void OnClickFlickR() => ScrollRect!.FlickR();

    /// <summary>Tells of the page that is on its way, so that who goes on meanwhile has it.</summary>
    public void OnScrollValueChanged()
    {
        if (pages.ElementAtOrDefault(ScrollRect!.HIndex) is not { } page || page.Index == shown)
            return;

        shown = page.Index;
        OnAvatarChanged.Raise(shown);
    }

    /// <summary>The words change when the character has arrived.</summary>
    public void OnScrollEnd()
    {
        if (pages.ElementAtOrDefault(ScrollRect!.HIndex)?.Entry is not { } entry)
            return;

        NameText.SetText(entry.Character.Label);
        DescriptionText.SetText(entry.Character.Description);
    }

    /// <summary>Pages are as wide as the view, whatever shape the window takes.</summary>
    protected override void OnLateFrame()
    {
        Vector2 view = ScrollRect!.Viewport!.Size;
        if (Content!.CellSize == view)
            return;

        Content.CellSize = view;
        pages.ForEach(page => page.Fit());
        ScrollRect.ScrollImmediatelyTo(ScrollRect.HIndex);
    }

    private void AddPage(IReadOnlyList<AvatarEntry> entries, int index)
    {
        SceneObject page = ItemTemplate!.SceneObject.Clone(Content!.SceneObject);
        page.IsActive = true;
        pages.Add(page.GetComponent<AvatarCharacterAvatarItem>()!);
        pages[^1].SetData(entries[index], index);
    }
}
