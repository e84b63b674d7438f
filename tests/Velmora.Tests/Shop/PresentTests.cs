using System.Numerics;
using System.Text.RegularExpressions;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Templates;
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.Server;
using Velmora.Shop;
using Velmora.Shop.Presents;
using Velmora.Tests.Server;

namespace Velmora.Tests.Shop;

public sealed partial class PresentTests : EngineTest
{
    public PresentTests()
    {
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        Steps(64);
    }

    [Fact]
    public void The_server_hears_once_of_each_kind_that_is_looked_at()
    {
        ApiManager.Instance.Destroy();
        Step();
        FakeServer server = Make<FakeServer>();
        ModalPresent.Show(isRuby: false);
        Steps(64);
        Scenes.Find<ModalPresent>()!.TabRuby!.IsChecked = true;
        Steps(4);
        Assert.Equal(["3", "1"], server.Batches.Select(batch => Kind().Match(batch).Value));
    }

    [Fact]
    public void Whoever_sends_hears_once_that_the_present_has_left_also_when_something_lay_in_front_meanwhile()
    {
        List<bool> told = [];
        PresentSendingAnimItem notice = Make<PresentSendingAnimItem>();
        notice.Open(told.Add);
        notice.SceneObject.IsActive = false;
        notice.State = PresentSendingAnimItem.SendState.SEND_SUCCESS;
        notice.SceneObject.IsActive = true;
        notice.Resume();
        Steps(3);
        Assert.Equal([true], told);
    }

    [Theory]
    [InlineData(1, "98 99 1 2 3")]
    [InlineData(99, "97 98 99 1 2")]
    public void The_drum_shows_five_numbers_and_goes_round(int chosen, string expected)
    {
        ModalPresent.Show(isRuby: true);
        Steps(64);
        PresentPickerItem picker = Scenes.Find<PresentPickerItem>()!;
        picker.Value = chosen;
        IEnumerable<Label> shown = picker.SceneObject.GetComponentsBelow<Label>()
            .Where(row => row.Color.A > 0.1f && picker.Layout.ScreenRect.Contains(row.Layout.ScreenRect.Center));
        Assert.Equal(expected, string.Join(' ', shown.OrderByDescending(row => row.Layout.ScreenRect.Center.Y).Select(row => row.Text)));
    }

    /// <summary>The finger draws the drum by parts of a row, frame by frame, and lets go.</summary>
    [Theory]
    [InlineData(new[] { 0.15f, 0.15f, 0.15f }, 1)]
    [InlineData(new[] { -0.15f, -0.15f, -0.15f }, -1)]
    [InlineData(new[] { 0.15f, 0.15f, 0.15f, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0 }, 0)]
    public void A_flick_turns_the_drum_on_and_a_hand_that_rests_does_not(float[] steps, int way)
    {
        ModalPresent.Show(isRuby: true);
        Steps(64);
        PresentPickerItem picker = Scenes.Find<PresentPickerItem>()!;
        picker.Value = 5;
        Vector2 finger = picker.Layout.ScreenRect.Center;
        Press(finger);

        // The drag itself begins a little later than the finger moves.
        finger.Y += 20;
        Press(finger);
        float row = picker.RowHeight * picker.Layout.ScreenRect.Size.Y / picker.Layout.Size.Y;
        foreach (float step in steps)
        {
            finger.Y += step * row;
            Press(finger);
        }

        Release();
        Steps(64);
        Assert.Equal(way, Math.Sign(picker.Value - 5));
    }

    [Theory]
    [InlineData(0, 150, false)]
    [InlineData(0, -150, true)]
    [InlineData(-400, 150, true)]
    public void A_swipe_upwards_from_the_banner_takes_it_away(float start, float way, bool stays)
    {
        AnnouncePresent banner = GlobalSceneManager.ShowAnnounce<AnnouncePresent>(AnnouncementTemplateTable.Present, new()
        {
            [AnnouncePresent.PARAM_SENDER_NAME] = "Wren",
            [AnnouncePresent.PARAM_ASSET_GROUP_ID] = 2,
            [AnnouncePresent.PARAM_ASSET_NUM] = 3,
        })!;
        Steps(64);
        Vector2 place = ((LayoutTransform)banner.SceneObject.Find("Pill")!.Transform).ScreenRect.Center;
        Press(place + new Vector2(0, start));
        Press(place + new Vector2(0, start + way));
        Release();
        Steps(40);
        Assert.Equal(stays, banner.Alive() is not null);
    }

    /// <summary>What was chosen, in the record inside a batch.</summary>
    [GeneratedRegex(@"(?<=is_select\W+)\d")]
    private static partial Regex Kind();
}
