using System.Numerics;
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Templates;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;
using Velmora.Minigames;
using Velmora.Scenario.Parsing;
using Velmora.Shop;
using Velmora.Tests.Server;
using Velmora.UI.Game;
using Velmora.UI.Game.Choice;
using Velmora.Wire;

namespace Velmora.Tests.Minigames;

public sealed class DialLockTests : MinigameTest
{
    private const string Script = """
        cryptograph("dial_lock_data:A,B,C", "dial_lock_code:B,A,A,C", life_num:2, time_limit:30)
        {
        cryptograph_hint(type:hint, text:Free., key:none)
        cryptograph_hint(type:hint, text:Dear., key:lamp)
        cryptograph_hint(type:answer, text:BAAC, key:all)
        if(exp:(SYS_CRYPTOGRAPH_CORRECT==0)&&(SYS_CRYPTOGRAPH_TIME_IS_UP==0))
        {
        () Wrong.
        cryptograph_back
        }
        }
        if(exp:SYS_CRYPTOGRAPH_CORRECT==1)
        {
        () Open.
        }
        if(exp:SYS_CRYPTOGRAPH_TIME_IS_UP==1)
        {
        () Shut.
        }
        """;

    private static CryptographPageWindow? Page => Scenes.FindAll<CryptographPageWindow>().LastOrDefault();

    [Fact]
    public void The_right_code_opens_the_lock_and_ends_the_countdown()
    {
        Game.SetSystemScenarioFlag(ScenarioSystemVariableNames.CryptographTimeIsUp, true);
        Start(Script);
        Answer(1, 0, 0, -1);

        Assert.Equal("Open.", Line);
        Assert.False(UI.GameEventTimer!.Timer!.IsStarted);
        Assert.Equal("BAAC", Game.LoadedSaveData!.CryptographInputData);
    }

    [Fact]
    public void A_dial_follows_the_finger_and_the_wheel()
    {
        Start(Script);
        CryptoDiallockItem dial = Page!.DiallockItems[0];
        float row = dial.Rows[0].Layout.Size.Y;
        for (int i = 0; i < 4; i++)
            EventSystem.Send<IDrag>(dial.SceneObject, new PointerEvent(new(200, 400)) { Delta = new(0, -row / 2) });

        EventSystem.Send<IDragEnd>(dial.SceneObject, new PointerEvent(default));
        Assert.Equal("C", dial.Value);
        EventSystem.Send<IScroll>(dial.SceneObject, new PointerEvent(default) { Wheel = -Vector2.UnitY });
        Assert.Equal("B", dial.Value);
        Wait(1);
        Assert.Equal(0, ((LayoutTransform)dial.Drum!.Transform).AnchoredPosition.Y);
    }

    [Fact]
    public void A_lamp_that_went_out_burns_again_at_the_next_lock()
    {
        CryptoLifeGaugeItem lamps = Resources.Load<Template>("Prefabs/Items/LifeLamps")!.Instantiate().GetComponent<CryptoLifeGaugeItem>()!;
        Image light = lamps.LifeItems[1].ImageLifeOn!;
        lamps.SetLile(2, 2);
        lamps.SetLile(1, 2);
        Wait(1);
        Assert.False(light.IsActiveAndEnabled);

        lamps.SetLile(2, 2);
        Assert.True(light.IsActiveAndEnabled);
        Assert.Equal(1, light.Color.A);
    }

    [Fact]
    public void The_last_life_is_the_end()
    {
        Start(Script);
        Answer(0, 0, 0, 0);
        Assert.Equal("Wrong.", Line);

        Tap(414, 736);
        Wait(1);
        Assert.Equal(1, ((CryptographData)Page!.Data[CryptographPageWindow.PARAM_DATA]!).LifeCurrent);
        Answer(0, 0, 0, 0);
        Assert.Equal("Shut.", Line);
    }

    [Fact]
    public void A_countdown_runs_on_between_two_attempts_and_its_end_waits_for_open_dialogs()
    {
        Start(Script);
        Answer(0, 0, 0, 0);
        Wait(20);
        Tap(414, 736);
        Wait(1);

        Press("Hint");
        Wait(10);
        Assert.Null(Line);
        Assert.True(GameUIManager.IsShowModal<CryptoSelectHintDialogItem>());

        Press("Close");
        Wait(3);
        Assert.Equal("Shut.", Line);
    }

    [Fact]
    public void Whoever_leaves_a_lock_and_comes_back_has_no_more_lives_and_time_than_before()
    {
        Start(Script);
        Answer(0, 0, 0, 0);
        Tap(414, 736);
        Wait(16);
        int left = UI.GameEventTimer!.Timer!.RemainSec;
        ComeBack(Script);
        Assert.Null(Line);
        Assert.Equal(1, ((CryptographData)Page!.Data[CryptographPageWindow.PARAM_DATA]!).LifeCurrent);
        Assert.InRange(UI.GameEventTimer!.Timer!.RemainSec, left - 2, left);

        Wait(left + 3);
        Assert.Equal("Shut.", Line);
    }

    [Theory]
    [InlineData(1, "Open.", false)]
    [InlineData(0, "Wrong.", true)]
    public void Whoever_leaves_while_the_outcome_is_shown_comes_back_to_it(int firstTurn, string line, bool isCounting)
    {
        Start(Script);
        Turn(firstTurn, 0, 0, -1);
        Press("Ok");
        Wait(0.5f);
        ComeBack(Script);
        Assert.Equal(line, Line);
        Assert.Equal(isCounting, UI.GameEventTimer!.Timer!.IsStarted);

        // The next attempt is a new one, with one life less.
        if (isCounting)
        {
            Tap(414, 736);
            Wait(1);
            Answer(0, 0, 0, 0);
            Assert.Equal("Shut.", Line);
        }
    }

    [Fact]
    public void Hints_are_read_for_nothing_or_bought_one_after_the_other()
    {
        MasterDataManager.Instance.LocalProducts.Add(1, new LocalProductData { ID = 1, Key = "lamp", Rubies = 2 });
        MasterDataManager.Instance.LocalProducts.Add(2, new LocalProductData { ID = 2, Key = "all", Rubies = 5 });
        UserDataManager.Instance.UserStatus.Ruby = 2;
        int owned = 0;
        FakeServer server = Make<FakeServer>();
        server.IsSlow = true;
        server.Answer = _ => WireValue.Map(("080001", WireValue.List([WireValue.List([1, "lamp", 1, 0, 0, 0, 2, 0, owned])])));
        Start(Script);
        Press("Hint");
        Wait(1);

        CryptoHintBtnItem[] hints = [.. Scenes.FindAll<CryptoHintBtnItem>()];
        Assert.Equal([false, true, true], hints.Select(hint => hint.IsLock));
        Assert.Equal([true, true, false], hints.Select(hint => hint.BtnHint!.Interactable));

        // Refused: nothing is open, and nothing is asked for again before the player does.
        Tap(hints[1].SceneObject);
        Tap(hints[1].SceneObject);
        server.IsSlow = false;
        server.Deliver!();
        Wait(1);
        Assert.Single(Orders(server));
        Assert.True(hints[1].IsLock);

        owned = 1;
        Tap(hints[1].SceneObject);
        Wait(1);
        Assert.Equal(2, Orders(server).Count());
        Assert.Equal("Dear.", Scenes.Find<CryptoHintDialogItem>()!.TextHint!.Text);
        Assert.True(hints[2].BtnHint!.Interactable);
    }

    [Fact]
    public void A_hint_that_its_author_stops_selling_while_somebody_pays_is_read_for_nothing()
    {
        MasterDataManager.Instance.LocalProducts.Add(1, new LocalProductData { ID = 1, Key = "lamp", Rubies = 2 });
        UserDataManager.Instance.UserStatus.Ruby = 2;
        Make<FakeServer>().Answer = static _ => WireValue.Map(("080001", WireValue.List(Array.Empty<WireValue>())));
        Start(Script);
        Press("Hint");
        Wait(1);

        Tap(Scenes.FindAll<CryptoHintBtnItem>().ElementAt(1).SceneObject);
        Wait(1);
        Assert.Equal("Dear.", Scenes.Find<CryptoHintDialogItem>()!.TextHint!.Text);
    }

    [Fact]
    public void A_hint_is_not_sold_when_the_time_is_up()
    {
        MasterDataManager.Instance.LocalProducts.Add(1, new LocalProductData { ID = 1, Key = "lamp", Rubies = 2 });
        UserDataManager.Instance.UserStatus.Ruby = 2;
        FakeServer server = Make<FakeServer>();
        Start(Script);
        Press("Hint");
        Wait(31);

        Tap(Scenes.FindAll<CryptoHintBtnItem>().ElementAt(1).SceneObject);
        Wait(3);
        Assert.Empty(Orders(server));
        Assert.Equal("Shut.", Line);
    }

    [Fact]
    public void A_hint_that_costs_a_ticket_is_not_free()
    {
        MasterDataManager.Instance.LocalProducts.Add(1, new LocalProductData { ID = 1, Key = "lamp", Tickets = 1 });
        Start(Script);
        Press("Hint");
        Wait(1);

        CryptoHintBtnItem hint = Scenes.FindAll<CryptoHintBtnItem>().ElementAt(1);
        Assert.True(hint.Price!.AssetIconTicket!.IsActiveInTree);
        Assert.Equal("1", hint.Price.TextAssetNum!.Text);

        Tap(hint.SceneObject);
        Wait(1);
        Assert.Equal("ticket", Scenes.Find<ModalAssetShop>()!.Data["tab"]);
    }

    [Fact]
    public void A_lock_without_a_limit_leaves_the_countdown_around_it_in_sight()
    {
        Start("""
            choice(timeLimit:30)
            {
            Open the tin
            {
            cryptograph("dial_lock_data:A,B", "dial_lock_code:A,A,A,A")
            {
            }
            () A note.
            }
            }
            """);
        Tap(Scenes.Find<ChoiceBtnItem>()!.SceneObject);
        Wait(2);
        CryptoTimerItem timer = UI.GameEventTimer!.Timer!;
        Assert.NotNull(Page);
        Assert.True(timer.IsStarted && timer.SceneObject.IsActiveInTree);

        Answer(0, 0, 0, 0);
        Assert.Equal("A note.", Line);
        Assert.InRange(timer.RemainSec, 20, 28);
    }

    [Fact]
    public void A_video_holds_the_countdown_up_and_the_menu_does_not()
    {
        Start(Script);
        Press("Menu");
        Wait(10);
        int left = UI.GameEventTimer!.Timer!.RemainSec;
        Assert.InRange(left, 18, 20);

        UI.IsMenuPlayVideo = true;
        Wait(10);
        Assert.InRange(UI.GameEventTimer.Timer.RemainSec, left - 1, left);
    }

    [Theory]
    [InlineData("A,B,A,C", false)]
    [InlineData("A,B,A,D", true)]
    [InlineData("A,B,A", true)]
    public void An_author_hears_of_a_code_that_nobody_can_dial(string code, bool isTold)
    {
        List<string> told = [];
        Log.Written += entry => told.Add(entry.Message);
        ScriptParserV1.Parse($"() A chest.\ncryptograph(\"dial_lock_data:A,B,C\", \"dial_lock_code:{code}\")\n{{\n}}");
        Step();
        Assert.Equal(isTold, told.Exists(message => message.Contains(":2: nobody can open")));
    }

    private static IEnumerable<string> Orders(FakeServer server) =>
        server.Batches.Where(batch => batch.Contains("\"product_key\" : \"lamp\"", StringComparison.Ordinal));

    /// <summary>Turns the dials by so many steps, and tries the lock.</summary>
    private void Answer(params int[] turns)
    {
        Turn(turns);
        Press("Ok");
        Wait(2);
    }

    private void Turn(params int[] turns)
    {
        foreach ((int index, int turn) in turns.Index())
        {
            for (int i = 0; i < Math.Abs(turn); i++)
                Tap(Page!.DiallockItems[index].SceneObject.Find(turn > 0 ? "Up" : "Down")!);
        }
    }
}
