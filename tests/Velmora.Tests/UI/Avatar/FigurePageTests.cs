using System.Text;
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Server;
using Velmora.Tests.Multiplayer;
using Velmora.Tests.Server;
using Velmora.Tests.Stories;
using Velmora.UI.Avatar;
using Velmora.UI.Avatar.Carousel;
using Velmora.UI.Avatar.Pages;
using Velmora.UI.Dialogs;
using Velmora.UI.Matching;

namespace Velmora.Tests.UI.Avatar;

/// <summary>Two players choose who they are in a story.</summary>
public sealed class FigurePageTests : PlayTest
{
    private EchoPartner partner = null!;
    private PlayerCustomProperties friend = null!;

    [Fact]
    public void Who_was_chosen_stays_chosen_while_the_page_leaves()
    {
        ChooseFigure(meanwhile: () => Scenes.Find<AvatarCharacterScrollRect>()!.FlickR());
        Assert.Equal(0, Scenes.Find<AvatarScreen>()!.SelfAvatarSetting.AvatarIndex);
    }

    /// <summary>The page of the figures shows each in its first look.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 1)]
    public void The_looks_begin_with_the_second_one_where_there_is_one(int looks, int expected)
    {
        ChooseFigure(looks: looks);
        Assert.Equal(expected, Scenes.Find<AvatarScreen>()!.SelfAvatarSetting.LooksID);
    }

    [Fact]
    public void The_look_that_was_chosen_is_there_again_when_the_friend_has_called_back_to_the_figures()
    {
        ChooseFigure(looks: 2);
        Reader.Press("Left");
        FollowFriendBack();
        Show(SyncState.Sync);
        GoToLooks();
        Assert.Equal(0, Scenes.Find<AvatarScreen>()!.SelfAvatarSetting.LooksID);
    }

    [Fact]
    public void A_key_that_comes_before_the_looks_can_be_seen_chooses_none()
    {
        ChooseFigure();
        FollowFriendBack();
        Steps(64);
        Show(SyncState.Sync);
        PressEnter();
        Reader.WaitUntil(() => Scenes.Find<AvatarCharacterSelectStylePageWindow>() is not null);
        PressEnter();
        Steps(64);
        Assert.NotNull(Scenes.Find<AvatarCharacterSelectStylePageWindow>());

        PressEnter();
        Steps(4);
        Assert.NotNull(Scenes.Find<AvatarCharacterInputNamePageWindow>());
    }

    [Fact]
    public void A_friend_who_was_slow_to_hear_of_the_choice_hears_that_it_was_taken_back()
    {
        ChooseFigure(SyncState.Sync);
        Reader.Press("Back");
        Reader.Press("ok");
        Reader.WaitUntil(() => Scenes.Find<AvatarCharacterSelectPageWindow>() is not null);
        Reader.Press("Next");
        Steps(20);

        Show(SyncState.SyncCompleted);
        Assert.Equal((int)SyncState.Ready, partner.Client.Room!.Partner!.PlayerProperties.AvatarState.GetValue());
    }

    [Fact]
    public void Whoever_has_told_the_server_goes_along_with_a_friend_who_went_back_in_that_moment()
    {
        ChooseFigure();
        MasterDataManager.Instance.SetPlovraMasterData(new() { PlovraId = 1, PackageName = GameManager.Instance.PackageName });
        ApiManager.Instance.Destroy();
        Steps(2);
        Make<FakeServer>();
        Reader.Press("Next");
        Reader.Press("BtnOk");
        Show(SyncState.Named);
        Reader.Press("BtnOk");
        Show(SyncState.FinalDecision);
        Reader.WaitUntil(() => Scenes.Find<AvatarScreen>()!.IsSyncStateTold);
        Assert.Equal((int)SyncState.CharaChoiceReqComp, partner.Client.Room!.Partner!.PlayerProperties.AvatarState.GetValue());

        FollowFriendBack();
    }

    [Fact]
    public void Whoever_thinks_again_as_the_friend_does_is_never_seen_to_have_agreed()
    {
        ChooseFigure();
        AvatarScreen screen = Scenes.Find<AvatarScreen>()!;
        screen.SetSyncState(SyncState.FinalDecision);
        Steps(1);
        screen.SetSyncState(SyncState.Named);

        friend.AvatarState.SetValue((int)SyncState.Named);
        for (int frame = 0; frame < 60; frame++)
        {
            Steps(1);
            Assert.NotEqual((int)SyncState.FinalDecision, partner.Client.Room!.Partner!.PlayerProperties.AvatarState.GetValue());
        }
    }

    [Fact]
    public void Whoever_has_pressed_leave_leaves_though_the_friend_calls_to_the_lobby_in_that_moment()
    {
        ChooseFigure();
        GroupPlayer self = GroupScenarioManager.Instance.Client!.LocalPlayer!;
        self.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        partner.Client.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        Steps(20);
        GameManager.Instance.SetPackageName(GameManager.Instance.PackageName, isSolo: false);
        Reader.Press("Menu");
        Reader.Press("Leave");
        Reader.Press("ok");
        Assert.NotNull(Scenes.Find<ModalMessage>());

        GroupScenarioManager.Instance.Client.Room!.Partner!.MatchingSceneState.Set(MatchingSceneState.None);
        Reader.WaitUntil(() => Scenes.Find<MatchingScreen>() is not null);
        Steps(64);
        Assert.Null(GroupScenarioManager.Instance.Client.Room);
    }

    [Fact]
    public void Whoever_goes_back_to_the_figures_reads_again_who_they_are_and_keeps_an_own_name()
    {
        ChooseFigure();
        FollowFriendBack();
        Steps(64);
        Assert.Equal("Wren", ReadName());

        AvatarScreen screen = Scenes.Find<AvatarScreen>()!;
        screen.SelfAvatarSetting = new(0, 0, "Kim");
        Reader.Press("Right");
        Steps(64);
        Assert.Equal(new AvatarSetting(1, 1, "Kim"), screen.SelfAvatarSetting);
    }

    [Fact]
    public void Nobody_is_called_back_to_the_figures_on_the_way_to_a_friend_who_has_started_again()
    {
        ChooseFigure();
        GlobalSceneManager.ReloadMatchingScene();
        PlayerCustomProperties seen = Scenes.Find<AvatarScreen>()!.Partner!;
        seen.SetConfirmedValue(seen.AvatarState.Key, (int)SyncState.Ready);
        Reader.WaitUntil(() => Scenes.Find<MatchingScreen>() is not null);
        Steps(64);
        Assert.Null(Scenes.Find<ModalMessage>());
    }

    /// <summary>Comes to the looks of the first figure, together with a friend.</summary>
    /// <param name="heard">How far the friend has come by then.</param>
    /// <param name="meanwhile">What the player does while the page of the figures leaves.</param>
    /// <param name="looks">How many looks the first figure has.</param>
    private void ChooseFigure(SyncState heard = SyncState.SyncCompleted, Action? meanwhile = null, int looks = 1)
    {
        Files["figures/finn/style_0.png"] = PlayableStory.Dot;
        for (int look = 0; look < looks; look++)
            Files[$"figures/wren/style_{look}.png"] = PlayableStory.Dot;

        Files["manifest.xml"] = Encoding.UTF8.GetBytes("""
            <manifest><characters>
            <character id="wren" name="Wren" avatarIndex="0" about="Keeps the lamp."/><character id="finn" name="Finn" avatarIndex="1"/>
            </characters></manifest>
            """);
        WriteFiles();
        OpenTitle();
        Steps(64);
        GlobalSceneManager.LoadScene(SceneNames.Avatar);
        Reader.WaitUntil(() => Scenes.Find<AvatarCharacterSelectPageWindow>() is not null);
        partner = EchoPartner.Join(GroupScenarioManager.Instance, () => Step());
        friend = partner.Client.LocalPlayer!.PlayerProperties;
        friend.AvatarIndex.SetValue(1);
        Show(SyncState.Sync);
        Assert.Equal("Wren", ReadName());
        GoToLooks(heard, meanwhile);
    }

    private void GoToLooks(SyncState heard = SyncState.SyncCompleted, Action? meanwhile = null)
    {
        Reader.Press("Next");
        Steps(20);
        Show(heard);
        meanwhile?.Invoke();
        Reader.WaitUntil(() => Scenes.Find<AvatarCharacterSelectStylePageWindow>() is not null);
    }

    /// <summary>The friend goes back to the figures, and the player hears of it.</summary>
    private void FollowFriendBack()
    {
        Show(SyncState.Ready);
        Reader.Press("ok");
        Reader.WaitUntil(() => Scenes.Find<AvatarCharacterSelectPageWindow>() is not null);
    }

    private void PressEnter()
    {
        Backend.Next.Keys.Add(Key.Enter);
        Step();
        Backend.Next.Keys.Clear();
    }

    private void Show(SyncState state)
    {
        friend.AvatarState.SetValue((int)state);
        friend.AvatarIsAvatarSelected.SetValue(state is SyncState.Ready ? 0 : 1);
        Steps(20);
    }

    /// <summary>The name as far as it can be seen.</summary>
    private static string? ReadName()
    {
        CanvasGroup words = Scenes.Find<AvatarCharacterSelectPageWindow>()!.SceneObject.Child<CanvasGroup>("Foot")!;
        return words.Alpha > 0 ? words.SceneObject.Child<Label>("Name")!.Text : null;
    }
}
