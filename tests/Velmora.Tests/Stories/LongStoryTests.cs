using System.Text;
using Velmora.Core.Configuration;
using Velmora.Data.Resources;

namespace Velmora.Tests.Stories;

public sealed class LongStoryTests : PlayTest
{
    private const int ChapterCount = 1000;

    [Fact]
    public void A_story_of_a_thousand_chapters_is_packed_and_plays()
    {
        MVPConfigAsset.ChosenStory = "long";
        string story = Directory.CreateDirectory(Path.Combine(AppPaths.Data, "long", "story")).FullName;
        string notes = $"// {new string('~', 1000)}\n";
        var chapters = new StringBuilder();
        for (int i = 1; i <= ChapterCount; i++)
        {
            File.WriteAllText(Path.Combine(story, $"{i}.txt"), $"{notes}() Chapter {i}.");
            chapters.AppendLine($"""<chapter id="{i}" path="{i}.txt" canvas="stage.xml"/>""");
        }

        File.WriteAllText(Path.Combine(story, "stage.xml"), "<canvas w='828' h='1472'/>");
        File.WriteAllText(
            Path.Combine(story, "manifest.xml"),
            $"<manifest package='long'><engine version='1'/><episodes><episode id='1'><chapters>{chapters}</chapters></episode></episodes></manifest>");

        Assert.Empty(StoryPacker.Pack(Path.GetDirectoryName(story)!));
        StoryFiles.PackageFolder = Path.Combine(AppPaths.Data, "long", "bin");
        Assert.InRange(new FileInfo(Path.Combine(StoryFiles.PackageFolder, "long.zip")).Length, 1, ChapterCount * notes.Length);

        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": Chapter 3."));
    }
}
