using Velmora.Data.Master;
using Velmora.Multiplayer;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Avatar.Pages;

/// <summary>A page on the way to the own character. Where the partner begins that way anew, the player follows.</summary>
public abstract class AvatarCharacterPageWindowBase : HXUIWindow
{
    private ModalWaitingScenario? wait;

    /// <summary>Whether the page follows a partner who has gone back to the characters.</summary>
    protected bool IsTryShowModalReturnCharacterSelectEnable { get; set; }

    /// <summary>On the way to another scene a message would wait for that one, from where nothing leads back to the characters.</summary>
    private static bool CanLeadBack => GlobalSceneManager.CanShowMessages;

    protected AvatarScreen Screen => GetParameter<AvatarScreen>(AvatarScreen.WINDOW_ARGS_AVATAR_SCREEN)!;

    public override void Open()
    {
        base.Open();
        IsTryShowModalReturnCharacterSelectEnable = true;
        UIManager.Instance.FadeCanvas(true);
    }

    public override void Hide()
    {
        StopWaiting();
        base.Hide();
    }

    protected override void OnFrame()
    {
        if (IsTryShowModalReturnCharacterSelectEnable)
            TryShowModalReturnCharacterSelect();
    }

    /// <summary>Tells the player that the partner has gone back to the characters, and goes there. False while the partner has not.</summary>
    protected bool TryShowModalReturnCharacterSelect()
    {
        if (Screen.Partner is null || Screen.PartnerState is not SyncState.Ready || !CanLeadBack)
            return false;

        IsTryShowModalReturnCharacterSelectEnable = false;
        ModalMessage.Show(MasterDataManager.I18N("KVS06_DLG_3C_DETAIL"), MasterDataManager.I18N("KVS06_DLG_3C_TITLE"), BackToCharacters, null);
        return true;
    }

    /// <summary>The way back, which the partner has to go along.</summary>
    protected void OnClickBackCharacterSelect()
    {
        if (!CanLeadBack)
            return;

        IsTryShowModalReturnCharacterSelectEnable = false;
        ModalMessage.Show(
            MasterDataManager.I18N("KVS06_DLG_3B_DETAIL"),
            MasterDataManager.I18N("KVS06_DLG_3B_TITLE"),
            BackToCharacters,
            () => IsTryShowModalReturnCharacterSelectEnable = true);
    }

    protected void WaitForPartner() => wait ??= ModalWaitingScenario.Show(ModalWaitingScenario.Visibility.Visible);

    protected void StopWaiting()
    {
        if (wait.Alive() is not { } notice)
            return;

        notice.Hide();
        wait = null;
        GlobalSceneManager.CallPlayerBack();
    }

    protected void OnClickMenu() => ModalCommonMenu.Show();

    private void BackToCharacters() => Screen.ChangeWindow(AvatarScreen.Page.CharacterSelect);
}
