using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.Debug;

/// <summary>Shows whatever its template holds, to look at a layout.</summary>
public sealed class TestUILayoutPageWindow : HXUIWindow
{
    public override void Open()
    {
        base.Open();
        UIManager.Instance.FadeCanvas(true);
    }
}
