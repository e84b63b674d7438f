using Velmora.UI.Game.Screens;
using static Velmora.UI.Game.Screens.FadeScreenUI;

namespace Velmora.Tests.UI.Game;

public sealed class FadeScreenTests : EpisodeTest
{
    private readonly List<string> ended = [];

    private FadeScreenUI Screen => UI.FadeScreen!;

    /// <summary>How much the screen is covered.</summary>
    private float Cover => Screen.Cover!.SceneObject.IsActive ? Screen.Cover.Color.A : 0;

    [Fact]
    public void A_new_fade_ends_the_one_before_and_tells_its_caller()
    {
        Screen.Fade(FadeType.IN, 0.5f, () => ended.Add("in"), FadeColor.BLACK);
        Steps(10);
        Screen.Fade(FadeType.OUT, 0.5f, () => ended.Add("out"), FadeColor.BLACK);
        Assert.Equal(["in"], ended);

        Steps(40);
        Assert.Equal(["in", "out"], ended);
        Assert.Equal(1, Cover);
    }

    [Fact]
    public void A_fade_that_the_ended_ones_caller_asks_for_gives_way_too()
    {
        Screen.Fade(FadeType.OUT, 0.5f, () => Screen.Fade(FadeType.IN, 0.5f, () => ended.Add("in"), FadeColor.BLACK), FadeColor.BLACK);
        Screen.Fade(FadeType.OUT, 0.5f, () => ended.Add("out"), FadeColor.BLACK);
        Steps(40);

        Assert.Equal(["in", "out"], ended);
        Assert.Equal(1, Cover);
    }

    [Fact]
    public void A_flash_flares_up_and_leaves_the_screen_clear()
    {
        Screen.Flash(1, 0, 0, () => ended.Add("flash"));
        Steps(9);
        Assert.True(Cover > 0.9f);

        Steps(20);
        Assert.Equal(0, Cover);
        Assert.Equal(["flash"], ended);
    }
}
