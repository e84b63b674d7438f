using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.TextFields;
using Velmora.UI.Avatar.Carousel;
using Velmora.UI.Framework.Widgets;

namespace Velmora.UI.Avatar.Pages;

/// <summary>Asks how the player's character shall be called, and proposes a name.</summary>
public sealed class AvatarCharacterInputNamePageWindow : AvatarCharacterPageWindowBase
{
    private string proposedName = "";

    public AvatarCharacterScrollViewItem? ScrollView { get; set; }

    public InputField? InputName { get; set; }

    public Label? Proposal { get; set; }

    public Button? OkButton { get; set; }

    /// <summary>Says that a name has no more room.</summary>
    public TimedNotice? OverCharacterLimit { get; set; }

    /// <summary>What is left empty is called as proposed.</summary>
    private string ChosenName => InputName!.Text.Length > 0 ? InputName.Text : proposedName;

    public override void Open()
    {
        base.Open();
        AvatarSetting own = Screen.SelfAvatarSetting;
        ScrollView!.InitContent([new AvatarEntry(Screen.SelfAvatarCharacterData, own.LooksID)], start: 0);
        Proposal!.Text = proposedName = Screen.ProposeName(own.AvatarIndex);
        InputName!.Text = own.PlayerName == proposedName ? "" : own.PlayerName;
        ShowWhetherNameWillDo();
    }

    public override void ExecuteAfterOneFrame() => InputName!.Ask();

    private void ShowWhetherNameWillDo() => OkButton!.Interactable = AvatarScreen.IsValidName(ChosenName);

    private void OnOverCharacterLimit() => OverCharacterLimit!.Show();

    private void OnClicOk()
    {
        if (!AvatarScreen.IsValidName(ChosenName))
            return;

        Screen.SelfAvatarSetting = Screen.SelfAvatarSetting with { PlayerName = ChosenName };
        Screen.SetSyncState(SyncState.Named);
        Screen.ChangeWindow(AvatarScreen.Page.Confirm);
    }

    private void OnClickBack()
    {
        Screen.SelfAvatarSetting = Screen.SelfAvatarSetting with { PlayerName = InputName!.Text };
        Screen.ChangeWindow(AvatarScreen.Page.StyleSelect);
    }
}
