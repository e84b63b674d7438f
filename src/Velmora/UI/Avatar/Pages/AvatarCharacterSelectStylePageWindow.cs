using Velmora.UI.Avatar.Carousel;

namespace Velmora.UI.Avatar.Pages;

/// <summary>Lets the player choose one of the character's looks.</summary>
public sealed class AvatarCharacterSelectStylePageWindow : AvatarCharacterPageWindowBase
{
    public AvatarCharacterScrollViewItem? ScrollView { get; set; }

    public override void Open()
    {
        base.Open();
        AvatarCharacterData character = Screen.SelfAvatarCharacterData;
        ScrollView!.InitContent(
            [.. Enumerable.Range(0, character.SpriteStyles.Count).Select(look => new AvatarEntry(character, look))], Screen.SelfAvatarSetting.LooksID);
    }

    private void OnAvatarChanged(int look) => Screen.SelfAvatarSetting = Screen.SelfAvatarSetting with { LooksID = look };

    private void OnClickNext() => Screen.ChangeWindow(AvatarScreen.Page.NameInput);
}
