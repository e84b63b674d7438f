/*
 * Sets the canvas fade to false before changing pages, because the title page fades with true when
 * it opens.
 */
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Title;

/// <summary>Leads to the title page.</summary>
public sealed class TitleScreen : HXUIWindow
{
    protected override void OnStart()
    {
        UIManager.Instance.FadeCanvasDirectly(false);
        UIManager.ChangeWindow("Windows/TitlePage");
    }
}
