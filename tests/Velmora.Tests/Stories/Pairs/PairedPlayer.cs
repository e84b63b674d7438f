using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using Velmora.Core.Configuration;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Server;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;
using Velmora.Engine.UI.Controls;
using Velmora.Scenario;
using Velmora.UI.Matching;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>
/// One of two players, with a whole game that runs on a thread of its own. Whatever a game has once, each of the two has once: the
/// game's code is loaded for each of them anew.
/// </summary>
internal class PairedPlayer : EngineTest
{
    /// <summary>What leads on, wherever it can be pressed.</summary>
    private static readonly string[] WaysOn = ["ok", "Ok", "Start", "Next", "Enter", "BtnOk", "WayOn"];

    /// <summary>How much faster than the clock the game runs. A partner is waited for by the game's time, and works by the real one.</summary>
    private const float Speed = 6;

    /// <summary>No way between two lines takes more taps.</summary>
    private const int MostSteps = 500;

    private readonly TaskCompletionSource<string> room;
    private int steps;
    private long lastDeed = Stopwatch.GetTimestamp();
    private long lastFrame = Stopwatch.GetTimestamp();

    public PairedPlayer(bool opensRoom, string[] wishes, TaskCompletionSource<string> room)
    {
        OpensRoom = opensRoom;
        this.room = room;
        Reader = new StoryReader(Tap, Wait) { Wishes = wishes };
        StoryReader.StopListening();
    }

    protected StoryReader Reader { get; }

    protected bool OpensRoom { get; }

    /// <summary>Lets a player read a story of two, from the start of the game on, until a line has come.</summary>
    /// <param name="server">The address of the server that both use.</param>
    /// <param name="story">The story's package.</param>
    /// <param name="lastLine">How that line begins.</param>
    /// <param name="opensRoom">The player makes the room, and takes the first figure. The other one comes there, and is offered the second.</param>
    /// <param name="wishes">The options that the player takes.</param>
    /// <param name="room">Where one tells the other the room's number.</param>
    /// <param name="failure">Lets nobody wait for a player who has failed.</param>
    /// <returns>All that was read.</returns>
    public static Task<string[]> Start(
        string server, string story, string lastLine, bool opensRoom, string[] wishes, TaskCompletionSource<string> room, CancellationTokenSource failure) =>
        Start<PairedPlayer>(server, story, lastLine, opensRoom, wishes, room, failure);

    /// <summary>The same for a player with a will of their own.</summary>
    public static Task<string[]> Start<TPlayer>(
        string server, string story, string lastLine, bool opensRoom, string[] wishes, TaskCompletionSource<string> room, CancellationTokenSource failure)
        where TPlayer : PairedPlayer
    {
        Assembly code = new GameCode().LoadFromAssemblyPath(typeof(PairedPlayer).Assembly.Location);
        var play = code.GetType(typeof(PairedPlayer).FullName!)!.GetMethod(nameof(Play), BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(code.GetType(typeof(TPlayer).FullName!)!)
            .CreateDelegate<Func<string, string, string, bool, string[], TaskCompletionSource<string>, CancellationTokenSource, string[]>>();
        return Task.Factory.StartNew(
            () => play(server, story, lastLine, opensRoom, wishes, room, failure), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
    }

    private static string[] Play<TPlayer>(
        string server, string story, string lastLine, bool opensRoom, string[] wishes, TaskCompletionSource<string> room, CancellationTokenSource failure)
        where TPlayer : PairedPlayer
    {
        string folder = Directory.CreateTempSubdirectory("velmora-player-").FullName;
        AppPaths.Use("Velmora", folder);
        var player = (PairedPlayer)Activator.CreateInstance(typeof(TPlayer), opensRoom, wishes, room)!;
        try
        {
            MVPConfigAsset.ChosenStory = story;
            AppUrlConstants.GameServer = server;
            Scenes.Load(SceneNames.Global);
            while (!player.Reader.Read.Exists(line => line.Contains(lastLine, StringComparison.Ordinal)))
            {
                failure.Token.ThrowIfCancellationRequested();
                player.GoOn();
            }

            return [.. player.Reader.Read];
        }
        catch
        {
            room.TrySetCanceled();
            failure.Cancel();
            throw;
        }
        finally
        {
            // The game holds its folder.
            player.Dispose();
            Directory.Delete(folder, recursive: true);
        }
    }

    private void GoOn()
    {
        bool isReading = Read();
        if (isReading)
            steps = 0;

        if (isReading || WalkOn())
            lastDeed = Stopwatch.GetTimestamp();

        if (steps > MostSteps || Stopwatch.GetElapsedTime(lastDeed) > Patience.Limit)
            throw new TimeoutException($"{(OpensRoom ? "The first" : "The second")} player never gets on after \"{Reader.Read.LastOrDefault()}\", before {Describe()}.");

        Wait();
    }

    /// <summary>Does what the story asks for; false when it asks for nothing.</summary>
    protected virtual bool Read() => Reader.Act() || ReadLine();

    /// <summary>Where such a button can be pressed.</summary>
    protected static Vector2? Find(string button) =>
        Scenes.FindAll<Button>().Where(found => found.Name == button).Select(StoryReader.Find).FirstOrDefault(place => place is not null);

    /// <summary>Lines go on by themselves, but nobody has to wait for that.</summary>
    private bool ReadLine()
    {
        if (StoryReader.Line.Length == 0 || GameManager.Instance.ActiveThread is not { STATUS: CommandThread.COMMAND_STATUS.WAITING })
            return false;

        Reader.Note(StoryReader.Line.Replace('\n', ' '));
        Tap(Screen.Size * new Vector2(0.5f, 0.6f));
        return true;
    }

    private void Wait()
    {
        Thread.Sleep(4);
        long now = Stopwatch.GetTimestamp();
        Step((float)Stopwatch.GetElapsedTime(lastFrame, now).TotalSeconds * Speed);
        lastFrame = now;
    }

    /// <summary>Does what a page outside the story asks for.</summary>
    private bool WalkOn()
    {
        if (Scenes.Find<MatchingJoinPageWindow>() is { } lobby)
            room.TrySetResult(lobby.RoomNumber!.Text.Replace(" ", "", StringComparison.Ordinal));

        if (Scenes.Find<MatchingFindPageWindow>() is { Number: { Text.Length: 0 } number })
            number.Text = room.Task.GetAwaiter().GetResult();

        string door = OpensRoom ? "Create" : "Find";
        Button? button = Scenes.FindAll<Button>().FirstOrDefault(button => (button.Name == door || WaysOn.Contains(button.Name)) && StoryReader.Find(button) is not null);
        if (button is null)
            return false;

        steps++;
        Reader.Tap(StoryReader.Find(button)!.Value);
        return true;
    }

    private static string Describe() => string.Join(", ", Scenes.FindAll<Button>().Select(button => button.Name).Distinct());
}
