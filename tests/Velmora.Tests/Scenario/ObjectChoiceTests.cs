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
        LoadStage("""
            <image name='boat' layer='middle' x='300' y='600' w='200' h='200' />
            <node name='hatch'><image layer='middle' x='500' y='900' w='100' h='100' visible='false' /></node>
            """);
        CanvasManager.AddObject("boat", "boat");
        CanvasManager.AddObject("hatch", "hatch");

        var game = Make<GameManager>();
        game.LoadComponents();
        game.StartGameV1("choice(type:objects)\n{\nshed\nboat\nhatch\n}\nwait_input", "test");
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
        Assert.Equal(6, thread.CommandId);
    }

    [Theory]
    [InlineData(Key.Digit1)]
    [InlineData(Key.Digit2)]
    public void A_digit_chooses_among_the_things_that_stand_there_and_the_areas_to_tap(Key digit)
    {
        Backend.Next.Keys.Add(digit);
        Step();
        Backend.Next.Keys.Clear();
        Steps(2);
        Assert.Equal(6, thread.CommandId);
    }
}
