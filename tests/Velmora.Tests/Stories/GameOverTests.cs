using Velmora.Engine.Drawing.Effects;
using Velmora.UI.Game;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.Stories;

/// <summary>A story that is lost can be taken up again.</summary>
public sealed class GameOverTests : PlayTest
{
    [Fact]
    public void After_a_game_over_the_story_goes_on_from_the_last_check_point()
    {
        WriteStory("() One.\ncheck_point(pier)\n() Two.\nif(exp:fallen==0)\n{\nset_expression(fallen = 1)\ngame_over(revert:pier)\n}\n() Three.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": Three."));

        Assert.Equal([": One.", ": Two.", "(game over)", ": Two.", ": Three."], Reader.Read);
        Assert.DoesNotContain(Scenes.FindAll<CameraEffect>(), effect => effect.Enabled);
    }

    [Fact]
    public void The_time_of_a_choice_does_not_run_on_over_a_game_over()
    {
        WriteStory("choice(timeLimit:60)\n{\nFall\n{\ngame_over\n}\n}");
        OpenTitle();
        Reader.Press("Begin");
        Reader.GoOnUntil(() => Scenes.Find<GameOverPageWindow>() is { Panel.IsActive: true });

        Assert.False(GameUIManager.Instance.GameEventTimer!.Timer!.IsStarted);
    }
}
