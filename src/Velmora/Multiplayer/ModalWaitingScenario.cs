using Velmora.Core.Constants.Templates;
using Velmora.UI.Framework;
using Velmora.UI.Game.Menu;

namespace Velmora.Multiplayer;

/// <summary>Lies over the story while the player waits for the partner.</summary>
public sealed class ModalWaitingScenario : HXUIModal
{
    /// <summary>There when the wait has an end.</summary>
    public const string PARAM_TIMER_ENABLE = "timer_enable";

    public const string PARAM_MENU_BTN = "menu_btn";

    /// <summary>How the dialog shows its menu button.</summary>
    public enum Visibility
    {
        None = 0,
        Visible = 1,
        Invisible = 2,
    }

    /// <summary>Shows the dialog, unseen while the menu is open: that one is in front.</summary>
    public static ModalWaitingScenario? Show(bool isTimed, Visibility menuButton)
    {
        var parameters = new UIParameters();
        if (isTimed)
            parameters[PARAM_TIMER_ENABLE] = "";

        if (menuButton is not Visibility.None)
            parameters[PARAM_MENU_BTN] = menuButton;

        ModalWaitingScenario? notice = GlobalSceneManager.ShowModal<ModalWaitingScenario>(
            ModalTemplateTable.WaitingScenario, parameters, hideOtherModals: false);
        if (notice is not null && GlobalSceneManager.IsShowModal<ModalCommonMenu>())
            notice.SceneObject.IsActive = false;

        return notice;
    }
}
