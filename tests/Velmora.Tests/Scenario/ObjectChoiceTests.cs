using System.Numerics;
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

    [Theory]
    [InlineData(75, 125, 3)]
    [InlineData(525, 125, 5)]
    [InlineData(300, 500, 1)]
    public void A_touch_beside_all_things_chooses_none_of_them(float x, float y, int command)
    {
        CommandThread thread = PlayLampOrDoor();
        Tap(new(x, y));
        Steps(2);
        Assert.Equal(command, thread.CommandId);
    }

    [Theory]
    [InlineData(Key.Digit1, 3)]
    [InlineData(Key.Digit2, 5)]
    public void Digits_choose_what_shows_in_pictures_that_fill_the_view(Key digit, int command)
    {
        CommandThread thread = PlayLampOrDoor();
        Type(digit);
        Assert.Equal(command, thread.CommandId);
    }

    [Theory]
    [InlineData(Key.Digit1, 5)]
    [InlineData(Key.Digit2, 3)]
    public void The_last_digit_chooses_the_whole_view(Key digit, int command)
    {
        LoadStage("""
            <node name='anywhere'><image layer='middle' x='300' y='500' w='800' h='1000' visible='false' /></node>
            <image name='boat' layer='middle' x='300' y='200' w='100' h='100' />
            """);
        CanvasManager.AddObject("anywhere", "anywhere");
        CanvasManager.AddObject("boat", "boat");
        CommandThread thread = Play(OarOrBoat.Replace("oar", "anywhere"));
        Type(digit);
        Assert.Equal(command, thread.CommandId);
    }

    [Theory]
    [InlineData(10, 0, 5)]
    [InlineData(10, 10, 5)]
    [InlineData(10, 40, 1)]
    [InlineData(-60, 0, 3)]
    public void A_finger_chooses_what_showed_where_it_came_down_unless_it_moves_away(float from, float way, int command)
    {
        Files.Write("fly.xml", "<animation loop='false'><curve name='pos' type='vec2'><key t='0' /><key t='1' x='400' /></curve></animation>");
        LoadStage("""
            <image name='sea' layer='middle' x='300' y='500' w='600' h='600' />
            <image name='gull' layer='middle' x='100' y='500' w='50' h='50' />
            """);
        CanvasManager.AddObject("sea", "sea");
        CanvasManager.AddObject("gull", "gull");
        CommandThread thread = Play(OarOrBoat.Replace("oar", "sea").Replace("boat", "gull"));
        CanvasManager.SetAnim("gull", "fly.xml", 1, 0, null);
        Steps(32);

        // The gull has come to the middle of the stage, and is gone from under the finger before that leaves, however long a frame takes.
        Backend.Next.Pointer = new(300 - from, 500);
        Backend.Next.Buttons[0] = true;
        Step(0.25f);
        Backend.Next.Pointer += new Vector2(0, way);
        Step();
        Release();
        Steps(2);
        Assert.Equal(command, thread.CommandId);
    }

    [Theory]
    [InlineData(200, 4)]
    [InlineData(400, 4)]
    [InlineData(600, 1)]
    public void Who_points_into_a_ring_means_it_unless_it_lies_around_half_the_stage(int size, int command)
    {
        Files.Write("ring.png", Draw(pixel => pixel is not (5 or 6 or 9 or 10)));
        LoadStage($"<image name='ring' path='ring.png' layer='middle' x='300' y='500' w='{size}' h='{size}' />");
        CanvasManager.AddObject("ring", "ring");
        CommandThread thread = Play("choice(type:objects)\n{\nring\n}\nwait_input");
        Tap(new(300, 500));
        Steps(2);
        Assert.Equal(command, thread.CommandId);
    }

    [Theory]
    [InlineData(100)]
    [InlineData(600)]
    public void A_picture_with_nothing_to_see_is_an_area_to_tap(int size)
    {
        Files.Write("empty.png", Draw(_ => false));
        LoadStage($"<image name='spot' path='empty.png' layer='middle' x='300' y='500' w='{size}' h='{size}' />");
        CanvasManager.AddObject("spot", "spot");
        CommandThread thread = Play("choice(type:objects)\n{\nspot\n}\nwait_input");
        Assert.Equal(1, thread.CommandId);

        Tap(new(300, 500));
        Steps(2);
        Assert.Equal(4, thread.CommandId);
    }

    [Fact]
    public void Who_taps_on_through_the_text_chooses_nothing_by_it()
    {
        Tap(new(300, 600));
        CommandThread thread = Play(OarOrBoat);
        Tap(new(300, 600));
        Steps(8);
        Tap(new(300, 600));
        Steps(2);
        Assert.Equal(1, thread.CommandId);

        Steps(64);
        Tap(new(300, 600));
        Steps(2);
        Assert.Equal(3, thread.CommandId);
    }

    [Fact]
    public void A_light_that_blinks_can_be_chosen_also_while_it_is_dark()
    {
        LoadStage("<sequence name='light' layer='middle' times='0.1;9'><image x='300' y='500' w='50' h='50' /><node /></sequence>");
        CanvasManager.AddObject("light", "light");
        Steps(32);
        CommandThread thread = Play("choice(type:objects)\n{\nlight\n}\nwait_input");
        Assert.Equal(1, thread.CommandId);

        Tap(new(300, 500));
        Steps(2);
        Assert.Equal(4, thread.CommandId);
    }

    [Theory]
    [InlineData("9;9;9", "", 500, 3)]
    [InlineData("9;9;9", "", 300, 1)]
    [InlineData("9;9;9", "", 100, 5)]
    [InlineData("0.1;9;9;9", "<node />", 500, 3)]
    [InlineData("0.1;9;9;9", "<node />", 300, 1)]
    [InlineData("0.1;9;9;9", "<node />", 100, 5)]
    public void What_flits_about_is_chosen_only_where_it_is_or_was_before_it_went_dark(string times, string dark, float x, int command)
    {
        LoadStage($"""
            <image name='lamp' layer='middle' x='500' y='500' w='50' h='50' />
            <sequence name='moth' layer='middle' times='{times}'>
              <image x='100' y='500' w='50' h='50' />{dark}<image x='300' y='500' w='50' h='50' /><image x='500' y='500' w='50' h='50' />
            </sequence>
            """);
        CanvasManager.AddObject("lamp", "lamp");
        CanvasManager.AddObject("moth", "moth");
        Steps(32);
        CommandThread thread = Play(OarOrBoat.Replace("oar", "lamp").Replace("boat", "moth"));
        Tap(new(x, 500));
        Steps(2);
        Assert.Equal(command, thread.CommandId);
    }

    [Theory]
    [InlineData(75, 125, 4)]
    [InlineData(300, 500, 1)]
    public void A_light_that_goes_dark_by_a_clear_picture_is_chosen_only_where_it_was(float x, float y, int command)
    {
        Files.Write("lit.png", Draw(pixel => pixel == 0));
        Files.Write("dark.png", Draw(_ => false));
        LoadStage("""
            <sequence name='light' layer='middle' times='0.1;9'>
              <image path='lit.png' x='300' y='500' w='600' h='1000' /><image path='dark.png' x='300' y='500' w='600' h='1000' />
            </sequence>
            """);
        CanvasManager.AddObject("light", "light");
        Steps(32);
        CommandThread thread = Play("choice(type:objects)\n{\nlight\n}\nwait_input");
        Tap(new(x, y));
        Steps(2);
        Assert.Equal(command, thread.CommandId);
    }

    [Theory]
    [InlineData("<image x='300' y='500' w='200' h='400' />", 300, 3)]
    [InlineData("<image path='clear.png' x='500' y='500' w='100' h='100' />", 100, 5)]
    [InlineData("<image path='clear.png' x='500' y='500' w='100' h='100' />", 500, 1)]
    public void What_begins_with_a_clear_picture_is_chosen_only_there_until_it_shows(string later, float x, int command)
    {
        Files.Write("clear.png", Draw(_ => false));
        LoadStage($"""
            <image name='lamp' layer='middle' x='300' y='500' w='50' h='50' />
            <sequence name='ghost' layer='middle' times='9;9'><image path='clear.png' x='100' y='500' w='100' h='100' />{later}</sequence>
            """);
        CanvasManager.AddObject("lamp", "lamp");
        CanvasManager.AddObject("ghost", "ghost");
        Steps(32);
        CommandThread thread = Play(OarOrBoat.Replace("oar", "lamp").Replace("boat", "ghost"));
        Tap(new(x, 500));
        Steps(2);
        Assert.Equal(command, thread.CommandId);
    }

    /// <summary>Both are pictures as large as the stage, which show something in the lower left corner, or the right one.</summary>
    private CommandThread PlayLampOrDoor()
    {
        Files.Write("lamp.png", Corner(0));
        Files.Write("door.png", Corner(3));
        LoadStage("""
            <image name='lamp' path='lamp.png' layer='middle' x='300' y='500' w='600' h='1000' />
            <image name='door' path='door.png' layer='middle' x='300' y='500' w='600' h='1000' />
            """);
        CanvasManager.AddObject("lamp", "lamp");
        CanvasManager.AddObject("door", "door");
        return Play(OarOrBoat.Replace("oar", "lamp").Replace("boat", "door"));

        static byte[] Corner(int column) => Draw(pixel => pixel == column);
    }

    /// <summary>A picture of 4 × 4 pixels, counted from the lower left, of which some can be seen.</summary>
    private static byte[] Draw(Predicate<int> isSeen) =>
        [0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 4, 0, 4, 0, 32, 0, .. Enumerable.Range(0, 64).Select(part => (byte)(isSeen(part / 4) ? 255 : 0))];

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
}
