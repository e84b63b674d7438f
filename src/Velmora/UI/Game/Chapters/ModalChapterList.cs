using Velmora.Data.Stories;
using Velmora.UI.Framework;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Game.Chapters;

/// <summary>Names the chapters of the episode that is played.</summary>
public sealed class ModalChapterList : HXUIModal
{
    public SceneObject? Content { get; set; }

    public override void ExecuteAfterOneFrame() => LoadItems();

    public override void Resume() => LoadItems();

    private void LoadItems()
    {
        Content!.DestroyChildren();
        int episode = GameManager.Instance.LoadedSaveData?.StoryId ?? 0;
        foreach (ManifestChapter chapter in GameManager.Instance.Engine?.Manifest?.Episodes?.Find(known => known.Id == episode)?.Chapters ?? [])
        {
            HXUIManager.LoadUIBase("Items/SettingItem", Content, new() { [SettingItem.PARAM_TITLE] = chapter.Name });
            TemplateManager.LoadTemplate("Items/LineItem", Content);
        }
    }
}
