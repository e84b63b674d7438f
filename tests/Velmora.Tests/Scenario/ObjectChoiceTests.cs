using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Templates;
using Velmora.Scenario;
using Velmora.Stage;
using Velmora.Tests.Stage;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.Tests.Scenario;

public sealed class ObjectChoiceTests : StageTest
{
    private readonly CommandThread thread;

    public ObjectChoiceTests()
    {
        Make<MasterDataManager>();
        Make<UserDataManager>();
        Make<HXUIManager>();
        Resources.Load<Template>("UI/InGameUI")!.Instantiate();
        GameUIManager.Instance.Activate(true);
        LoadStage("<image name='boat' layer='middle' x='300' y='600' w='200' h='200' />");
        CanvasManager.AddObject("boat", "boat");

        var game = Make<GameManager>();
        game.LoadComponents();
        game.StartGameV1("choice(type:objects)\n{\nshed\nboat\n}\nwait_input", "test");
        thread = game.ActiveThread!;
        thread.Run();
        Steps(2);
    }

    [Fact]
    public void A_touch_chooses_what_it_meets_on_the_stage_but_nothing_under_a_dialog()
    {
        ModalMessage? message = ModalMessage.Show("Wait.", null);
        Tap(new(300, 600));
        Steps(2);
        Assert.Equal(1, thread.CommandId);

        message!.HideImmediately();
        Steps(64);
        Tap(new(300, 600));
        Steps(2);
        Assert.Equal(5, thread.CommandId);
    }

    [Fact]
    public void A_digit_chooses_among_the_things_that_stand_there()
    {
        Backend.Next.Keys.Add(Key.Digit1);
        Step();
        Backend.Next.Keys.Clear();
        Steps(2);
        Assert.Equal(5, thread.CommandId);
    }
}
