/*
 * Plays the start of the game against a server process that runs beside the test. The first Start
 * goes through the opening pages and reads some lines; the second begins anew with the same server
 * and its data, and must come back to the line that was left.
 */
using Velmora.Core.Constants;
using Velmora.Core.Constants.Server;
using Velmora.Engine.UI;
using Velmora.Tests.LocalServer;
using Velmora.Tests.Stories;

namespace Velmora.WindowTests.UI;

/// <summary>Starts the game with a mouse, and the real server behind it.</summary>
public sealed class FirstStartTests() : WindowTest(414, 736)
{
    [WindowTheory]
    [InlineData("English", "Mira")]
    [InlineData("日本語", "ミラ")]
    public void A_new_player_comes_to_the_first_line_and_a_returning_one_to_the_line_that_was_left(string language, string name)
    {
        // Each case has a data file of its own, so neither finds the other's player.
        string data = Path.Combine(Directory.CreateDirectory(AppPaths.Data).FullName, $"{name}.db");
        using ServerProcess server = ServerProcess.Start(data);
        StoryReader reader = Start(server);

        // Language, one question, three pages, alone or together, the name.
        reader.WaitUntil(() => Scenes.FindAll<Label>().FirstOrDefault(label => label.Text == language) is { } row && Choose(row));
        foreach (string button in (string[])["ok", "Next", "Next", "Next", "Start", "Solo", "Ok"])
            reader.Press(button);

        Assert.Contains(name, reader.ReadLine());
        reader.ReadUntil(() => reader.Read.Count == 3);
        Step(30);
        string left = reader.ReadLine();

        Assert.Equal(left, Start(server).ReadLine());
    }

    private StoryReader Start(ServerProcess server)
    {
        StartAnew();
        // Must be set before the scene is loaded, so that the game starts with this server.
        AppUrlConstants.GameServer = server.Address;
        Clock.TargetFrameRate = int.MaxValue;
        Scenes.Load(SceneNames.Global);
        return new StoryReader(point => Click(point, Pass), Pass) { Patience = Patience.Limit };
    }

    private bool Choose(Label row)
    {
        Click(row.Layout.ScreenRect.Center, Pass);
        return true;
    }

    /// <summary>The server answers in real time.</summary>
    private void Pass()
    {
        // Gives the server two real milliseconds for every tenth of a second in the game.
        Thread.Sleep(2);
        Time.Advance(TimeSpan.FromSeconds(0.1));
        GameLoop.RunFrame();
    }
}
