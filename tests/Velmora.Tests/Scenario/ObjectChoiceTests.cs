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
    private const string BoatOrHatch = "choice(type:objects)\n{\nshed\nboat\nhatch\n}\nwait_input";

    /// <summary>The oar leads to the third command, the boat to the fifth.</summary>
    private const string OarOrBoat = "choice(type:objects)\n{\noar\n{\nwait_input\n}\nboat\n{\nwait_input\n}\n}";

    public ObjectChoiceTests()
    {
        Make<MasterDataManager>();
        Make<UserDataManager>();
        Make<HXUIManager>();
        Resources.Load<Template>("UI/InGameUI")!.Instantiate();
        GameUIManager.Instance.Activate(true);
        LoadStage("""
            <image name='boat' layer='middle' x='300' y='600' w='200' h='200' />
            <image name='oar' layer='middle' x='300' y='600' w='100' h='50' />
            <node name='hatch'><image layer='middle' x='500' y='900' w='100' h='100' visible='false' /></node>
            """);
        CanvasManager.AddObject("boat", "boat");
        CanvasManager.AddObject("hatch", "hatch");
        CanvasManager.AddObject("oar", "oar");
    }

    [Fact]
    public void A_touch_chooses_what_it_meets_on_the_stage_but_nothing_under_a_dialog()
    {
        CommandThread thread = Play(BoatOrHatch);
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
        CommandThread thread = Play(BoatOrHatch);
        Type(digit);
        Assert.Equal(6, thread.CommandId);
    }

    [Theory]
    [InlineData(300, 3)]
    [InlineData(220, 5)]
    public void Of_two_things_a_touch_chooses_the_one_that_shows_there(float x, int command)
    {
        CommandThread thread = Play(OarOrBoat);
        Tap(new(x, 600));
        Steps(2);
        Assert.Equal(command, thread.CommandId);
    }

    [Theory]
    [InlineData(Key.Digit1, 5)]
    [InlineData(Key.Digit2, 3)]
    public void Digits_choose_a_thing_and_what_lies_in_its_middle(Key digit, int command)
    {
        CommandThread thread = Play(OarOrBoat);
        Type(digit);
        Assert.Equal(command, thread.CommandId);
    }

    private CommandThread Play(string script)
    {
        var game = Make<GameManager>();
        game.LoadComponents();
        game.StartGameV1(script, "test");
        CommandThread thread = game.ActiveThread!;
        thread.Run();
        Steps(2);
        return thread;
    }

    private void Type(Key key)
    {
        Backend.Next.Keys.Add(key);
        Step();
        Backend.Next.Keys.Clear();
        Steps(2);
    }
}
