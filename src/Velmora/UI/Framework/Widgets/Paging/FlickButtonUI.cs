namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>Turns a button into one that leads to the next or the last page, and is hidden where there is none.</summary>
public sealed class FlickButtonUI : Component
{
    public enum Direction
    {
        Left = 0,
        Right = 1,
    }

    public Direction To { get; set; }

    public ScrollRectSnap? ScrollTarget { get; set; }

    private int Step => To is Direction.Right ? 1 : -1;

    public void OnClick()
    {
        if (ScrollTarget is { } pages && HasPage(pages))
            pages.ScrollTo(pages.HIndex + Step);
    }

    public void ChangePage()
    {
        if (ScrollTarget is { } pages)
            SceneObject.IsActive = HasPage(pages);
    }

    protected override void OnStart()
    {
        ScrollTarget?.PageChanged.Add(ChangePage);
        ChangePage();
    }

    private bool HasPage(ScrollRectSnap pages) => pages.HIndex + Step >= 0 && pages.HIndex + Step < pages.HPageNum;
}
