/*
 * Plays short scripts with two players while menus, dialogs, shops and notices cover the game, and
 * checks that the story still gets where it should. The constructor sets up a fake server, a
 * partner and the user's data; each case then starts its script, carries out its deeds from left
 * to right through Do, and compares the outcome with the expected end. The partner is steered
 * through shared state: IsIdle decides whether it takes part, and isSolved changes what it sends
 * back.
 */
using System.Numerics;
using Velmora.Core.Constants.Templates;
using Velmora.Data.User;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Shop;
using Velmora.Shop.Presents;
using Velmora.Stage;
using Velmora.Tests.Multiplayer;
using Velmora.Tests.Server;
using Velmora.Tests.Stories;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Framework;
using Velmora.Wire;

namespace Velmora.Tests.Minigames;

/// <summary>What lies behind something else goes on, and whoever is needed in front is called there.</summary>
public sealed class BehindTests : MinigameTest
{
    /// <summary>
    /// The puzzle belongs to orrin, the partner's character, and has no time limit here, so the
    /// cases that use it need "friend solves" to reach the line "Open.".
    /// </summary>
    private const string Watched = """
        cryptograph("dial_lock_data:A,B", "dial_lock_code:B,A,A,B", chara:orrin)
        {
        }
        () Open.
        """;

    /// <summary>
    /// The puzzle belongs to sefa, the player's own character. Its limit of 9 is outlasted by the
    /// case that stays in the endings for 14 seconds.
    /// </summary>
    private const string Own = """
        cryptograph("dial_lock_data:A,B", "dial_lock_code:A,A,A,A", chara:sefa, time_limit:9)
        {
        }
        () Open.
        """;

    private readonly FakeServer server;
    private readonly EchoPartner partner;
    /// <summary>
    /// Read by the partner's Change function each time it runs, so a deed can switch it in the
    /// middle of a case.
    /// </summary>
    private bool isSolved;

    public BehindTests()
    {
        server = Make<FakeServer>();
        // Each request gets this same answer, whatever it asks. It lists two endings, of which the
        // user data below has only the first open.
        server.Answer = static _ => WireValue.Map(("050023", WireValue.Map(
            ("endings", WireValue.List([WireValue.Map(("ending_id", 1), ("title_key", "Home")), WireValue.Map(("ending_id", 2), ("title_key", "Away"))])))));
        Make<AdManager>();
        Make<CameraManager>();
        Make<GlobalSceneManager>().Enabled = false;
        partner = EchoPartner.Join(Make<GroupScenarioManager>(), () => Step());
        // Only a step in the Input phase is turned into a solved one with answer 1; other phases
        // pass unchanged, as does everything until isSolved is set.
        partner.Change = value => isSolved && value.Phase is StepPhase.Input ? value with { Phase = StepPhase.Solved, Answer = 1 } : value;
        Make<GroupScenarioPlaybackController>();
        // Cases begin with two players; the deed "alone" switches to solo later.
        Game.IsSolo = false;
        UserDataManager user = UserDataManager.Instance;
        user.PlayerData = new() { OpenEndingIds = [1] };
        user.UserStatus.Ruby = user.UserStatus.Ticket = 50;
        user.UserScenarioSaveDataIndividual = new() { Resource = new("sefa", "") };
        user.PartnerUserScenarioSaveDataIndividual = new() { Resource = new("orrin", "") };
        user.ResponseAdConfig(WireValue.Map(("is_admob_enabled", true), ("is_secondary_enabled", false)));
    }

    /// <param name="script">What the two read.</param>
    /// <param name="deeds">What happens, one thing after the other: buttons that are pressed, seconds that pass, or a word from <see cref="Do"/>.</param>
    /// <param name="end">The line, the notice or the button to which that leads.</param>
    [Theory]
    [InlineData(Watched, "Menu, Endings, Back, friend solves, 3", "Open.")]
    [InlineData(Watched, "Menu, Endings, friend solves, 3, Back", "Open.")]
    [InlineData(Own, "Menu, Endings, 14", "Open.")]
    [InlineData(Own, "friend is slow, Ok, Menu, Endings, Back, friend comes, 3", "Open.")]
    [InlineData(Own, "friend waits, friend wishes, BtnMenu, Endings, friend gives up, Card, ok, friend comes, Ok, 3", "Open.")]
    [InlineData(Own, "Menu, Endings, Back", "no Stop")]
    [InlineData(Own, "friend wishes", "wish")]
    [InlineData("wait_sync\n" + Own, "friend waits, BtnMenu, Setting, friend comes, 1, Ok, 3", "Open.")]
    [InlineData("wait_sync\n" + Own, "friend waits, BtnMenu, Leave, friend comes, 1, Ok, 3", "Open.")]
    [InlineData("choice(timeLimit:5)\n{\nA\n{\n}\n}\n() Late.", "friend wishes, Menu, Endings, 12", "Late.")]
    [InlineData("choice(timeLimit:5, ans:sefa)\n{\nA\n{\n}\n}\n() Late.", "shop, 12", "Late.")]
    [InlineData("timing_QTE(pointInterval:1, successRange:90, successAngle:0)\n() Done.", "friend waits, friend wishes, BtnMenu, Endings, friend comes, 9, tap, 5", "Done.")]
    [InlineData("timing_QTE(pointInterval:1, successRange:90, successAngle:0)\n() Done.", "friend waits, friend wishes, BtnMenu, Endings, friend gives up, Card, ok, friend comes, tap, 5", "Done.")]
    [InlineData("() One.", "Menu, last card, 1, Endings, Back, 3", "Continue")]
    [InlineData("() One.", "Menu, game over, Endings, Back, 3", "Continue")]
    [InlineData("() One.", "chapter end, friend wishes", "wish")]
    [InlineData("() One.", "chapter end, Menu, Endings", "nothing else in sight")]
    [InlineData("() One.", "alone, video, Watch, message, 1, ok, 12", "One.")]
    [InlineData("() One.", "present, BtnSend, message, 1, answer, ok, 1", "present")]
    public void Whatever_the_player_opens_both_go_on(string script, string deeds, string end)
    {
        // A partner that waits from the beginning must be idle before the script starts. Left to
        // Do alone, it would take part during the first second, which is just what "friend is
        // slow" is for.
        partner.IsIdle = deeds.StartsWith("friend waits", StringComparison.Ordinal);
        Start(script);
        Wait(1);
        foreach (string deed in deeds.Split(", "))
            Do(deed);

        // The named ends are special checks; any other text is taken as the story line that must
        // be showing.
        switch (end)
        {
            case "wish":
                // A wish notice in the game header does not count: at least one must be active
                // under some other parent, where it can be seen while the header is covered.
                Assert.Contains(Scenes.FindAll<PartnerWishItem>(), wish => wish.Notice!.IsActiveInTree && wish.SceneObject.Parent!.Name != "GameHeaderUI");
                break;
            case "present":
                // Looked up from the partner's client, whose own Partner is the player, so this
                // proves that the present crossed over to the other side.
                Assert.Equal(10, partner.Client.Room!.Partner!.PresentAsset.Value?.Count);
                break;
            case "Continue":
                Assert.NotNull(FindPlace(end));
                break;
            case "nothing else in sight":
                Assert.True(UI is { GameUI: HXUIBase { IsCovered: true }, GameClearUI: HXUIBase { IsCovered: true }, GameEventTimer.IsCovered: true });
                break;
            case "no Stop":
                // The second search runs only if the first finds nothing, so null means that
                // neither button can be found.
                Assert.Null(FindPlace("Play") ?? FindPlace("Stop"));
                break;
            default:
                Assert.Equal(end, Line);
                Assert.True(UI.IsMenuEnd);
                break;
        }
    }

    private void Do(string deed)
    {
        switch (deed)
        {
            case "friend waits" or "friend is slow" or "friend comes":
                // One flag serves three deeds: only "friend comes" makes the partner active again,
                // the other two make it idle.
                partner.IsIdle = deed != "friend comes";
                Wait(2);
                break;
            case "friend solves":
                // No time passes here. The partner solves during the frames of a later deed, as
                // with the 3 in "friend solves, 3".
                isSolved = true;
                break;
            case "friend wishes" or "friend gives up":
                // Both deeds send the same attempt and the same ending and differ only in IsOpen,
                // so giving up closes the very wish that was made before.
                partner.Client.LocalPlayer!.Ask.Set(new AskValue { Attempt = 1, Wish = CommonWish.Ending(1), IsOpen = deed == "friend wishes" });
                Wait(1);
                break;
            case "alone":
                Game.IsSolo = true;
                break;
            case "last card":
                UI.OpenEndingRank(new() { [EndingRankPageWindow.PARAM_ENDING_ID] = 1 }, null);
                break;
            case "game over":
                UI.OpenGameOver(1, 0, "");
                break;
            case "chapter end":
                UI.ShowGameClearUI(new(1, "", 1, "One", 3, 1), [new(1, "", 2, "Two", 3, 1)], static _ => { });
                break;
            case "video":
                GlobalSceneManager.ShowModal<ModalTicketBounusAd>(ModalTemplateTable.TicketBonusAd);
                break;
            case "shop":
                GlobalSceneManager.ShowShop(ModalAssetShop.Open(isRuby: true));
                break;
            case "present":
                // Set before the dialog opens, so that the reply to BtnSend is held back and a
                // message can come up in between. The deed "answer" then delivers it.
                server.IsSlow = true;
                ModalPresent.Show(isRuby: true);
                break;
            case "answer":
                // Needs a request that is still waiting for its reply, so this deed has to follow
                // one that sent something.
                server.Deliver!();
                break;
            case "message":
                ModalMessage.Show("The server is away.", null);
                break;
            case "tap":
                Tap(414, 736);
                break;
            default:
                // A number is seconds to wait and anything else is a button's name: "3" waits
                // three seconds, "Menu" presses Menu. A misspelt deed therefore ends as a button
                // that cannot be pressed.
                if (float.TryParse(deed, out float seconds))
                    Wait(seconds);
                else
                    PressSoon(deed);

                break;
        }
    }

    /// <summary>Presses a button as soon as a finger can.</summary>
    private void PressSoon(string button)
    {
        // Looks before each step, so a button already in reach costs no frame. After 300 steps
        // without it the case fails and names the button.
        for (int frame = 0; FindPlace(button) is null; frame++)
        {
            Assert.True(frame < 300, $"\"{button}\" cannot be pressed.");
            Step();
        }

        Tap(FindPlace(button)!.Value);
        // Gives the press a second to take effect before the next deed.
        Wait(1);
    }

    /// <summary>
    /// Several buttons may share a name, so the first one for which StoryReader.Find gives a place
    /// is used. Null means that there is none at the moment, which callers use both for waiting and
    /// for checking absence.
    /// </summary>
    private static Vector2? FindPlace(string button) =>
        Scenes.FindAll<Button>().Where(found => found.Name == button).Select(StoryReader.Find).FirstOrDefault(place => place is not null);
}
