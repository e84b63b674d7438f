using Velmora.Engine.Animation;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.UI.Game;

namespace Velmora.UI.Avatar.Pages;

/// <summary>One of the two players as the other one will meet them in the story; a dark figure until the choice is made.</summary>
public sealed class AvatarView : Component
{
    public Image? Character { get; set; }

    public SceneObject? NamePlate { get; set; }

    public Label? NameLabel { get; set; }

    public Animator? Arrival { get; set; }

    /// <summary>Of somebody who is not to be recognised yet.</summary>
    public Color DarkColor { get; set; }

    public void Show(string name, Sprite? picture)
    {
        bool isNews = !NamePlate!.IsActive || Character!.Sprite != picture;
        NameLabel!.Text = name;
        SetPicture(picture, isDark: false);
        if (isNews)
            Arrival!.Play("in");
    }

    public void ShowWaiting(Sprite? silhouette) => SetPicture(silhouette, isDark: true);

    private void SetPicture(Sprite? picture, bool isDark)
    {
        NamePlate!.IsActive = !isDark;
        Character!.Color = isDark ? DarkColor : Color.White;
        if (Character.Sprite == picture)
            return;

        Character.Sprite = picture;
        Character.SceneObject.IsActive = picture is not null;
        if (picture is not null)
            StoryPicture.Fit(Character, Layout.Size);
    }
}
