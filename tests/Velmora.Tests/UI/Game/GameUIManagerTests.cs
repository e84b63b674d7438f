using System.Numerics;
using Velmora.Audio;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Server.Answers;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Widgets;
using Velmora.UI.Game;
using Velmora.UI.Game.Chapters;
using Velmora.UI.Game.Hud;
using Velmora.UI.Game.Menu;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.UI.Game;

public sealed class GameUIManagerTests : EpisodeTest
{
    private GameHeaderUI Header => (GameHeaderUI)UI.GameUI!;

    [Fact]
    public void The_text_box_follows_the_story_and_the_pause_and_the_buttons_the_last_word()
    {
        var box = new FakeTextBox();
        UI.GameText = box;
        UI.Paused = true;
        UI.TextBoxHidden = true;
        UI.Paused = false;
        Assert.False(Header.Visible);

        UI.UIHidden = false;
        Assert.True(Header.Visible);

        UI.TextBoxHidden = false;
        UI.TextBoxHidden = false;
        UI.UIHidden = true;
        Assert.False(Header.Visible);
        Assert.Equal(["hide", "open"], box.Calls);
    }

    [Theory]
    [InlineData(12_000, "6.0 MB / 11.7 MB")]
    [InlineData(40, "")]
    public void Only_what_takes_a_while_to_fetch_is_counted(int kilobytes, string expected)
    {
        LoadingUI loading = UI.OpenLoading()!;
        loading.DataProgress(6144, kilobytes);
        Assert.Equal(expected, loading.DataSize!.Text);
    }

    [Fact]
    public void A_new_episode_gets_new_parts()
    {
        object? first = UI.GameText;
        UI.LoadComponents();
        Assert.Same(first, UI.GameText);

        UI.Clear();
        UI.AddTextDialog("Mira", "red", "", "");
        UI.RestartTextAnimation();
        UI.LoadComponents();
        Assert.NotSame(first, UI.GameText);
    }

    [Fact]
    public void A_page_brings_the_one_behind_it_back()
    {
        HXUIWindow first = Show(hideOthers: true);
        HXUIWindow second = Show(hideOthers: true);
        HXUIWindow third = Show(hideOthers: false);
        Assert.Equal([false, true, true], new[] { first, second, third }.Select(page => page.IsInSight));

        second.Hide();
        third.Hide();
        Assert.True(first.IsInSight);
        Assert.Equal(2, Show(hideOthers: true).Order);

        GameUIManager.CloseAllWindow();
        Assert.Equal(1, Show(hideOthers: true).Order);
    }

    [Fact]
    public void A_long_reason_for_a_game_over_covers_nothing_else()
    {
        UI.OpenGameOver(1, 2, string.Join(' ', Enumerable.Repeat("Nobody looked at the sea.", 8)));
        Steps(2);
        SceneObject panel = Scenes.Find<GameOverPageWindow>()!.Panel!;
        panel.IsActive = true;
        Rect[] places = [.. new[] { "Title", "Reason", "Message", "Ways" }.Select(name => ((LayoutTransform)panel.Find(name)!.Transform).ScreenRect)];
        Assert.All(places.Zip(places.Skip(1)), pair => Assert.True(pair.First.Min.Y >= pair.Second.Max.Y));
    }

    [Fact]
    public void A_kept_page_shows_what_it_is_given_each_time_and_goes_with_the_others()
    {
        foreach (string[] texts in (string[][])[["Tea?", "Green", "Black"], ["Milk?", "Yes"]])
        {
            UI.FirstQuestionnairePageUI?.Hide();
            var asked = new Questionnaire { Pages = [new() { PageNo = 1, PageType = 2, TextKeys = [.. texts], Selected = [.. texts.Select(_ => false)] }] };
            UI.OpenFirstQuestionnairePage(new() { [FirstQuestionnairePageWindow.PARAM_QUESTIONNAIRE] = asked }, null);
            Steps(2);
            SceneObject page = UI.FirstQuestionnairePageUI!.SceneObject;
            Assert.Equal(texts, page.GetComponentsBelow<LabelItem>().Select(row => row.SceneObject.GetComponentBelow<Label>()!.Text).Prepend(page.Child<Label>("MainText")!.Text));
        }

        GameUIManager.CloseAllWindow();
        Assert.Null(UI.FirstQuestionnairePageUI.Alive());
    }

    [Fact]
    public void A_long_answer_leaves_its_mark_as_round_as_others()
    {
        var page = new Questionnaire.Page { PageNo = 1, PageType = 2, TextKeys = ["Why?", "For a good laugh with all my friends at home"], Selected = [false, false] };
        UI.OpenFirstQuestionnairePage(new() { [FirstQuestionnairePageWindow.PARAM_QUESTIONNAIRE] = new Questionnaire { Pages = [page] } }, null);
        Steps(4);
        SceneObject row = Assert.Single(UI.FirstQuestionnairePageUI!.SceneObject.Find("Content")!.Children);
        Assert.Equal(new Vector2(48), ((LayoutTransform)row.Find("Radio")!.Transform).Size);
    }

    [Fact]
    public void Many_answers_to_a_long_question_leave_the_marks_of_the_pages_free()
    {
        var page = new Questionnaire.Page
        {
            PageNo = 1,
            PageType = 2,
            TextKeys = ["What would you like to have in a story, if it were to be one that nobody has told before?", .. Enumerable.Repeat("This", 12)],
            Selected = [.. Enumerable.Repeat(false, 13)],
        };
        UI.OpenFirstQuestionnairePage(new() { [FirstQuestionnairePageWindow.PARAM_QUESTIONNAIRE] = new Questionnaire { Pages = [page, page] } }, null);
        Steps(4);
        var questions = (FirstQuestionnairePageWindow)UI.FirstQuestionnairePageUI!;
        Tap(questions.NextButton!.SceneObject);
        Steps(4);

        Rect[] places = [.. new[] { questions.PageManager!.SceneObject, questions.Paper, questions.ListManager!.SceneObject, questions.MainText!.SceneObject }
            .Select(part => ((LayoutTransform)part!.Transform).ScreenRect)];
        Assert.True(places[0].Max.Y < places[1].Min.Y && places[2].Max.Y < places[3].Min.Y);
        Assert.InRange(questions.MainText.Letters.Lines.ToArray().Sum(line => line.Height), 1, places[3].Height + 1);
    }

    [Fact]
    public void A_quick_finger_turns_questions_and_takes_back_a_pause_and_a_menu()
    {
        Questionnaire.Page[] pages = [.. Enumerable.Range(1, 3).Select(number => new Questionnaire.Page { PageNo = number, PageType = 2, TextKeys = [$"{number}?"], Selected = [false] })];
        UI.OpenFirstQuestionnairePage(new() { [FirstQuestionnairePageWindow.PARAM_QUESTIONNAIRE] = new Questionnaire { Pages = [.. pages] } }, null);
        Steps(40);
        var questions = (FirstQuestionnairePageWindow)UI.FirstQuestionnairePageUI!;
        for (int i = 0; i < pages.Length; i++)
        {
            Tap(questions.NextButton!.SceneObject);
            Steps(10);
        }

        Assert.Equal("3?", questions.MainText!.Text);
        questions.Hide();
        Steps(2);

        UI.UIHidden = false;
        Header.OnStop();
        Tap(Header.Play!.SceneObject);
        Assert.False(Game.IsPausedPlay);
        Tap(Header.Stop!.SceneObject);
        Assert.True(Game.IsPausedPlay);

        for (int i = 0; i < 2; i++)
        {
            Tap(Header.MenuButton!.SceneObject);
            Steps(25);
            Assert.False(UI.IsMenuEnd);
            Tap(Header.MenuButton.SceneObject);
            Steps(25);
            Assert.True(UI.IsMenuEnd);
        }
    }

    /// <summary>Each question shows its marks in the rows of the one before.</summary>
    [Fact]
    public void Whoever_goes_back_to_a_question_finds_the_answer()
    {
        Questionnaire.Page[] pages = [.. new[] { 2, 3, 2 }.Select((kind, i) =>
            new Questionnaire.Page { PageNo = i + 1, PageType = kind, TextKeys = ["?", "A", "B", "C"], Selected = [false, false, false, false] })];
        UI.OpenFirstQuestionnairePage(new() { [FirstQuestionnairePageWindow.PARAM_QUESTIONNAIRE] = new Questionnaire { Pages = [.. pages] } }, null);
        Steps(40);
        var questions = (FirstQuestionnairePageWindow)UI.FirstQuestionnairePageUI!;
        Press(questions.NextButton!);
        Choose(0);
        Press(questions.NextButton!);
        Choose(2);
        Press(questions.NextButton!);
        Choose(1);
        Press(questions.BackButton!);
        Press(questions.BackButton!);
        Press(questions.NextButton!);
        Assert.Equal([1, 3, 2], pages.Select(page => page.Selected.IndexOf(true)));

        void Choose(int option) =>
            Press(questions.ListManager!.SceneObject.GetComponentsBelow<LabelItem>().ElementAt(option).SceneObject.GetComponent<Button>()!);

        void Press(Button button)
        {
            Tap(button.SceneObject);
            Steps(10);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Play_stands_still_in_the_menu_and_goes_on_as_it_was(bool wasPaused)
    {
        if (!wasPaused)
            Header.OnPlay();

        Header.OnInGameMenu();
        Steps(20);
        Assert.True(Game.IsPausedPlay);

        GameUIManager.CloseAllModals();
        Steps(2);
        Assert.Equal(wasPaused, Game.IsPausedPlay);
        Assert.Equal(wasPaused, Header.Play!.SceneObject.IsActive);
    }

    [Fact]
    public void A_story_waits_for_taps_until_the_player_lets_it_go_on_by_itself()
    {
        Game.AutoModeWaitMin = 1;
        Game.LoadComponents();
        Game.StartGameV1("() One.\n() Two.\n() Three.\n() Four.", "test");
        Game.ActiveThread!.Run();
        Steps(100);
        Assert.Equal(1, Game.ActiveThread.CommandId);

        Header.OnPlay();
        Steps(50);
        Tap(400, 300);
        Assert.Equal(2, Game.ActiveThread.CommandId);

        Steps(50);
        Assert.Equal(2, Game.ActiveThread.CommandId);

        Steps(30);
        Assert.Equal(3, Game.ActiveThread.CommandId);
    }

    [Fact]
    public void The_back_key_opens_the_menu_and_closes_it()
    {
        PressBack();
        Assert.True(GameUIManager.IsActiveModal<ModalCommonMenu>());

        PressBack();
        Assert.False(GameUIManager.IsShowModal<ModalCommonMenu>());
    }

    [Fact]
    public void A_game_without_a_screen_for_the_end_of_a_chapter_goes_on_at_once()
    {
        UI.GameClearUI = null;
        int chosen = 0;
        UI.ShowGameClearUI(default, [new ScenarioInfo(1, "", 2, "", 3, 1)], next => chosen = next.ChapterId);
        Assert.Equal(2, chosen);
    }

    [Fact]
    public void A_chapter_that_brings_nothing_ends_with_a_sound_too()
    {
        Make<AudioManager>();
        UI.ShowGameClearUI(new(1, "", 1, "One", 3, 1), [new(1, "", 2, "Two", 3, 1)], static _ => { });
        Assert.NotNull(AudioManager.GetChannel(AudioGroup.GroupType.SFX, "GameClearSE"));
    }

    [Fact]
    public void Tickets_are_handed_out_before_their_screen_goes()
    {
        var screen = new ClearScreen();
        UI.GameClearUI = screen;
        UI.ShowGetTicket(3, () => screen.Calls.Add("finished"));
        Assert.Equal(["open", "3 tickets", "hide", "finished"], screen.Calls);
    }

    private static HXUIWindow Show(bool hideOthers) => GameUIManager.ShowWindow(
        new SceneObject("page", GameUIManager.Instance.UILayer, isLayout: true).AddComponent<HXUIWindow>(), hideOthers: hideOthers);

    private void PressBack()
    {
        Backend.Next.Keys.Add(Key.Escape);
        Step();
        Backend.Next.Keys.Clear();
        Steps(30);
    }

    private sealed class ClearScreen : GameClearDisplay
    {
        public List<string> Calls { get; } = [];

        public ScenarioInfo CurrentScenario { get; set; }

        public IReadOnlyList<ScenarioInfo> NextScenarios { get; set; } = [];

        public Func<bool> IsPartnerWaiting { get; set; } = static () => false;

        public Action? TellPartner { get; set; }

        public void Open() => Calls.Add("open");

        public void Hide() => Calls.Add("hide");

        public void ClearEventStart(Action<ScenarioInfo> onFinished)
        {
        }

        public void GetTicketEventStart(int ticketNum, Action onFinished)
        {
            Calls.Add($"{ticketNum} tickets");
            onFinished();
        }
    }
}
