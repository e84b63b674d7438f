using Velmora.Engine.Animation;
using Velmora.UI.Avatar.Carousel;

namespace Velmora.UI.Avatar.Pages;

/// <summary>Lets the player choose one of the character's looks.</summary>
public sealed class AvatarCharacterSelectStylePageWindow : AvatarCharacterPageWindowBase
{
    public AvatarCharacterScrollViewItem? ScrollView { get; set; }

    /// <summary>Lets the page arrive behind that of the characters.</summary>
    public Animator? Animator { get; set; }

    /// <summary>Keeps taps and keys from what nobody has seen yet.</summary>
    public SceneObject? BlockAll { get; set; }

    public override void Open()
    {
        base.Open();
        BlockAll!.IsActive = GetParameter<bool>(AvatarScreen.WINDOW_ARGS_IN_ANIM);
        if (BlockAll.IsActive)
            Animator!.Play("PageIn");

        AvatarCharacterData character = Screen.SelfAvatarCharacterData;
        ScrollView!.InitContent(
            [.. Enumerable.Range(0, character.SpriteStyles.Count).Select(look => new AvatarEntry(character, look))], Screen.SelfAvatarSetting.LooksID);
    }

    private void OnArrived() => BlockAll!.IsActive = false;

    private void OnAvatarChanged(int look) => Screen.SelfAvatarSetting = Screen.SelfAvatarSetting with { LooksID = look };

    private void OnClickNext() => Screen.ChangeWindow(AvatarScreen.Page.NameInput);
}
