using Velmora.Engine.UI.Events;

namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>A few pages side by side. The way on shows with the last one.</summary>
public sealed class SlideShow : HXUIComponent
{
    public SceneObject? ButtonTarget { get; set; }

    public ScrollRectSnap? ScrollRectSnap { get; set; }

    public PageManager? PageManager { get; set; }

    /// <summary>Raised when the player is through and goes on.</summary>
    public BoundEvent Finished { get; } = new();

    public override void Init()
    {
        PageManager!.SetCount(ScrollRectSnap!.HPageNum);
        ButtonTarget!.IsActive = false;
        ChangePage();
    }

    protected override void OnStart() => Init();

    /// <summary>Once it is there, the way on stays when the player turns back.</summary>
    private void ChangePage()
    {
        PageManager!.SetPage(ScrollRectSnap!.HIndex);
        ButtonTarget!.IsActive |= ScrollRectSnap.HIndex >= ScrollRectSnap.HPageNum - 1;
    }

    private void Finish() => Finished.Raise();
}
