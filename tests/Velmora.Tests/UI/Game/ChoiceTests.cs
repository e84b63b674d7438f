using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.Text;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Scenario;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Services;
using Velmora.Shop;
using Velmora.Tests.Server;
using Velmora.UI.Dialogs;
using Velmora.UI.Game.Choice;
using Velmora.UI.Game.Text;
using Velmora.Wire;

namespace Velmora.Tests.UI.Game;

public sealed class ChoiceTests : EpisodeTest
{
    private const string Script = """
        choice(lifeNum:3)
        {
        Row
        {
        choice_restart
        }
        Stay
        {
        () You stay.
        }
        Fly @cnd(CFLG_wings==1)
        {
        () You fly.
        }
        }
        () Done.
        """;

    private static ChoiceSelectPageWindow? Page => Scenes.Find<ChoiceSelectPageWindow>();

    [Fact]
    public void The_option_that_the_player_taps_is_taken_and_the_page_leaves()
    {
        CommandThread thread = Start(Script);
        Tap(Find("Stay").SceneObject);
        Steps(2);
        Assert.Equal("You stay.", LineAt(thread));

        Steps(10);
        Assert.Null(Page);
    }

    [Fact]
    public void Who_reads_with_the_space_bar_chooses_with_the_first_Enter_behind_the_arrival_of_the_options()
    {
        Type(Key.Space);
        UI.OpenChoiceSelect(Choices.Make("Row", "Stay"), PlayType.Solo, true, 0, []);
        int answers = 0;
        Page!.OnAnswer = _ => answers++;
        Steps(10);
        Type(Key.Enter);
        Steps(60);
        Assert.Equal(0, answers);

        Type(Key.Enter);
        Assert.Equal(1, answers);
    }

    [Fact]
    public void A_digit_that_is_held_takes_one_option()
    {
        CommandThread thread = Start("choice\n{\nRow\n{\n}\n}\nchoice\n{\nStay\n{\n}\n}\n() Done.");
        int second = thread.Commands.OfType<ChoiceStartCommand>().Last().Id;
        Backend.Next.Keys.Add(Key.Digit1);
        for (int i = 0; i < 30; i++)
        {
            Backend.Next.Typed.Add(Key.Digit1);
            Steps(4);
        }

        Assert.Equal(second, thread.CommandId);
    }

    [Theory]
    [InlineData(true, "useBG:true", "One\n{\n}\nTwo\n{\n}")]
    [InlineData(true, "useBG:true", "One @asset(Icon/Icon64)\nTwo @asset(Icon/Icon64)\nThree @asset(Icon/Icon64)")]
    [InlineData(false, "", "One\n{\n}\nTwo\n{\n}")]
    [InlineData(false, "", "One @asset(Icon/Icon64)\nTwo @asset(Icon/Icon64)\nThree @asset(Icon/Icon64)")]
    public void What_is_asked_stays_in_sight_where_the_options_leave_room_for_it(bool isSeen, string arguments, string options)
    {
        Say("", "One?");
        Say("", "Or two?");
        Start($"choice({arguments})\n{{\n{options}\n}}");
        Assert.Equal(isSeen ? ["Or two?"] : [], Page!.SceneObject.GetComponentsBelow<GameTextScrollerItemUI>().Select(line => line.GetContext()));
    }

    [Fact]
    public void An_option_that_was_taken_is_off_when_the_choice_comes_again_and_a_life_is_gone()
    {
        Start(Script);
        Tap(Find("Row").SceneObject);
        Steps(60);

        Assert.Equal(2, Page!.Data[ChoiceSelectPageWindow.PARAM_CURRENT_LIFE]);
        Assert.Equal([false, true, false], Buttons().Select(button => button.ChoiceBtn!.SceneObject.IsActive));
    }

    [Fact]
    public void A_locked_option_does_not_tell_what_it_is()
    {
        Game.LoadedSaveData = new UserSaveData(Path.Combine(AppPaths.Data, "save")) { CommandId = 1 };
        Start(Script);
        Assert.Equal("? ? ?", Buttons()[2].OffText!.Text);

        Tap(Buttons()[2].SceneObject);
        Steps(60);
        Assert.NotNull(Page);

        Page.Hide();
        Game.SetSystemScenarioFlag("CFLG_wings=1");
        Start(Script);
        Assert.True(Find("Fly").ChoiceBtn!.IsInteractable);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_pays_for_an_option_has_chosen_unless_the_payment_comes_to_nothing(bool isSold)
    {
        MasterDataManager.Instance.LocalProducts.Add(7, new LocalProductData { ID = 7, Key = "ferry", Rubies = 2 });
        UserDataManager.Instance.UserStatus.Ruby = 2;
        FakeServer server = Make<FakeServer>();
        server.IsSlow = true;
        server.Answer = _ => isSold ? WireValue.Map(("080001", WireValue.List([WireValue.List([7, "ferry", 1, 3, 0, 1, 2, 0, 1])]))) : null;
        CommandThread thread = Start("choice(timeLimit:10)\n{\nTake the ferry @if(ferry)\n{\n() You ride.\n}\nWalk\n{\n() You walk.\n}\n}\n() Too late.");

        Tap(Find("Take the ferry").SceneObject);
        Tap(Find("Take the ferry").SceneObject);
        Tap(Find("Walk").SceneObject);
        Time.Advance(TimeSpan.FromSeconds(10));
        Steps(200);
        Assert.Contains("ferry", Assert.Single(server.Batches), StringComparison.Ordinal);
        Assert.NotNull(Page);

        server.Deliver!();
        Steps(200);
        Assert.Equal(isSold ? "You ride." : "Too late.", LineAt(thread));
        Assert.Equal((1, 10, isSold ? 2 : 0), (ServerLogContext.ChoiceTimeLimit, ServerLogContext.TargetTime, ServerLogContext.PlayerRubyUse));
    }

    /// <summary>The author may have made it free since.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(0)]
    public void What_was_bought_is_open_when_the_choice_comes_again_whatever_its_condition(int priceNow)
    {
        Game.LoadedSaveData = new UserSaveData(Path.Combine(AppPaths.Data, "save")) { CommandId = 1 };
        MasterDataManager.Instance.LocalProducts.Add(7, new LocalProductData { ID = 7, Key = "ferry", Rubies = 2 });
        UserDataManager.Instance.UserStatus.Ruby = 2;
        Make<FakeServer>().Answer = _ => WireValue.Map(("080001", WireValue.List([WireValue.List([7, "ferry", 1, 3, 0, 1, priceNow, 0, 1])])));
        Start("choice\n{\nTake the ferry @if(ferry) @cnd(CFLG_met==1)\n{\nchoice_restart\n}\nWalk\n}");
        Tap(Find("Take the ferry").SceneObject);
        Steps(120);

        Assert.Null(Scenes.Find<FrameAssetNumber>());
        Assert.True(Find("Take the ferry").ChoiceBtn!.IsInteractable);
    }

    [Theory]
    [InlineData(3, 0, "ruby")]
    [InlineData(0, 2, "ticket")]
    public void A_price_tells_what_is_paid_and_who_has_too_little_comes_to_where_that_is_sold(int rubies, int tickets, string tab)
    {
        MasterDataManager.Instance.LocalProducts.Add(7, new LocalProductData { ID = 7, Key = "ferry", Rubies = rubies, Tickets = tickets });
        (UserDataManager.Instance.UserStatus.Ruby, UserDataManager.Instance.UserStatus.Ticket) = (2, 1);
        Start("choice\n{\nTake the ferry @if(ferry)\n{\n}\nWalk\n{\n}\n}");
        FrameAssetNumber price = Scenes.Find<FrameAssetNumber>()!;
        Assert.Equal((tab, $"{rubies + tickets}"), (price.AssetIconRuby!.IsActive ? "ruby" : "ticket", price.TextAssetNum!.Text));
        Assert.Equal(tab == "ruby" ? "2" : "1", Page!.AssetInfo!.TextAssetNum!.Text);

        Tap(Find("Take the ferry").SceneObject);
        Steps(2);
        Assert.Equal(tab, Scenes.Find<ModalAssetShop>()!.Data["tab"]);
    }

    /// <summary>The only free option has been used up. A ticket can come while the player is asked, or later.</summary>
    [Theory]
    [InlineData("ok", "You stay.")]
    [InlineData("cancel", "You ride.")]
    [InlineData("a ticket", "You ride.")]
    public void Whoever_can_pay_for_nothing_that_is_left_reads_on_without_it_or_keeps_the_choice(string answer, string line)
    {
        MasterDataManager.Instance.LocalProducts.Add(7, new LocalProductData { ID = 7, Key = "ferry", Tickets = 2 });
        UserDataManager.Instance.UserStatus.Ticket = 1;
        Make<FakeServer>().Answer = static _ => WireValue.Map(("080001", WireValue.List([WireValue.List([7, "ferry", 1, 3, 0, 1, 0, 2, 1])])));
        CommandThread thread = Start("""
            choice(saveSelection:true)
            {
            Take the ferry @if(ferry)
            {
            () You ride.
            }
            Look around
            {
            choice_restart
            }
            }
            () You stay.
            """);
        Tap(Find("Look around").SceneObject);
        Steps(90);
        Tap(Find("Take the ferry").SceneObject);
        Steps(60);
        if (answer == "a ticket")
            UserDataManager.Instance.UserStatus.Ticket = 2;
        else
            Tap(Scenes.FindAll<Button>().First(button => button.Name == answer).SceneObject);

        Steps(60);
        Assert.Null(Scenes.Find<ModalMessage>());
        if (answer != "ok")
        {
            UserDataManager.Instance.UserStatus.Ticket = 2;
            Tap(Find("Take the ferry").SceneObject);
            Steps(60);
        }

        Assert.Equal(line, LineAt(thread));
    }

    [Fact]
    public void An_option_that_costs_nothing_looks_and_works_like_any_other()
    {
        MasterDataManager.Instance.LocalProducts.Add(7, new LocalProductData { ID = 7, Key = "ferry" });
        CommandThread thread = Start("choice\n{\nTake the ferry @if(ferry)\n{\n() You ride.\n}\n}");
        Assert.Null(Scenes.Find<FrameAssetNumber>());

        Tap(Find("Take the ferry").SceneObject);
        Steps(60);
        Assert.Equal("You ride.", LineAt(thread));
    }

    [Fact]
    public void Only_pictures_that_cannot_be_taken_are_pale()
    {
        ChoiceStartCommand choice = Choices.Make("@", "@");
        choice.Options[1].Id = 5;
        UI.OpenChoiceSelect(choice, PlayType.Solo, false, 0, [6]);
        Steps(60);
        Assert.Equal([false, true], Buttons().Select(button => button.ChoiceOff!.IsActive));

        Page!.OnChoiceByPartner(5);
        Assert.False(Buttons()[1].ChoiceOff!.IsActive);
    }

    [Fact]
    public void A_picture_that_is_taken_shines_below_its_text()
    {
        UI.OpenChoiceSelect(Choices.Make("@", "@"), PlayType.Group, true, 0, []);
        Steps(60);
        Tap(Buttons()[0].SceneObject);
        Steps(20);
        Color[] strips = [.. Buttons().Select(button => ((ChoiceImageBtnItem)button).Ground!.Color)];
        Assert.NotEqual(strips[1].WithAlpha(1), strips[0].WithAlpha(1));
    }

    [Fact]
    public void An_option_shines_from_when_it_is_taken_until_that_comes_to_nothing()
    {
        MasterDataManager.Instance.LocalProducts.Add(7, new LocalProductData { ID = 7, Key = "ferry", Rubies = 2 });
        UserDataManager.Instance.UserStatus.Ruby = 2;
        FakeServer server = Make<FakeServer>();
        server.IsSlow = true;
        server.Answer = static _ => null;
        Start("choice\n{\nTake the ferry @if(ferry)\n{\n}\nWalk\n{\n}\n}");
        Color plain = ColorOf("Take the ferry");

        Tap(Find("Take the ferry").SceneObject);
        Steps(20);
        Assert.NotEqual(plain, ColorOf("Take the ferry").WithAlpha(1));
        Assert.Equal(plain, ColorOf("Walk"));

        server.Deliver!();
        Steps(20);
        Assert.Equal(plain, ColorOf("Take the ferry"));

        Color ColorOf(string option) => Find(option).ChoiceBtn!.SceneObject.GetComponent<Graphic>()!.Color;
    }

    [Fact]
    public void When_the_time_is_up_nothing_can_be_taken_and_the_game_is_over()
    {
        CommandThread thread = Start("choice(timeLimit:10)\n{\nA\n{\n() A.\n}\n}\n() Done.");
        Time.Advance(TimeSpan.FromSeconds(10));
        Steps(2);
        Assert.False(Find("A").ChoiceBtn!.SceneObject.IsActive);

        Steps(140);
        Assert.Equal("Done.", LineAt(thread));
        Assert.False(UI.GameEventTimer!.Timer!.IsStarted);
    }

    [Fact]
    public void A_picture_can_be_taken_once_it_has_arrived_and_until_the_time_is_up()
    {
        UI.OpenChoiceSelect(Choices.Make(new ChoiceStartCommand { End = new(), TimeLimit = 10 }, "@", "@"), PlayType.Solo, true, 0, []);
        Step();
        Assert.All(Buttons(), button => Assert.False(button.ChoiceBtn!.IsInteractable));

        Steps(60);
        Assert.All(Buttons(), button => Assert.True(button.ChoiceBtn!.IsInteractable));

        Time.Advance(TimeSpan.FromSeconds(10));
        Steps(2);
        UI.OpenChoiceSelect(Choices.Make(new ChoiceStartCommand { End = new(), TimeLimit = 10 }, "@", "@"), PlayType.Solo, false, 0, []);
        Steps(60);
        Assert.All(Buttons(), button => Assert.False(button.ChoiceBtn!.IsInteractable));
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void What_a_flag_has_opened_can_be_read_beside_its_lock(bool isNarrow, bool wasTaken)
    {
        Game.LoadedSaveData = new UserSaveData(Path.Combine(AppPaths.Data, "save")) { CommandId = 1 };
        var choice = new ChoiceStartCommand { End = new(), UseBackground = isNarrow };
        choice.Options.Add(new() { Id = 1, End = choice.End, Text = "Ask the keeper again about it", FlagName = "CFLG_met==0" });
        UI.OpenChoiceSelect(choice, PlayType.Solo, true, 0, wasTaken ? [2] : []);
        Steps(60);

        ChoiceBtnItem button = Assert.Single(Buttons());
        Label text = (wasTaken ? button.OffText : button.ChoiceText)!;
        TextLine[] lines = text.Letters.Lines.ToArray();
        Assert.InRange(lines.Sum(line => line.Height), 1, text.Layout.Size.Y);
        float end = text.Layout.ScreenRect.Min.X + lines.Max(line => line.X + line.Width);
        Assert.InRange(end, 0, button.SceneObject.Child<Button>("FlagBtn")!.Layout.ScreenRect.Min.X);
    }

    [Fact]
    public void Options_in_two_columns_stand_in_rows_whatever_they_are()
    {
        MasterDataManager.Instance.LocalProducts.Add(7, new LocalProductData { ID = 7, Key = "ferry", Rubies = 2 });
        var choice = new ChoiceStartCommand { End = new(), UseBackground = true };
        choice.Options.AddRange(
        [
            new() { End = choice.End, Text = "Wait" },
            new() { End = choice.End, Text = "Take the ferry", ProductKey = "ferry" },
            new() { End = choice.End, Text = "Tea", AssetName = "Icon/Icon64" },
            new() { End = choice.End, Text = "Fly", FlagName = "CFLG_wings==1" },
            new() { End = choice.End, Text = "Swim" },
            new() { End = choice.End, Text = "Walk" },
        ]);
        UI.OpenChoiceSelect(choice, PlayType.Solo, true, 0, []);
        Steps(60);

        Rect[] places = [.. Scenes.Find<ChoicePageItem>()!.ChoiceBtnList.Select(button => button.Layout.ScreenRect)];
        Assert.Equal(places[0].Max.Y, places[1].Max.Y, 0);
        Assert.Equal(places[2].Max.Y, places[3].Max.Y, 0);
        Assert.Equal(places[2].Min.Y, places[5].Min.Y, 0);
    }

    [Theory]
    [InlineData("8 texts", new[] { 8 })]
    [InlineData("9 texts", new[] { 8, 1 })]
    [InlineData("5 pictures", new[] { 4, 1 })]
    [InlineData("3 texts and 3 pictures", new[] { 5, 1 })]
    public void Nothing_runs_off_a_page(string offer, int[] expected)
    {
        string[] options = [.. offer.Split(" and ").SelectMany(part =>
            Enumerable.Repeat(part.EndsWith("pictures", StringComparison.Ordinal) ? "@" : "text", part[0] - '0'))];
        UI.OpenChoiceSelect(Choices.Make(options), PlayType.Solo, true, 0, []);

        Assert.Equal(expected, Scenes.FindAll<ChoicePageItem>().Select(page => page.ChoiceBtnList.Count));
        Assert.All(Buttons(), button => Assert.True(button.Layout.ScreenRect.Min.Y > 0 && button.Layout.ScreenRect.Max.Y < 1472));
    }

    [Fact]
    public void No_button_leads_past_the_first_page_or_the_last()
    {
        UI.OpenChoiceSelect(Choices.Make([.. Enumerable.Repeat("text", 9)]), PlayType.Solo, true, 0, []);
        Steps(2);
        Assert.Equal((false, true), Ways());

        Tap(Page!.SceneObject.Find("Next")!);
        Steps(60);
        Assert.Equal((true, false), Ways());

        // A finger turns the page wherever it begins, also beside the only option there.
        Press(200, 300);
        Press(400, 300);
        Press(600, 300);
        Release();
        Steps(60);
        Assert.Equal((false, true), Ways());

        (bool Back, bool Next) Ways() => (Page!.SceneObject.Find("Back")!.IsActive, Page.SceneObject.Find("Next")!.IsActive);
    }

    [Theory]
    [InlineData(414, 736, false)]
    [InlineData(828, 1794, false)]
    [InlineData(1104, 1472, false)]
    [InlineData(1280, 720, true)]
    public void Options_stand_in_the_middle_of_every_window(int width, int height, bool isLying)
    {
        Screen.IsLying = isLying;
        UI.OpenChoiceSelect(Choices.Make("One", "Two", "Three"), PlayType.Solo, true, 0, []);
        Backend.WindowSize = (width, height);
        Steps(2);

        Assert.All(Buttons(), button =>
        {
            Rect place = button.Layout.ScreenRect;
            Assert.Equal(width / 2f, place.Center.X, 0);
            Assert.InRange(place.Min.Y, 0, height / 2);
        });
    }

    private CommandThread Start(string script)
    {
        Game.LoadComponents();
        Game.Engine!.Manifest = new ScenarioManifest { Engine = new ManifestEngine { Version = "1" } };
        Game.StartGameV1(script, "test");
        Game.ActiveThread!.Run();
        Steps(60);
        return Game.ActiveThread;
    }

    private static string LineAt(CommandThread thread) =>
        Assert.IsType<TextCommand>(CommandThread.GetCommand(thread.CommandId, thread.Commands)).Text.Trim();

    private static List<ChoiceBtnItem> Buttons() => [.. Scenes.FindAll<ChoiceBtnItem>()];

    private static ChoiceBtnItem Find(string text) => Buttons().Single(button => button.ChoiceText!.Text == text);
}
