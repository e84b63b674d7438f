using Velmora.Data.Stories;
using Velmora.Engine.UI;
using Velmora.UI.Game;

namespace Velmora.UI.Title;

/// <summary>The title of a story as its package has it: the name, and behind the page the picture <c>title.png</c>.</summary>
public sealed class StoryCover : Component
{
    public Label? Title { get; set; }

    /// <summary>Covers the page.</summary>
    public Image? Picture { get; set; }

    /// <summary>Shows the title as the story has it in the player's language.</summary>
    public void Load() => GameManager.Instance.OpenCover(Show);

    protected override void OnStart() => Load();

    private void Show(ScenarioManifest? story)
    {
        if (this.Alive() is null || story is null)
            return;

        Title.SetText(story.Name ?? story.Package ?? "");
        if (!StoryPicture.Has(GameManager.TitlePicture) || StoryPicture.Load(GameManager.TitlePicture) is not { } picture)
            return;

        Picture!.Sprite = picture;
        StoryPicture.Fit(Picture, ((LayoutTransform)Picture.Layout.Parent!).Size);
        Picture.SceneObject.IsActive = true;
    }
}
