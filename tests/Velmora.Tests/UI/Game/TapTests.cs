/*
 * Checks which presses count as a tap on the story and which go to scrolling, a button, a page or
 * a dialog instead. The constructor hooks a counter to the tap event and fills the column with
 * lines. xUnit makes a new instance for each test case, so the counter starts at 0 every time. The
 * tests then press, release or type and compare the counter.
 */
using Velmora.UI.Dialogs;
using Velmora.UI.Game;
using Velmora.UI.Game.Menu;

namespace Velmora.Tests.UI.Game;

public sealed class TapTests : EpisodeTest
{
    private const float Beside = 300;
    private const float OnText = 950;

    private int taps;

    public TapTests()
    {
        UI.TapEvent!.Click.Add(() => taps++);
        for (int i = 0; i < 8; i++)
            Say("Mira", $"Line {i}");

        Steps(30);
    }

    [Theory]
    [InlineData(Beside)]
    [InlineData(OnText)]
    public void A_tap_counts_once_beside_the_text_and_on_it(float y)
    {
        Press(400, y);
        // The tap counts when the finger is lifted, not when it comes down.
        Assert.Equal(0, taps);

        Release();
        Steps(10);
        Assert.Equal(1, taps);
    }

    [Fact]
    public void The_space_bar_goes_on_and_presses_the_only_button_of_a_dialog()
    {
        Type(Key.Space);
        Assert.Equal(1, taps);

        ModalMessage.Show("Wait.", null);
        Steps(30);
        // The dialog takes this second press and closes, so the count stays at the 1 from before.
        Type(Key.Space);
        Steps(30);
        Assert.False(GameUIManager.IsActiveModal<ModalMessage>());
        Assert.Equal(1, taps);
    }

    [Fact]
    public void Scrolling_is_no_tap_and_the_next_tap_counts_again()
    {
        Press(400, OnText);
        // A second press without a release moves the held finger by 200, which makes it a drag.
        // The release must also end the drag, or the tap below would be lost.
        Press(400, OnText - 200);
        Release();
        Assert.Equal(0, taps);

        Tap(400, OnText);
        Assert.Equal(1, taps);
    }

    [Fact]
    public void A_tap_on_a_button_or_a_page_is_not_one_on_the_story()
    {
        Tap(750, 86);
        Steps(30);
        Assert.True(GameUIManager.IsActiveModal<ModalCommonMenu>());

        GameUIManager.CloseAllModals();
        UI.OpenChoiceSelect(Choices.Make("One", "Two"), default, true, 0, []);
        Step();
        Tap(400, Beside);
        Assert.Equal(0, taps);
    }

    [Fact]
    public void A_line_that_comes_up_under_the_finger_stays()
    {
        Press(400, Beside);
        Say("Mira", "Already there?");
        // Had this release counted, the player would have skipped a line that came up only after
        // the press.
        Release();
        Assert.Equal(0, taps);
    }

    [Fact]
    public void A_dialog_that_comes_up_under_the_finger_takes_the_tap()
    {
        Press(400, Beside);
        ModalMessage.Show("Wait.", null);
        Step();
        Release();
        Assert.Equal(0, taps);
    }
}
