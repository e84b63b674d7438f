using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework;
using Velmora.UI.Game.Hud;

namespace Velmora.Tests.UI.Game;

public sealed class GameBarTests : EpisodeTest
{
    [Theory]
    [InlineData("TogOnAutoMode", false)]
    [InlineData("TogOnFastFoward", true)]
    public void A_bar_finds_its_buttons_by_their_names_and_makes_room_while_the_story_goes_on_and_can_be_stopped(string toggle, bool staysInReach)
    {
        var template = new SceneObject("bar", UI.UILayer, isLayout: true);
        Toggle auto = new SceneObject(toggle, template, isLayout: true).AddComponent<Toggle>();
        SceneObject home = new SceneObject("BtnOnHome", template, isLayout: true).AddComponent<Button>().SceneObject;
        GameUI bar = template.AddComponent<GameUI>();
        bar.Remap();
        HXUIManager.InitialiseUI(bar, null, null);
        bar.Visible = true;

        auto.IsChecked = true;
        Steps(3);
        Assert.Equal(staysInReach, home.IsActive);

        auto.IsChecked = false;
        Steps(3);
        Assert.True(home.IsActive);
    }
}
