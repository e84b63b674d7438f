using Velmora.Engine.Drawing.Effects;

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
}
