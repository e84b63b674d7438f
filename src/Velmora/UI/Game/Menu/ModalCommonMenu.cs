using Velmora.Audio;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Menu;

/// <summary>The menu: go on, sound, leave.</summary>
public sealed class ModalCommonMenu : HXUIModal
{
    /// <summary>Shown while there is sound, and while there is none.</summary>
    public SceneObject? SoundOn { get; set; }

    public SceneObject? SoundOff { get; set; }

    /// <summary>There is only something to leave while a story is read.</summary>
    public SceneObject? Leave { get; set; }

    /// <summary>What has nothing to do with a story stands in the menu of the title.</summary>
    public SceneObject? Information { get; set; }

    public static ModalCommonMenu? Show() => GlobalSceneManager.ShowModal<ModalCommonMenu>(ModalTemplateTable.CommonMenu);

    public override void Init()
    {
        Leave!.IsActive = GameManager.Instance.IsInGame;
        Information!.IsActive = !GameManager.Instance.IsInGame;
        ShowSound();
    }

    public void OnInformation() => ModalInformation.Show();

    public void OnSound()
    {
        AudioManager.MuteAll(!AudioManager.GetMute());
        ShowSound();
    }

    public void OnLeave() => ModalMessage.Show(new()
    {
        [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("MENU_LEAVE_TITLE"),
        [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N("MENU_LEAVE_MESSAGE"),
        [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("MENU_LEAVE"),
        [ModalMessage.PARAM_CANCELBTN_TEXT] = MasterDataManager.I18N("MENU_STAY"),
        [ModalMessage.PARAM_CALLBACK_OK] = (Action)GameManager.Instance.BackToHome,
        [ModalMessage.PARAM_CALLBACK_CANCEL] = (Action)(() => { }),
    });

    private void ShowSound()
    {
        SoundOn!.IsActive = !AudioManager.GetMute();
        SoundOff!.IsActive = AudioManager.GetMute();
    }
}
