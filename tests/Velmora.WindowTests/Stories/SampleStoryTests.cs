/*
 * Plays the sample story through its real scenes. StoryReader finds buttons and lines and is given
 * two actions: one clicks a point and one lets time pass. Both end in Pass, so game time moves by
 * fixed steps and not with the speed of the machine.
 */
using Velmora.Core.Configuration;
using Velmora.Core.Constants;
using Velmora.Tests.Stories;

namespace Velmora.WindowTests.Stories;

/// <summary>Reads the sample story with a mouse, from the title page to its last line and back.</summary>
public sealed class SampleStoryTests() : WindowTest(276, 491)
{
    [WindowTheory]
    [InlineData(0, "Rowing is easy.")]
    [InlineData(1, "Good evening, lamp.")]
    public void The_second_chapter_follows_the_choice_of_the_first(int taste, string line)
    {
        List<string> mistakes = [];
        // Listens before anything is loaded, so that mistakes of the start count too.
        Log.Written += entry =>
        {
            if (entry.Kind is LogKind.Error or LogKind.Exception || entry.Message.Contains("missing"))
                mistakes.Add(entry.Message);
        };
        SystemLanguage.Code = "en";
        MVPConfigAsset.ChosenStory = "story.velmora.lastlamp";
        Clock.TargetFrameRate = int.MaxValue;
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        var reader = new StoryReader(point => Click(point, () => Pass(0.05f)), () => Pass(0.3f)) { Taste = taste };

        reader.Press("Begin");
        // The title page is there at the start as well, so the end is reached only once something
        // has been read.
        reader.ReadUntil(() => reader.Read.Count > 0 && Scenes.FindObject("TitlePage") is not null);

        Assert.Contains(reader.Read, read => read.Contains(line));
        Assert.Contains(reader.Read, read => read.Contains("turned anything down."));
        Assert.Empty(mistakes);
    }

    private void Pass(float seconds)
    {
        Time.Advance(TimeSpan.FromSeconds(seconds));
        GameLoop.RunFrame();
    }
}
