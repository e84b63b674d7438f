using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Game;

/// <summary>
/// A page that the story opens to ask something, made for one showing. Whoever opened it hears of its end at once; the page
/// itself fades while the story goes on, perhaps with the next page.
/// </summary>
public abstract class StoryPageWindow : HXUIWindow
{
    private bool isLeaving;

    public override void Hide()
    {
        if (isLeaving)
            return;

        isLeaving = true;
        SceneObject.GetOrAddComponent<CanvasGroup>().TakesInput = false;
        OnFinal();
        Tween.Alpha(SceneObject, 0, 0.1f, () => SceneObject.Destroy());
        if (!SceneObject.IsActiveInTree)
            SceneObject.Destroy();
    }

    public override void HideImmediately()
    {
        Hide();
        SceneObject.Destroy();
    }
}
