using Velmora.Core;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Scenario;
using Velmora.UI.Framework;
using Velmora.UI.Game;
using static Velmora.Scenario.CommandThread;

namespace Velmora.Tests.Scenario;

public sealed class CommandThreadTests : EngineTest
{
    private readonly List<string> told = [];
    private readonly StoryStage stage;
    private readonly StoryPages pages;
    private readonly GameManager game;

    public CommandThreadTests()
    {
        stage = new StoryStage(told.Add);
        CommandThreadV1.RegisterResponder(stage);
        SceneStateManager.RegisterModule(stage);
        pages = Make<StoryPages>("pages");
        game = Make<GameManager>("game");
        game.SetPackageName("test.story", isSolo: true);
        game.LoadComponents();
    }

    private sealed class TextBox : GameTextDisplay
    {
        public bool TypeWriting { get; set; }

        public void CompleteTypeAnimation() => TypeWriting = false;
    }

    private sealed class Dialogs : GlobalSceneManager.ModalInterface
    {
        public List<string> Messages { get; } = [];

        public Action? OnOk { get; private set; }

        public void ShowMessageModal(string message, string title, Action? onOk, Action? onCancel, bool hideOtherModals)
        {
            Messages.Add(message);
            OnOk = onOk;
        }

        public HXUIBase? ShowModal<T>(
            string path, Dictionary<string, object?>? parameters, Action<Dictionary<string, object?>>? onClosed, bool hideOtherModals)
            where T : HXUIBase => null;
    }

    private CommandThreadV1 Start(string script, bool run = true)
    {
        Assert.True(game.StartGameV1(script, "test"));
        var thread = (CommandThreadV1)game.ActiveThread!;

        if (run)
            thread.Run();

        Steps(2);
        return thread;
    }

    [Fact]
    public void Nothing_shows_before_the_thread_is_told_to_run()
    {
        CommandThreadV1 thread = Start("() One.\n() Two.", run: false);
        Steps(10);
        Assert.True(thread.IsReadyToPlay);
        Assert.Empty(told);

        thread.Run();
        Step();
        Assert.Equal(["line : One."], told);
        Assert.Equal(COMMAND_STATUS.WAITING, thread.STATUS);
    }

    [Fact]
    public void A_run_asked_for_while_the_scene_is_built_happens_once_it_is()
    {
        stage.HasPopup = true;
        CommandThreadV1 thread = Start("clear\n() One.");
        Assert.Equal(COMMAND_STATUS.INITIALIZING, thread.STATUS);

        stage.HasPopup = false;
        Steps(2);
        Assert.Equal(["line : One."], told);
    }

    [Fact]
    public void A_tap_ends_the_pause_then_the_typing_then_the_wait()
    {
        CommandThreadV1 thread = Start("() One.\n() Two.");
        var box = new TextBox { TypeWriting = true };
        pages.GameText = box;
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
        game.LoadedSaveData = new UserSaveData("") { HistoryTextIDs = [] };
        CommandThreadV1 thread = Start(script);
        bool wasHidden = pages.TextBoxHidden;

        thread.Terminate();
        Steps(2);

        Assert.True(thread.IsTerminated);
        Assert.False(pages.IsEnableEventUI);
        Assert.Equal(wasHidden, pages.TextBoxHidden);
        Assert.Empty(game.LoadedSaveData.HistoryTextIDs);
        Assert.Empty(game.LoadedSaveData.ChapterFlags.Numbers);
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
    public void A_preview_stops_behind_its_command()
    {
        CommandThreadV1 thread = Start("background(a)\n() One.\nbackground(b)\n@sefa calm\n() Five.", run: false);
        thread.LoadAndStop(3);
        thread.Run();
        Steps(2);

        Assert.Equal(4, thread.CommandId);
        Assert.Equal("background b", StoryStage.Picture);
        Assert.Empty(told);
    }

    [Fact]
    public void A_script_that_cannot_be_read_is_told_to_the_player_who_then_leaves()
    {
        var dialogs = new Dialogs();
        GlobalSceneManager.RegisterModalInterface(dialogs);

        Assert.False(game.StartGameV1("clear\ntiming_QTE(pointInterval:fast)", "chapter1"));

        Assert.Null(game.ActiveThread);
        Assert.StartsWith("chapter1:2: ", Assert.Single(dialogs.Messages), StringComparison.Ordinal);
        dialogs.OnOk!();
        Assert.Null(game.Engine);
    }
}
