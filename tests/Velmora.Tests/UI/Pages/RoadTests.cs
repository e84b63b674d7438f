using Velmora.Core.Constants;
using Velmora.Core.Constants.Server;
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Tests.LocalServer;
using Velmora.Tests.Stories;
using Velmora.UI.Framework;
using Velmora.UI.Game;
using Velmora.UI.Game.Choice;
using Velmora.UI.Login;
using Velmora.UI.Matching;
using Velmora.UI.Title;

namespace Velmora.Tests.UI.Pages;

/// <summary>The way from the start of the game into the sample story, with the real server behind it.</summary>
public sealed class RoadTests : EngineTest
{
    /// <summary>What the player answers where a dialog offers it; anywhere else OK.</summary>
    private string? wish;

    [Fact]
    public void Whatever_fails_once_does_not_end_the_way()
    {
        using ServerProcess server = StartServer();
        using var line = new FaultyLine(server.Address);

        // A question that does not come is not asked.
        StoryReader reader = Start(line.Address);
        Press(reader, "Next", "Next", "Start", "Solo", "Ok");
        Assert.Contains("Mira", reader.ReadLine());
        Assert.True(line.Failures > 10);
    }

    [Fact]
    public void Title_and_menu_take_the_place_up_again_or_give_it_away()
    {
        using ServerProcess server = StartServer();
        StoryReader reader = Start(server.Address);
        Press(reader, "Next", "Next", "Next", "Start", "Solo", "Ok");
        string first = reader.ReadLine();
        reader.ReadUntil(() => reader.Read.Count == 3);
        Steps(30);
        string left = reader.ReadLine();

        GameManager.Instance.BackToHome();
        Press(reader, "Continue");
        Assert.Equal(left, reader.ReadLine());

        GameManager.Instance.BackToHome();
        Press(reader, "BeginAgain");
        Assert.Equal(first, reader.ReadLine());

        reader.ReadUntil(() => reader.Read.Count == 6);
        Press(reader, "Menu", "Restart");
        reader.WaitUntil(() => StoryReader.Line == first);
        Assert.False(GameUIManager.Instance.Paused, "The line is there, but out of sight.");
    }

    [Fact]
    public void Who_goes_from_the_title_to_a_friend_and_back_is_at_the_title_again()
    {
        using ServerProcess server = StartServer();
        StoryReader reader = Start(server.Address);
        Press(reader, "Next", "Next", "Next", "Start", "Solo", "Ok");
        reader.ReadUntil(() => reader.Read.Count == 3);
        Steps(30);
        string left = reader.ReadLine();
        GameManager.Instance.BackToHome();

        // What there is to know comes first, then the letter to the friend.
        GoToFriendAndBack<FirstDescriptionPageWindow>();
        GameManager.TutorialEnd();
        GoToFriendAndBack<MatchingInviteFriendPageWindow>();

        // Who has left the room of a friend is free to look for another one.
        KeptRoom.Remember($"{GameManager.Instance.PackageNameList[1]}_00001", "friend");
        Press(reader, "Continue");
        Assert.Equal(left, reader.ReadLine());
        GameManager.Instance.BackToHome();
        GoToFriendAndBack<MatchingJoinPageWindow>();
        GoToFriendAndBack<MatchingInviteFriendPageWindow>();

        // Where no server leads to a friend, the next start leads to the story for one, too.
        server.Kill();
        wish = "Cancel";
        reader.Press("PlayGroup");
        reader.WaitUntil(() => Scenes.Find<TitlePageWindow>() is null);
        reader.WaitUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        Assert.Equal(1, Settings.GetInt("reads_alone"));

        void GoToFriendAndBack<TPage>()
            where TPage : HXUIWindow
        {
            reader.Press("PlayGroup");
            reader.WaitUntil(() => Scenes.Find<TPage>() is not null);
            Steps(30);
            reader.WaitUntil(() =>
            {
                TypeCalmly(Key.Escape);
                return Scenes.Find<TPage>() is null;
            });
            reader.WaitUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        }
    }

    [Fact]
    public void Without_a_server_the_story_that_came_with_the_game_can_be_read()
    {
        wish = "Read on";
        StoryReader reader = Start("http://127.0.0.1:1");
        Press(reader, "Begin");
        Assert.Contains("Mira", reader.ReadLine());
    }

    [Fact]
    public void The_keyboard_alone_leads_from_the_first_page_to_the_second_option_of_a_choice()
    {
        using ServerProcess server = StartServer();
        StoryReader reader = Start(server.Address);
        for (int presses = 0; Scenes.Find<ChoiceSelectPageWindow>() is null; presses++)
        {
            Assert.True(presses < 1000, "No choice comes.");
            TypeCalmly(Key.Enter);
        }

        Steps(100);
        TypeCalmly(Key.Digit2);
        Steps(100);
        Assert.Contains("pocket", reader.ReadLine());
    }

    private static ServerProcess StartServer() =>
        ServerProcess.Start(Path.Combine(Directory.CreateDirectory(AppPaths.Data).FullName, $"{Guid.NewGuid():N}.db"));

    private static void Press(StoryReader reader, params ReadOnlySpan<string> buttons)
    {
        foreach (string button in buttons)
            reader.Press(button);
    }

    private StoryReader Start(string address)
    {
        GameLoop.Start(Backend, Time);
        StoryReader.StopListening();
        AppUrlConstants.GameServer = address;
        Scenes.Load(SceneNames.Global);
        return new StoryReader(Tap, Pass) { Patience = Patience.Limit };
    }

    /// <summary>Waits for a moment, as a reader does, and presses a key.</summary>
    private void TypeCalmly(Key key)
    {
        Thread.Sleep(2);
        Step(1);
        Backend.Next.Keys.Add(key);
        Step(0.1f);
        Backend.Next.Keys.Clear();
        Step(0.1f);
    }

    /// <summary>The server answers in real time. Dialogs are answered as soon as they show.</summary>
    private void Pass()
    {
        Thread.Sleep(2);
        Step(0.1f);
        Button[] answers = [.. Scenes.FindAll<HXUIModal>().SelectMany(dialog => dialog.SceneObject.GetComponentsBelow<Button>())];
        Button? wished = Array.Find(answers, button => button.SceneObject.GetComponentBelow<Label>()?.Text is { Length: > 0 } text && text == wish);
        if ((wished ?? Array.Find(answers, button => button.Name == "ok")) is { IsInteractable: true } answer)
            Tap(answer.Layout.ScreenRect.Center);
    }
}
