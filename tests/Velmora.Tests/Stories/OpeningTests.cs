using System.Text;
using Velmora.Core.Configuration;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework.Widgets;
using Velmora.UI.Game.Hud;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.Stories;

/// <summary>What a reader sees in the first seconds of a story.</summary>
public sealed class OpeningTests : PlayTest
{
    [Fact]
    public void The_chapters_name_a_popup_and_the_balloon_take_turns()
    {
        Files["manifest.xml"] = Encoding.UTF8.GetBytes($"""
            <manifest package="{MVPConfigAsset.Current.PackageName}" version="1"><engine version="1"/>
            <episodes><episode id="1"><chapters><chapter id="1" name="Tide" path="chapter1.txt" canvas="stage.xml"/></chapters></episode></episodes></manifest>
            """);
        WriteStory("popup(title:Tide, content:It rises at six.)\n() One.\n() Two.");
        GameHeaderUI.Request_BallonHelp_PauseStop = true;
        OpenTitle();
        Reader.Press("Begin");

        List<string> seen = [];
        for (int frame = 0; frame < 300 && !seen.Contains("balloon, One."); frame++)
        {
            Step(0.1f);
            string sight = Look();
            if (sight.Length > 0 && sight != seen.LastOrDefault())
                seen.Add(sight);

            if (sight == "popup")
                Scenes.FindAll<Button>().First(button => button.Name == "ok").Click.Raise();
        }

        Assert.Equal(["name", "popup", "One.", "balloon, One."], seen);
    }

    private static string Look() => string.Join(", ", new[]
    {
        Scenes.Find<ChapterNameItem>() is null ? "" : "name",
        Scenes.Find<ModalMessage>() is null ? "" : "popup",
        Scenes.FindAll<BalloonHelp>().Any(balloon => balloon.GetState() is BalloonHelp.BalloonState.Running) ? "balloon" : "",
        StoryReader.Line,
    }.Where(part => part.Length > 0));
}
