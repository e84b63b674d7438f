using System.Collections;
using Velmora.Data.Master;
using Velmora.Engine.Animation;
using Velmora.UI.Avatar.Carousel;
using Velmora.UI.Dialogs;

namespace Velmora.UI.Avatar.Pages;

/// <summary>Lets the player choose a character. Two players can't be the same one.</summary>
public sealed class AvatarCharacterSelectPageWindow : AvatarCharacterPageWindowBase
{
    private bool isLeaving;

    public AvatarCharacterScrollViewItem? ScrollView { get; set; }

    /// <summary>Lets the chosen character show that it was chosen.</summary>
    public Animator? Animator { get; set; }

    public override void Open()
    {
        base.Open();
        isLeaving = false;

        // Whoever comes back left the page without its words.
        Animator!.Play("stay");
        IsTryShowModalReturnCharacterSelectEnable = false;
        Screen.SetSyncState(SyncState.Ready);
        ScrollView!.InitContent(
            [.. Screen.AvatarDataManager.AvatarDatas.Select(character => new AvatarEntry(character, LooksID: 0))], Screen.SelfAvatarSetting.AvatarIndex);
    }

    /// <summary>A name that the player has thought of suits another character, too.</summary>
    private void OnAvatarChanged(int character)
    {
        // What the partner has been told holds, also while the page leaves.
        AvatarSetting own = Screen.SelfAvatarSetting;
        if (!isLeaving && character != own.AvatarIndex)
            Screen.ChooseCharacter(character, own.PlayerName == Screen.ProposeName(own.AvatarIndex) ? "" : own.PlayerName);
    }

    private void OnClickNext()
    {
        if (!isLeaving)
            StartTask(WaitPlayerSync());
    }

    /// <summary>Both have to choose before either sees whether they want to be the same one.</summary>
    private IEnumerator WaitPlayerSync()
    {
        isLeaving = true;
        WaitForPartner();
        Screen.SetSyncState(SyncState.Sync);
        while (!Screen.IsSyncStateTold || Screen.Partner?.AvatarIsAvatarSelected.GetValue() != 1)
            yield return null;

        Screen.SetSyncState(SyncState.SyncCompleted);
        while (!Screen.IsSyncStateTold)
            yield return null;

        StopWaiting();
        if (Screen.Partner.AvatarIndex.GetValue() == Screen.SelfAvatarSetting.AvatarIndex)
        {
            Screen.SetSyncState(SyncState.Ready);
            isLeaving = false;
            ScrollView!.SetAvatarIndex(Screen.SelfAvatarSetting.AvatarIndex);
            ModalMessage.Show(MasterDataManager.I18N("KVS06_DLG_3A_DETAIL"), MasterDataManager.I18N("KVS06_DLG_3A_TITLE"), null, null);
            yield break;
        }

        Animator!.Play("PageOut");
        while (Animator.NormalizedTime < 1)
            yield return null;

        Screen.ChangeWindow(AvatarScreen.Page.StyleSelect, isAnimated: true);
    }
}
