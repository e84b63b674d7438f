using System.Numerics;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Minigames;
using Velmora.Scenario;
using Velmora.Scenario.Commands;
using Velmora.Stage;
using Velmora.UI.Dialogs;
using Velmora.UI.Game;
using Velmora.UI.Game.Text;

namespace Velmora.Tests.Scenario.Modules;

public sealed class UIModuleTests : ModuleTest
{
    private static GameTextDisplay Box => GameUIManager.Instance.GameText!;

    [Fact]
    public void Speakers_go_by_the_names_of_the_story_as_far_as_its_list_can_be_read()
    {
        Files.Write("canvas", """
            <canvas>
              <character name="keeper" nickname="Old\nOrrin" />
              <character name="nobody" />
              <group><character name="sailor" nickname="Tom" /></group>
              <broken
              <character name="mira" nickname="Mira" />
            """);
        Play("""
            (keeper) Who goes there?
            (mira) Me.
            (sailor) And I.
            () The door opened.
            """);
        Assert.Equal(("Old Orrin", "Who goes there?"), (Box.GetSpeakerName(), Box.GetContext()));
        Tap();
        Assert.Equal("mira", Box.GetSpeakerName());
        Tap();
        Assert.Equal("sailor", Box.GetSpeakerName());
        Tap();
        Assert.Equal("", Box.GetSpeakerName());

        Box.RestoreLogHistory([new TextCommand { Speaker = "keeper", Text = "As I said." }]);
        Assert.Equal("Old Orrin", Box.GetSpeakerName());
    }

    [Fact]
    public void Whoever_goes_back_from_a_lock_to_the_search_leaves_its_countdown_behind()
    {
        Make<MasterDataManager>();
        GameUIManager.Instance.Activate(true);
        LoadStage("<image name='chest' x='300' y='500' w='200' h='200' />");
        Play("""
            canvas_add(chest, chest)
            choice(type:objects)
            {
            chest
            {
            cryptograph("dial_lock_data:A,B", "dial_lock_code:B,B,B,B", time_limit:30)
            {
            () It stays shut.
            choice_restart
            }
            }
            }
            """);
        Steps(64);
        Tap(new Vector2(300, 500));
        Steps(64);
        CryptoTimerItem countdown = GameUIManager.Instance.GameEventTimer!.Timer!;
        Assert.True(countdown.IsStarted);

        Tap(((LayoutTransform)Scenes.FindAll<Button>().Single(button => button.Name == "Ok").Transform).ScreenRect.Center);
        Steps(192);
        Tap();
        Assert.False(countdown.IsStarted);
    }

    [Fact]
    public void A_popup_holds_the_script_until_it_is_gone_for_whatever_reason()
    {
        Play("""
            popup(Notice, "content:Note: the causeway floods at six.")
            () Read.
            """);
        Assert.True(SceneStateManager.Busy());

        Scenes.Find<ModalMessage>()!.HideImmediately();
        Steps(2);
        Assert.Equal("Read.", Box.GetContext());
    }

    [Fact]
    public void A_popup_speaks_as_the_story_does()
    {
        UserDataManager.Instance.UserLocal.DefaultName = "Ada";
        Play("""
            popup(title:[name:mira], "content:The tide is in.\nStay here.")
            () Read.
            """);
        Steps(2);
        SceneObject dialog = Scenes.Find<ModalMessage>()!.SceneObject;
        Assert.Equal(("Ada", "The tide is in.\nStay here."), (dialog.Child<Label>("DialogTitleText")!.Text, dialog.Child<Label>("message")!.Text));
    }

    [Fact]
    public void The_script_hides_covers_and_shakes_what_the_player_sees()
    {
        LoadStage("");
        GameUIManager ui = GameUIManager.Instance;
        Play("""
            () Look.
            hide_text
            hide_ui
            fadeout
            quake(1, v, 2)
            wait_input
            fadein
            () Again.
            """);
        Assert.False(ui.TextBoxHidden);

        Tap();
        Steps(40);
        Assert.True(ui.TextBoxHidden && ui.UIHidden && ui.FadeScreen!.Cover!.SceneObject.IsActive);
        Vector3 shaken = CameraManager.Instance.BackgroundCamera!.Transform.Position;
        Assert.True(shaken is { X: 0, Y: not 0 });

        Tap();
        Steps(40);
        Assert.False(ui.TextBoxHidden || ui.FadeScreen.Cover.SceneObject.IsActive);
    }

    [Fact]
    public void Loading_shows_again_while_the_last_one_still_goes()
    {
        Play("""
            show_loading
            () Wait.
            hide_loading
            () Thank you.
            show_loading
            () Wait again.
            """);
        Tap();
        Tap();
        Steps(64);
        Assert.NotNull(Scenes.Find<ModalLoading>());
    }
}
