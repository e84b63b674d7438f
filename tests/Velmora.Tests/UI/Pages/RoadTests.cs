using Velmora.Core.Constants;
using Velmora.Core.Constants.Server;
using Velmora.Engine.Tests;
using Velmora.Engine.UI.Controls;
using Velmora.Tests.LocalServer;
using Velmora.Tests.Stories;
using Velmora.UI.Dialogs;
using Velmora.UI.Game;

namespace Velmora.Tests.UI.Pages;

/// <summary>The way from the start of the game into the sample story, with the real server behind it.</summary>
public sealed class RoadTests : EngineTest
{
    [Fact]
    public void Whatever_fails_once_does_not_end_the_way()
    {
        using ServerProcess server = StartServer();
        using var line = new FaultyLine(server.Address);

        // A question that does not come is not asked.
        Press(Start(line.Address), "ok", "Next", "Next", "Start", "Ok");
        Assert.Contains("Mira", ReadLine());
        Assert.True(line.Failures > 10);
    }

    [Fact]
    public void The_title_takes_the_place_up_again_or_gives_it_away()
    {
        using ServerProcess server = StartServer();
        StoryReader reader = Start(server.Address);
        Press(reader, "ok", "Next", "Next", "Next", "Start", "Ok");
        string first = ReadLine();
        reader.ReadUntil(() => reader.Read.Count == 3);
        string left = ReadLine();

        GameManager.Instance.BackToHome();
        Press(reader, "Continue");
        Assert.Equal(left, ReadLine());

        // The dialog that asks first is confirmed on the way.
        GameManager.Instance.BackToHome();
        Press(reader, "BeginAgain");
        Assert.Equal(first, ReadLine());
    }

    private static ServerProcess StartServer() =>
        ServerProcess.Start(Path.Combine(Directory.CreateDirectory(AppPaths.Data).FullName, $"{Guid.NewGuid():N}.db"));

    private static void Press(StoryReader reader, params ReadOnlySpan<string> buttons)
    {
        foreach (string button in buttons)
            reader.Press(button);
    }

    private string ReadLine()
    {
        while (GameUIManager.FindInstance() is not { LockedNext: false, GameText: { } text } || text.GetContext().Length == 0)
            Pass();

        return GameUIManager.Instance.GameText!.GetContext();
    }

    private StoryReader Start(string address)
    {
        GameLoop.Start(Backend, Time);
        AppUrlConstants.GameServer = address;
        Scenes.Load(SceneNames.Global);
        return new StoryReader(Tap, Pass);
    }

    /// <summary>The server answers in real time. Whoever is told of a failure reads it and presses OK.</summary>
    private void Pass()
    {
        Thread.Sleep(2);
        Step(0.1f);
        if (Scenes.FindAll<ModalMessage>().FirstOrDefault()?.SceneObject.Child<Button>("ok") is { IsInteractable: true } ok)
            Tap(ok.Layout.ScreenRect.Center);
    }
}
