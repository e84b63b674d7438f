using System.Text;
using Velmora.Core.Constants;
using Velmora.Engine.UI;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Tests.Multiplayer;
using Velmora.Tests.Stories;
using Velmora.UI.Avatar;
using Velmora.UI.Avatar.Pages;
using Velmora.UI.Dialogs;
using Velmora.UI.Matching;

namespace Velmora.Tests.UI.Avatar;

/// <summary>Two players choose who they are in a story.</summary>
public sealed class FigurePageTests : PlayTest
{
    private PlayerCustomProperties friend = null!;

    [Fact]
    public void Whoever_goes_back_to_the_figures_reads_again_who_they_are_and_keeps_an_own_name()
    {
        ChooseFigure();
        Show(SyncState.Ready);
        Reader.Press("ok");
        Reader.WaitUntil(() => Scenes.Find<AvatarCharacterSelectPageWindow>() is not null);
        Steps(64);
        Assert.Equal("Wren", ReadName());

        AvatarScreen screen = Scenes.Find<AvatarScreen>()!;
        screen.SelfAvatarSetting = new(0, 0, "Kim");
        Reader.Press("Right");
        Steps(64);
        Assert.Equal(new AvatarSetting(1, 0, "Kim"), screen.SelfAvatarSetting);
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
    private void ChooseFigure()
    {
        byte[] dot = Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==");
        Files["figures/wren/style_0.png"] = Files["figures/finn/style_0.png"] = dot;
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
        friend = EchoPartner.Join(GroupScenarioManager.Instance, () => Step()).Client.LocalPlayer!.PlayerProperties;
        friend.AvatarIndex.SetValue(1);
        Show(SyncState.Sync);
        Assert.Equal("Wren", ReadName());

        Reader.Press("Next");
        Steps(20);
        Show(SyncState.SyncCompleted);
        Reader.WaitUntil(() => Scenes.Find<AvatarCharacterSelectStylePageWindow>() is not null);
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
