/*
 * Builds one row and a dividing line for each chapter of the episode in the loaded save, both on
 * opening and on resuming. A tapped row closes the modal and then changes the chapter.
 */
using Velmora.Core.Constants.Templates;
using Velmora.Data.Stories;
using Velmora.UI.Framework;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Game.Chapters;

/// <summary>
/// Lets developers and authors choose among the chapters of the episode that is played. Two only see them: whoever went elsewhere would
/// leave the partner waiting.
/// </summary>
public sealed class ModalChapterList : HXUIModal
{
    public SceneObject? Content { get; set; }

    public static void Show() => GlobalSceneManager.ShowModal<ModalChapterList>(ModalTemplateTable.ChapterList);

    public override void ExecuteAfterOneFrame() => LoadItems();

    public override void Resume() => LoadItems();

    private void LoadItems()
    {
        // The list is filled more than once, so the old rows go first; otherwise they would
        // double.
        Content!.DestroyChildren();
        int episode = GameManager.Instance.LoadedSaveData?.StoryId ?? 0;
        // Any missing link, from engine to episode, ends in an empty list.
        List<ManifestChapter> chapters = GameManager.Instance.Engine?.Manifest?.Episodes?.Find(known => known.Id == episode)?.Chapters ?? [];
        foreach ((int index, ManifestChapter chapter) in chapters.Index())
        {
            // Chapters count from 1: the third row has index 2 and asks for chapter 3, which is
            // also its title if it has no name. Outside solo play the row gets no action.
            HXUIManager.LoadUIBase("Items/SettingItem", Content, new()
            {
                [SettingItem.PARAM_TITLE] = string.IsNullOrEmpty(chapter.Name) ? $"{index + 1}" : chapter.Name,
                [SettingItem.PARAM_ON_CLICK] = GameManager.Instance.IsSolo
                    ? (Action)(() => Close(() => GameManager.Instance.ChangeChapter(index + 1)))
                    : null,
            });
            TemplateManager.LoadTemplate("Items/LineItem", Content);
        }
    }
}
