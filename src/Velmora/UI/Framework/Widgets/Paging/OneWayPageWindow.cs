using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>A page with one way on: it fades in, and fades out when the player leaves it.</summary>
public abstract class OneWayPageWindow : HXUIWindow
{
    private bool isLeaving;

    public override void Open()
    {
        base.Open();
        isLeaving = false;
        UIManager.Instance.FadeCanvas(true);
    }

    /// <summary>The page is no longer to be seen.</summary>
    protected abstract void GoOn();

    protected void Leave(Action next)
    {
        if (isLeaving)
            return;

        isLeaving = true;
        UIManager.Instance.FadeCanvas(false, next);
    }

    private void OnClickStart() => Leave(GoOn);
}
