using Velmora.Audio;
using Velmora.Core.Constants.Templates;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Menu;

/// <summary>How loud the game is. A change is heard at once, and kept when the dialog closes.</summary>
public sealed class ModalCommonMenuSetting : HXUIModal
{
    public Toggle? Sound { get; set; }

    public Slider? BGMVolume { get; set; }

    public Slider? SFXVolume { get; set; }

    /// <summary>Holds the volumes, which count only while there is sound.</summary>
    public CanvasGroup? Volumes { get; set; }

    public static ModalCommonMenuSetting? Show() =>
        GlobalSceneManager.ShowModal<ModalCommonMenuSetting>(ModalTemplateTable.CommonMenuSetting);

    public override void Init()
    {
        Sound!.IsChecked = !AudioManager.GetMute();
        BGMVolume!.Value = AudioManager.GetVolume(AudioGroup.GroupType.BGM);
        SFXVolume!.Value = AudioManager.GetVolume(AudioGroup.GroupType.SFX);
        ShowWhetherHeard(Sound.IsChecked);
    }

    public override void OnFinal()
    {
        UserDataManager.FindInstance()?.SaveUserLocalData();
        base.OnFinal();
    }

    private void OnSound(bool isOn)
    {
        AudioManager.MuteAll(!isOn);
        UserDataManager.FindInstance()?.UserLocal.IsMuted = !isOn;
        ShowWhetherHeard(isOn);
    }

    private void ShowWhetherHeard(bool isOn)
    {
        Volumes!.Interactable = isOn;
        Volumes.Alpha = isOn ? 1 : 0.4f;
        BGMVolume!.Handle!.SceneObject.IsActive = SFXVolume!.Handle!.SceneObject.IsActive = isOn;
    }

    private void OnMusic(float volume)
    {
        AudioManager.SetVolume(AudioGroup.GroupType.BGM, volume);
        UserDataManager.FindInstance()?.UserLocal.BGMVolume = volume;
    }

    private void OnEffects(float volume)
    {
        AudioManager.SetVolume(AudioGroup.GroupType.SFX, volume);
        UserDataManager.FindInstance()?.UserLocal.SFXVolume = volume;
    }

    /// <summary>Lets the player hear how loud the effects are now.</summary>
    private void OnEffectsChosen() => InterfaceSound.Play("Confirm");
}
