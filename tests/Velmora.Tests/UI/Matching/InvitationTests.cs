using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework.Managers;

namespace Velmora.Tests.UI.Matching;

public sealed class InvitationTests : InterfaceTest
{
    [Fact]
    public void Where_no_store_sells_the_game_every_way_to_send_the_letter_ends_on_the_clipboard()
    {
        Make<GroupScenarioManager>();
        UIManager.ChangeWindow("Windows/MatchingInviteFriendPage");
        Steps(30);

        Button[] ways = [.. Scenes.FindObject("Sheet")!.GetComponentsBelow<Button>().Where(button => button.SceneObject.IsActiveInTree)];
        Assert.NotEmpty(ways);
        foreach (Button way in ways)
        {
            Clipboard.Text = "";
            way.Click.Raise();
            Steps(30);
            Scenes.FindAll<Button>().First(button => button.Name == "ok").Click.Raise();
            Steps(60);
            Assert.Contains("Velmora", Clipboard.Text);
            Assert.Null(Scenes.Find<ModalMessage>());
        }
    }
}
