using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Framework;

/// <summary>Something that fills the whole screen. Hidden, it is kept to be opened again.</summary>
public class HXUIWindow : HXUIBase
{
    /// <summary>The template of the bar above the window, if it has one.</summary>
    public HXUIBase? Header { get; set; }

    /// <summary>The template of the bar below the window, if it has one.</summary>
    public HXUIBase? Footer { get; set; }

    public override void Open()
    {
        base.Open();
        ShowBars();
    }

    public override void Resume() => ShowBars();

    private void ShowBars()
    {
        if (UIManager.FindInstance() is null)
            return;

        if (Header is not null)
            UIManager.ChangeHeader(Header.SceneObject);
        else
            UIManager.HideHeaders();

        if (Footer is not null)
            UIManager.ChangeFooter(Footer.SceneObject);
        else
            UIManager.HideFooters();
    }
}
