using Velmora.Data.User;
using Velmora.Scenario;
using Velmora.Tests.UI.Game;
using static Velmora.Scenario.CommandThread;

namespace Velmora.Tests.Scenario;

public sealed class CommandThreadTests : StoryTest
{
    private sealed class BrokenModule : CommandResponder, SceneStateManager.StateModule
    {
        public bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine) =>
            name == "burn" ? throw new InvalidOperationException("on purpose") : false;

        public void ApplyState(CommandEngine engine, SceneState target, SceneState applied) =>
            throw new InvalidOperationException("on purpose");

        public void Force(bool isPlaying)
        {
        }

        public int GetOrder() => -1;

        public void Init()
        {
        }

        public bool IsReady() => true;

        public void StateFromJSON(string json, SceneState state)
        {
        }
    }

    [Fact]
    public void Nothing_shows_before_the_thread_is_told_to_run()
    {
        CommandThreadV1 thread = Start("() One.\n() Two.", run: false);
        Steps(10);
        Assert.True(thread.IsReadyToPlay);
        Assert.Empty(Told);

        thread.Run();
        Step();
        Assert.Equal(["line : One."], Told);
        Assert.Equal(COMMAND_STATUS.WAITING, thread.STATUS);
    }

    [Fact]
    public void A_choice_at_which_the_story_resumes_opens_when_the_player_sees_it()
    {
        CommandThreadV1 thread = Start("choice(timeLimit:5)\n{\nA\n}", run: false);
        Assert.True(thread.IsReadyToPlay);
        Assert.Empty(Told);

        thread.Run();
        Step();
        Assert.Equal(["choice new 5 seconds", "option A"], Told);
    }

    [Fact]
    public void A_story_that_resumes_at_its_end_ends_once_the_player_sees_it()
    {
        Game.LoadedSaveData = new UserSaveData("") { CommandId = 2 };
        CommandThreadV1 thread = Start("() One.", run: false);
        Steps(10);
        Assert.True(thread.IsReadyToPlay);

        thread.Run();
        Step();
        Assert.True(thread.IsEnd);
    }

    [Fact]
    public void A_run_asked_for_while_the_scene_is_built_happens_once_it_is()
    {
        Stage.HasPopup = true;
        CommandThreadV1 thread = Start("clear\n() One.");
        Assert.Equal(COMMAND_STATUS.INITIALIZING, thread.STATUS);

        Stage.HasPopup = false;
        Steps(2);
        Assert.Equal(["line : One."], Told);
    }

    [Fact]
    public void A_tap_ends_the_pause_then_the_typing_then_the_wait()
    {
        CommandThreadV1 thread = Start("() One.\n() Two.");
        var box = new FakeTextBox { TypeWriting = true };
        Pages.GameText = box;
        thread.Pause();

        thread.Next();
        Assert.False(thread.IsPaused);
        Assert.True(box.TypeWriting);
        thread.Next();
        Assert.False(box.TypeWriting);
        Assert.Equal(COMMAND_STATUS.WAITING, thread.STATUS);
        thread.Next();
        Step();
        Assert.Equal(2, thread.CommandId);
    }

    [Theory]
    [InlineData("() Short.", 3)]
    [InlineData("() 1234567890123456789012345678901234567890123456789012345678901234567890123456789", 4)]
    [InlineData("wait_input", 3)]
    public void Auto_play_gives_every_text_its_time(string line, float seconds)
    {
        CommandThreadV1 thread = Start($"{line}\n() Next.");
        thread.StartAuto(0.05f, 3);

        Steps((int)(seconds / Frame));
        Assert.Equal(1, thread.CommandId);

        thread.PauseAuto();
        Steps(100);
        Assert.Equal(1, thread.CommandId);

        thread.ResumeAuto();
        Steps(2);
        Assert.Equal(2, thread.CommandId);
    }

    [Theory]
    [InlineData("() One.")]
    [InlineData("wait(100)")]
    [InlineData("choice\n{\nA\n}")]
    [InlineData("cryptograph\n{\n}")]
    [InlineData("barrage_QTE")]
    [InlineData("popup(a)\n() One.")]
    public void A_thread_can_be_stopped_whatever_it_waits_for(string script)
    {
        Game.LoadedSaveData = new UserSaveData("") { HistoryTextIDs = [] };
        CommandThreadV1 thread = Start(script);
        bool wasHidden = Pages.TextBoxHidden;

        thread.Terminate();
        Steps(2);

        Assert.True(thread.IsTerminated);
        Assert.False(Pages.IsEnableEventUI);
        Assert.Equal(wasHidden, Pages.TextBoxHidden);
        Assert.Empty(Game.LoadedSaveData.HistoryTextIDs);
        Assert.Empty(Game.LoadedSaveData.ChapterFlags.Numbers);
    }

    [Fact]
    public void A_thread_can_be_stopped_before_it_ran_and_stays_ended_after()
    {
        CommandThreadV1 unused = Make<CommandThreadV1>();
        unused.Terminate();
        Assert.True(unused.IsTerminated);

        CommandThreadV1 ready = Start("() One.", run: false);
        ready.Terminate();
        Steps(2);
        Assert.True(ready.IsTerminated);

        CommandThreadV1 ended = Start("clear");
        ended.Terminate();
        Assert.True(ended.IsEnd);
    }

    [Fact]
    public void A_module_that_fails_does_not_end_the_story()
    {
        var broken = new BrokenModule();
        CommandThreadV1.RegisterResponder(broken);
        SceneStateManager.RegisterModule(broken);

        Start("burn\n() One.");

        Assert.Equal(["line : One."], Told);
        Assert.Equal(COMMAND_STATUS.WAITING, Game.ActiveThread!.STATUS);
    }

    [Fact]
    public void A_preview_stops_behind_its_command()
    {
        CommandThreadV1 thread = Start("background(a)\n() One.\nbackground(b)\n@sefa calm\n() Five.", run: false);
        thread.LoadAndStop(3);
        thread.Run();
        Steps(2);

        Assert.Equal(4, thread.CommandId);
        Assert.Equal("background b", StoryStage.Picture);
        Assert.Empty(Told);
    }

    [Fact]
    public void A_script_that_cannot_be_read_is_told_to_the_player_who_then_leaves()
    {
        var dialogs = new FakeDialogs();
        Make<GlobalSceneManager>().Enabled = false;

        Game.LoadComponents();
        Assert.False(Game.StartGameV1("clear\ntiming_QTE(pointInterval:fast)", "chapter1"));

        Assert.Null(Game.ActiveThread);
        Assert.StartsWith("chapter1:2: ", Assert.Single(dialogs.Messages), StringComparison.Ordinal);
        dialogs.OnOk!();
        Assert.Null(Game.Engine);
    }
}
