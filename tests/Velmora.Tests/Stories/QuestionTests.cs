/*
 * Plays a story whose first option leads back to its choice, and checks that the choice then shows
 * the line before it, not the line read inside the option, both within one run and after the game
 * is started anew in between.
 */
using Velmora.UI.Game.Choice;
using Velmora.UI.Game.Text;

namespace Velmora.Tests.Stories;

/// <summary>What a reader can look up while the story waits for an answer.</summary>
public sealed class QuestionTests : PlayTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_choice_that_comes_again_shows_what_is_asked_and_not_what_came_of_the_answer(bool isLeftBefore)
    {
        WriteStory("() One, or two?\nchoice(useBG:true)\n{\nOne\n{\n() Wrong.\nchoice_restart\n}\nTwo\n{\n}\n}");
        OpenTitle();
        Reader.GoOnUntil(() => StoryReader.Line == "Wrong." && Scenes.Find<ChoicePageItem>() is null);
        if (isLeftBefore)
        {
            // The package is not written again, so the second run reads the same file and depends
            // on what the first left on the disk.
            GameLoop.Start(Backend, Time);
            UseOwnStories();
            OpenTitle();
        }

        Reader.GoOnUntil(() => Scenes.Find<ChoicePageItem>() is not null);
        Assert.Equal("One, or two?", Scenes.Find<ChoicePageItem>()!.SceneObject.GetComponentBelow<GameTextScrollerItemUI>()?.GetContext());
    }
}
