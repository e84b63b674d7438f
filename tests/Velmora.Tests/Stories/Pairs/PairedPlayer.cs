using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using System.Runtime.Loader;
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
internal sealed class PairedPlayer : EngineTest
{
    /// <summary>What leads on, wherever it can be pressed.</summary>
    private static readonly string[] WaysOn = ["ok", "Ok", "Start", "Next", "Enter", "BtnOk", "WayOn"];

    /// <summary>How much faster than the clock the game runs. A partner is waited for by the game's time, and works by the real one.</summary>
    private const float Speed = 6;

    /// <summary>No way between two lines takes more taps.</summary>
    private const int MostSteps = 500;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    private readonly StoryReader reader;
    private readonly TaskCompletionSource<string> room;
    private readonly bool opensRoom;
    private int steps;
    private long lastDeed = Stopwatch.GetTimestamp();
    private long lastFrame = Stopwatch.GetTimestamp();

    private PairedPlayer(bool opensRoom, string[] wishes, TaskCompletionSource<string> room)
    {
        this.opensRoom = opensRoom;
        this.room = room;
        reader = new StoryReader(Tap, Wait) { Wishes = wishes };
        StoryReader.StopListening();
    }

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
        string server, string story, string lastLine, bool opensRoom, string[] wishes, TaskCompletionSource<string> room, CancellationTokenSource failure)
    {
        Type own = new GameCode().LoadFromAssemblyPath(typeof(PairedPlayer).Assembly.Location).GetType(typeof(PairedPlayer).FullName!)!;
        var play = own.GetMethod(nameof(Play), BindingFlags.Static | BindingFlags.NonPublic)!
            .CreateDelegate<Func<string, string, string, bool, string[], TaskCompletionSource<string>, CancellationTokenSource, string[]>>();
        return Task.Factory.StartNew(
            () => play(server, story, lastLine, opensRoom, wishes, room, failure), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
    }

    private static string[] Play(
        string server, string story, string lastLine, bool opensRoom, string[] wishes, TaskCompletionSource<string> room, CancellationTokenSource failure)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-player-").FullName;
        AppPaths.Use("Velmora", folder);
        using var player = new PairedPlayer(opensRoom, wishes, room);
        try
        {
            MVPConfigAsset.ChosenStory = story;
            AppUrlConstants.GameServer = server;
            Scenes.Load(SceneNames.Global);
            while (!player.reader.Read.Exists(line => line.Contains(lastLine, StringComparison.Ordinal)))
            {
                failure.Token.ThrowIfCancellationRequested();
                player.GoOn();
            }

            return [.. player.reader.Read];
        }
        catch
        {
            room.TrySetCanceled();
            failure.Cancel();
            throw;
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    private void GoOn()
    {
        bool isReading = reader.Act() || ReadLine();
        if (isReading)
            steps = 0;

        if (isReading || WalkOn())
            lastDeed = Stopwatch.GetTimestamp();

        if (steps > MostSteps || Stopwatch.GetElapsedTime(lastDeed) > Patience)
            throw new TimeoutException($"{(opensRoom ? "The first" : "The second")} player never gets on after \"{reader.Read.LastOrDefault()}\", before {Describe()}.");

        Wait();
    }

    /// <summary>Lines go on by themselves, but nobody has to wait for that.</summary>
    private bool ReadLine()
    {
        if (StoryReader.Line.Length == 0 || GameManager.Instance.ActiveThread is not { STATUS: CommandThread.COMMAND_STATUS.WAITING })
            return false;

        reader.Read.Add(StoryReader.Line.Replace('\n', ' '));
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

        string door = opensRoom ? "Create" : "Find";
        Button? button = Scenes.FindAll<Button>().FirstOrDefault(button => (button.Name == door || WaysOn.Contains(button.Name)) && StoryReader.Find(button) is not null);
        if (button is null)
            return false;

        steps++;
        Tap(StoryReader.Find(button)!.Value);
        return true;
    }

    private static string Describe() => string.Join(", ", Scenes.FindAll<Button>().Select(button => button.Name).Distinct());

    /// <summary>The game and its tests once more; the libraries are everybody's.</summary>
    private sealed class GameCode() : AssemblyLoadContext("player")
    {
        protected override Assembly? Load(AssemblyName assemblyName) => assemblyName.Name!.StartsWith("Velmora", StringComparison.Ordinal)
            ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, $"{assemblyName.Name}.dll"))
            : null;
    }
}
