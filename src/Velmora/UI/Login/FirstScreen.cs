using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Login;

/// <summary>Leads a player who reads with a partner for the first time to what there is to know about that.</summary>
public sealed class FirstScreen : HXUIWindow
{
    protected override void OnStart()
    {
        UIManager.Instance.FadeCanvasDirectly(false);
        UIManager.ChangeWindow("Windows/FirstDescriptionPage");
    }
}
