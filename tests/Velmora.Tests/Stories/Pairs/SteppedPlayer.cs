using System.Numerics;
using System.Reflection;
using Velmora.Core.Configuration;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Server;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Scenario;
using Velmora.UI.Avatar;
using Velmora.UI.Matching;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>
/// One of two players whose games run in turns, frame by frame, so that a test can do something to them in a certain moment. Like those of
/// <see cref="PairedPlayer"/>, both live in this process, each with a copy of the game's code.
/// </summary>
internal sealed class SteppedPlayer : EngineTest
{
    /// <summary>What leads on, wherever it can be pressed.</summary>
    private static readonly string[] WaysOn = ["ok", "Ok", "Start", "Next", "Enter", "BtnOk", "WayOn"];

    /// <summary>Frames between two looks at the screen.</summary>
    private const int Pace = 4;

    private readonly StoryReader reader;
    private readonly SynchronizationContext? ownThread = SynchronizationContext.Current;
    private readonly string[] room;
    private readonly bool opensRoom;
    private int frames;

    private SteppedPlayer(bool opensRoom, string[] room)
    {
        (this.opensRoom, this.room) = (opensRoom, room);
        reader = new StoryReader(Touch, () => { });
        StoryReader.StopListening();
    }

    /// <summary>Starts a game.</summary>
    /// <param name="code">The player's copy of the code, which can play one game after the other.</param>
    /// <param name="folder">The player's folder.</param>
    /// <param name="server">The address of the server.</param>
    /// <param name="story">The story's package.</param>
    /// <param name="opensRoom">The player makes the room. The other one comes there.</param>
    /// <param name="room">Where one tells the other the room's number. Both have the same array.</param>
    /// <returns>Runs a frame of so many seconds, and says where the player is, and then what was read last. Below 0 the game ends.</returns>
    public static Func<float, (string Place, string Read)> Start(GameCode code, string folder, string server, string story, bool opensRoom, string[] room) =>
        code.LoadFromAssemblyPath(typeof(SteppedPlayer).Assembly.Location).GetType(typeof(SteppedPlayer).FullName!)!
            .GetMethod(nameof(Start), BindingFlags.Static | BindingFlags.NonPublic)!
            .CreateDelegate<Func<string, string, string, bool, string[], Func<float, (string, string)>>>()(folder, server, story, opensRoom, room);

    private static Func<float, (string Place, string Read)> Start(string folder, string server, string story, bool opensRoom, string[] room)
    {
        AppPaths.Use("Velmora", folder);
        var player = new SteppedPlayer(opensRoom, room);
        MVPConfigAsset.ChosenStory = story;
        AppUrlConstants.GameServer = server;
        Scenes.Load(SceneNames.Global);
        return player.Go;
    }

    private (string Place, string Read) Go(float seconds)
    {
        if (seconds < 0)
        {
            Dispose();
            return ("", "");
        }

        SynchronizationContext.SetSynchronizationContext(ownThread);
        if (Backend.Next.Buttons[0])
            Backend.Next.Buttons[0] = false;
        else if (++frames % Pace == 0 && !reader.Act() && !ReadLine())
            WalkOn();

        Step(seconds);
        GroupPlayer? self = GroupScenarioManager.FindInstance()?.Client?.LocalPlayer;
        return (
            $"{GlobalSceneManager.FindInstance()?.CurrentScene} {self?.MatchingSceneState.Value} {(SyncState?)self?.PlayerProperties.AvatarState.GetValue()}",
            reader.Read.LastOrDefault() ?? "");
    }

    private void Touch(Vector2 point)
    {
        Backend.Next.Pointer = point;
        Backend.Next.Buttons[0] = true;
    }

    private bool ReadLine()
    {
        if (StoryReader.Line.Length == 0 || GameManager.Instance.ActiveThread is not { STATUS: CommandThread.COMMAND_STATUS.WAITING })
            return false;

        reader.Note(StoryReader.Line);
        Touch(Screen.Size * new Vector2(0.5f, 0.6f));
        return true;
    }

    /// <summary>Does what a page outside the story asks for.</summary>
    private void WalkOn()
    {
        if (Scenes.Find<MatchingJoinPageWindow>() is { } lobby)
            room[0] = lobby.RoomNumber!.Text.Replace(" ", "", StringComparison.Ordinal);

        if (Scenes.Find<MatchingFindPageWindow>() is { Number: { } number })
            number.Text = room[0];

        string door = opensRoom ? "Create" : room[0].Length > 0 ? "Find" : "";
        if (Scenes.FindAll<Button>().Where(button => button.Name == door || WaysOn.Contains(button.Name)).Select(StoryReader.Find).FirstOrDefault(place => place is not null) is { } way)
            reader.Tap(way);
    }
}
