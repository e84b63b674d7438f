/*
 * Plays the in-game menu, its settings and the name dialog inside a running episode, driven by
 * taps and frame steps. Each test starts from the scene that EpisodeTest has set up and reads the
 * outcome from the scene or from the user data. The ticket test also puts a fake server in place,
 * whose answer waits until the test delivers it, so that the time in between can be checked too.
 */
using Velmora.Data.User;
using Velmora.Shop;
using Velmora.Tests.Server;
using Velmora.UI.Dialogs;
using Velmora.UI.Game.Hud;
using Velmora.UI.Game.Menu;
using Velmora.Wire;

namespace Velmora.Tests.UI.Game;

public sealed class MenuTests : EpisodeTest
{
    [Fact]
    public void A_pause_from_the_menu_brings_its_tickets_and_the_story_waits_for_them()
    {
        Make<AdManager>();
        FakeServer server = Make<FakeServer>();
        server.IsSlow = true;
        server.Answer = _ => WireValue.Map(("050018", WireValue.Map(("asset_group_id", 3), ("asset_num", 2))));
        UserDataManager.Instance.ResponseAdConfig(WireValue.Map(("is_admob_enabled", true), ("is_secondary_enabled", false)));
        UserDataManager.Instance.ResponseVideoBonus(WireValue.Map(("bonus", 1)));
        ((GameHeaderUI)UI.GameUI!).OnInGameMenu();
        Steps(30);
        Tap(Scenes.Find<ModalCommonMenu>()!.Ticket!.SceneObject);

        // Waits for the request itself and not for a set number of frames. The limit of 1000 turns
        // a request that never comes into a failure instead of an endless loop.
        for (int frame = 0; server.Batches.Count == 0; frame++)
        {
            Assert.True(frame < 1000);
            Assert.False(UI.IsMenuEnd);
            Step();
        }

        // The answer alone does not end the menu. Its asset_num of 2 comes up as "x2" in the
        // ticket dialog, which gets two frames to open.
        server.Deliver!();
        Assert.False(UI.IsMenuEnd);
        Steps(2);
        Assert.Equal("x2", Scenes.Find<ModalGetTicket>()!.NumText!.Text);

        // The login promised one, so there is no further pause to offer.
        Assert.False(UserDataManager.Instance.IsVideoBonusAvailable);
    }

    [Fact]
    public void A_window_that_is_closed_over_the_settings_keeps_them()
    {
        ModalCommonMenuSetting settings = ModalCommonMenuSetting.Show()!;
        Steps(30);
        Tap(settings.Sound!.SceneObject);
        GameLoop.Quit();
        GameLoop.Run();

        // Loads the data again, so that the assert sees what was stored and not just what the tap
        // left in memory.
        UserDataManager.Instance.LoadUserLocalData();
        Assert.True(UserDataManager.Instance.UserLocal.IsMuted);
    }

    [Fact]
    public void Nobody_opens_the_menu_of_a_story_that_is_being_left()
    {
        GameManager.Instance.BackToHome();
        ((GameHeaderUI)UI.GameUI!).OnInGameMenu();
        Step();
        Assert.Null(Scenes.Find<ModalCommonMenu>());
    }

    [Fact]
    public void The_main_character_gets_another_name_in_the_middle_of_the_story()
    {
        UI.OpenInputNickName(allowHide: true);
        // The second call must not stack another dialog on the first: Assert.Single below fails if
        // it does.
        UI.OpenInputNickName(allowHide: true);
        Steps(40);
        ModalInput dialog = Assert.Single(Scenes.FindAll<ModalInput>());
        dialog.Field!.Text = "";
        Assert.False(dialog.OkButton!.Interactable);

        dialog.Field.Text = "Ada";
        Tap(dialog.OkButton.SceneObject);
        Steps(40);
        Assert.Equal(("Ada", true), (UserDataManager.Instance.UserLocal.DefaultName, UserDataManager.Instance.UserLocal.HasOwnName));
    }
}
