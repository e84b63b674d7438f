using System.Numerics;
using Velmora.Debug.Settings;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Tests.Stories;
using Velmora.UI.Dialogs;
using Velmora.UI.Game.Chapters;
using Velmora.UI.Game.Menu;
using Velmora.UI.Title;

namespace Velmora.Tests.Debug;

/// <summary>An author looks at the second chapter without playing the first.</summary>
public sealed class DeveloperToolsTests : PlayTest
{
    public DeveloperToolsTests()
    {
        Build.IsDevelopment = true;
        WriteStory("() One.\n() Two.\n\n() Four.\n() Five.", "() Later.\n() Much later.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": One."));
    }

    [Fact]
    public void Authors_change_the_chapter_and_jump_to_a_line()
    {
        OpenTools();
        Choose("CHAPTER CHANGE");
        Choose("2");
        ReadNext(": Later.");
        OpenTools();
        Choose("CHAPTER CHANGE");
        Choose("1");
        ReadNext(": One.");
        OpenTools();
        Choose("JUMP TO LINE");
        Answer("3");
        ReadNext(": Four.");
        OpenTools();
        Choose("JUMP TO");
        Answer("2");
        ReadNext(": Two.");
    }

    [Fact]
    public void Auto_reads_on_by_itself_also_when_the_menu_was_open_before()
    {
        Reader.Press("Menu");
        Reader.Press("Close");
        OpenTools();
        Choose("AUTO");
        StepUntil(() => Scenes.FindAll<Label>().Any(label => label.Text == "Five."));
    }

    [Fact]
    public void The_page_behind_a_chapter_leads_to_its_story_again_and_behind_the_last_one_to_the_title()
    {
        OpenTools();
        Choose("END CHAPTER");
        Reader.Press("ok");
        Reader.Press("Next");
        ReadNext(": One.");

        OpenTools();
        Choose("END CHAPTER");
        Reader.Press("cancel");
        Reader.Press("ok");
        Reader.Press("Next");
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
    }

    [Fact]
    public void Two_only_see_the_chapters()
    {
        OpenTools();
        Choose("CHAPTER CHANGE");

        // No longer than that, or the game would miss the partner.
        GameManager.Instance.IsSolo = false;
        Scenes.Find<ModalChapterList>()!.Resume();
        GameManager.Instance.IsSolo = true;
        Choose("2");
        Steps(64);
        Assert.Equal(1, GameManager.Instance.LoadedSaveData!.ChapterId);
    }

    [Fact]
    public void Figures_about_the_chapter_lead_to_its_tools_and_players_see_neither()
    {
        OpenTools();
        Choose("SHOW DEBUG INFO", row => row.Child<Toggle>("Value")!.Layout);
        Reader.Press("BtnClose");
        Reader.Press("Plate");
        StepUntil(() => Scenes.FindAll<SettingItem>().Any());
        Steps(4);
        Assert.Equal(["JUMP TO", "SHOW DEBUG INFO", "AUTO", "CHAPTER CHANGE"], Scenes.FindAll<SettingItem>().Select(row => row.Title!.Text));
        Assert.True(Scenes.Find<Toggle>()!.IsChecked);

        Reader.Press("BtnClose");
        Build.IsDevelopment = false;
        Assert.Throws<InvalidOperationException>(OpenTools);
    }

    private void OpenTools()
    {
        Backend.Next.Keys.Add(Key.F12);
        Step();
        Backend.Next.Keys.Clear();
        Steps(64);
        if (Scenes.Find<DeveloperTools>() is null)
            throw new InvalidOperationException("The list does not open.");
    }

    private void Choose(string title, Func<SceneObject, LayoutTransform>? part = null)
    {
        SettingItem? row = null;
        StepUntil(() => (row = Scenes.FindAll<SettingItem>().FirstOrDefault(item => item.Title!.Text == title)) is not null);
        Steps(32);
        Vector2 place = (part ?? (item => (LayoutTransform)item.Transform))(row!.SceneObject).ScreenRect.Center;
        Tap(place);
        Steps(32);
    }

    private void Answer(string text)
    {
        Scenes.Find<ModalInput>()!.Field!.Text = text;
        Reader.Press("ok");
    }

    private void ReadNext(string line)
    {
        int before = Reader.Read.Count;
        Reader.ReadUntil(() => Reader.Read.Count > before);
        Assert.Equal(line, Reader.Read[before]);
    }
}
