using System.Diagnostics;
using System.Numerics;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Server;
using Velmora.Data.Resources;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.TextFields;
using Velmora.Minigames;
using Velmora.Multiplayer;
using Velmora.Server.Transport;
using Velmora.Shop.Reviews;
using Velmora.Tests.Stories;
using Velmora.UI.Avatar.Carousel;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.Multiplayer.Games;

/// <summary>
/// A whole game without a window, played by somebody who meets a friend in a room, reads a story with them, and writes down how it
/// ended. It can be killed at any time, and started again.
/// </summary>
internal sealed class OneOfTwo
{
    /// <summary>Pages on the way into the story and out of it, by the buttons that lead on.</summary>
    private static readonly string[] WaysOn = ["Group", "Enter", "Start", "BtnOk", "Ok", "ok", "Skip", "Next", "WayOn", "Continue"];

    private readonly ManualTime time = new();
    private readonly HeadlessBackend backend = new();
    private readonly StoryReader reader;
    private readonly string meeting;
    private readonly bool isFirst;
    private readonly double speed;

    /// <summary>The place in the list of the ending that both look for at the title; none when they stop there.</summary>
    private readonly int? ending;

    private bool isOnWayToEnding;
    private bool hasSeenEndings;
    private string notice = "";
    private string page = "";
    private long lastFrame = Stopwatch.GetTimestamp();
    private long lastTold;

    private OneOfTwo(string meeting, bool isFirst, int taste, double speed, int? ending)
    {
        (this.meeting, this.isFirst, this.speed, this.ending) = (meeting, isFirst, speed, ending);
        reader = new StoryReader(Tap, RunFrame) { Taste = taste };
    }

    /// <summary>The title stays in sight for a while when a story begins there.</summary>
    private static bool IsAtTitle =>
        GlobalSceneManager.FindInstance()?.CurrentScene == SceneNames.Title && GameManager.FindInstance() is not { IsInGame: true };

    /// <param name="arguments">
    /// The server's address or what a guest of it types, the player's folder, the folder of the stories, the file in which the players find each other's room,
    /// "first" or "second", the place of the option that the player likes, how much faster than the clock the game runs, and the place of
    /// the ending that both look for once they have come to the title, if they do.
    /// </param>
    public static int Play(string[] arguments)
    {
        if (arguments is not [var server, var folder, var stories, var meeting, var role, var taste, var speed, .. var ending])
        {
            Console.Error.WriteLine("This plays one of two games for the tests.");
            return 1;
        }

        EndWithTest();
        AppPaths.Use("Velmora", folder);
        Log.WriteTo(Path.Combine(folder, "log"));
        var player = new OneOfTwo(meeting, role == "first", int.Parse(taste), double.Parse(speed), ending is [var place] ? int.Parse(place) : null);
        GameLoop.Start(player.backend, player.time);
        StoryReader.StopListening();
        StoryFiles.PackageFolder = stories;
        if (server.StartsWith("http:", StringComparison.Ordinal))
            AppUrlConstants.GameServer = server;
        else
            ServerAccess.VisitServer(GuestServer.Read(server));

        player.Read(Path.Combine(folder, "read"));
        return 0;
    }

    /// <summary>The test holds the other end of this game's input. When the test is gone, however it went, so is the game.</summary>
    private static void EndWithTest()
    {
        var watch = new Thread(WaitForTest) { IsBackground = true };
        watch.Start();

        static void WaitForTest()
        {
            Console.In.ReadToEnd();
            Environment.Exit(1);
        }
    }

    /// <summary>Reads to the ending, and writes into a file what was done, line by line.</summary>
    private void Read(string file)
    {
        Scenes.Load(SceneNames.Global);
        string flags = "";
        while (!IsAtTitle || (ending is not null && !isOnWayToEnding))
        {
            if (GameManager.FindInstance() is { IsInGame: true, LoadedSaveData: { } save })
            {
                isOnWayToEnding = save.EndFlags.Numbers.ContainsKey("EFLG_way");
                flags = string.Join(' ', save.ChapterFlags.Numbers.Where(flag => flag.Key.StartsWith("CFLG", StringComparison.Ordinal)));
            }

            if (FindPage() is { } open && open != page)
                File.AppendAllLines(file, [$"page {page = open}"]);

            if (Scenes.Find<AnnounceNotice>()?.Message?.Text is { } news && news != notice)
                File.AppendAllLines(file, [$"notice {notice = news}"]);

            if ((IsAtTitle && LookForEnding()) || PassesTime())
                RunFrame();
            else if (WaitsForFriend() || !reader.Act())
                GoOn();
            else
                File.AppendAllLines(file, [reader.Read[^1]]);

            RunFrame();
            TellPlace();
        }

        reader.Note($"end {flags}");
        File.AppendAllLines(file, [reader.Read[^1]]);
    }

    /// <summary>Whoever watches the friend at a lock has a look at the endings, and the friend opens it after that.</summary>
    private bool PassesTime()
    {
        if (Scenes.Find<CryptographPageWindow>() is null || File.Exists($"{meeting}.seen"))
            return false;

        if (isFirst || FindButton("Back", "ok", "Endings", "Menu") is not { } way)
            return true;

        Tap(StoryReader.Find(way)!.Value);
        if (way.Name == "Back")
            File.WriteAllText($"{meeting}.seen", "");

        return true;
    }

    /// <summary>The first of these buttons that can be pressed.</summary>
    private static Button? FindButton(params string[] names) => names
        .SelectMany(static name => Scenes.FindAll<Button>().Where(button => button.Name == name))
        .FirstOrDefault(static button => StoryReader.Find(button) is not null);

    /// <summary>A page around the story, or the end of a chapter.</summary>
    private static string? FindPage() => Scenes.Find<GameClearUI>() is { } end
        ? end.Name
        : UIManager.FindInstance() is not null ? UIManager.GetActiveWindow()?.Name : null;

    /// <summary>
    /// Follows the buttons that lead from the title to an ending. One of the two only looks at the list first, is asked for stars, and thinks
    /// about them until the friend calls.
    /// </summary>
    private bool LookForEnding()
    {
        if (!isFirst && notice.Length == 0 && Scenes.Find<ModalReview>() is not null)
            return true;

        if (!isFirst && !hasSeenEndings && Scenes.Find<EndingListPageWindow>() is not null && FindButton("Back") is { } back)
        {
            Tap(StoryReader.Find(back)!.Value);
            hasSeenEndings = Scenes.Find<EndingListPageWindow>() is null;
            return true;
        }

        IEnumerable<Button?> ways = Scenes.Find<EndingListPageWindow>() is null
            ? Scenes.FindAll<Button>().Where(button => button.Name is "Later" or "EndingList").OrderByDescending(button => button.Name)
            : [Scenes.FindAll<EndingListItem>().ElementAtOrDefault(ending!.Value)?.Button];
        if (ways.Select(StoryReader.Find).FirstOrDefault(place => place is not null) is not { } way)
            return false;

        reader.Tap(way);
        return true;
    }

    /// <summary>The game runs faster than the friend can start again, so the offer to leave comes soon.</summary>
    private bool WaitsForFriend()
    {
        // When the server has not answered, the same button leaves the room.
        if (GameManager.FindInstance()?.GroupScenarioPlaybackController is not { Pair.IsTogether: false } || FindButton("cancel") is not { } stay
            || stay.SceneObject.GetComponentBelow<Label>()?.Text != "Stay")
            return false;

        Tap(StoryReader.Find(stay)!.Value);
        return true;
    }

    /// <summary>Does what the page in front asks for.</summary>
    private void GoOn()
    {
        if (isFirst && !File.Exists(meeting) && GroupScenarioManager.FindInstance()?.Client?.Room is { } room)
        {
            // Whoever is killed now leaves no half of a number.
            File.WriteAllText($"{meeting}.new", room.Name.Split('_')[^1]);
            File.Move($"{meeting}.new", meeting);
        }

        // Two cannot be the same character.
        if (!isFirst && Scenes.Find<AvatarCharacterScrollRect>() is { HIndex: 0 } carousel)
            carousel.FlickR();

        if (Scenes.Find<InputField>() is { Name: "Number" } number && File.Exists(meeting))
            number.Text = SharedFile.ReadText(meeting);

        // Whoever is about to be killed there must not go on before.
        if (!isFirst && page == nameof(GameClearUI) && File.Exists($"{meeting}.wait"))
            return;

        string[] wanted = [File.Exists(meeting) ? "Find" : isFirst ? "Create" : "", .. WaysOn];
        foreach (Button button in Scenes.FindAll<Button>().Where(button => wanted.Contains(button.Name)))
        {
            if (StoryReader.Find(button) is not { } place)
                continue;

            reader.Tap(place);
            return;
        }
    }

    /// <summary>Whoever gets stuck has told where.</summary>
    private void TellPlace()
    {
        if (Stopwatch.GetElapsedTime(lastTold).TotalSeconds < 5)
            return;

        lastTold = Stopwatch.GetTimestamp();
        GroupScenarioClient? client = GroupScenarioManager.FindInstance()?.Client;
        string buttons = string.Join(' ', Scenes.FindAll<Button>().Where(button => StoryReader.Find(button) is not null).Select(button => button.Name));
        Log.Warning($"""
            {GlobalSceneManager.Instance.CurrentScene}, line {client?.RoomClient.State}, buttons {buttons}
            chapter {GameManager.Instance.LoadedSaveData?.ChapterId}, command {GameManager.Instance.ActiveThread?.CommandId}, "{reader.Read.LastOrDefault()}"
            master {client?.IsLocalPlayerMaster} own {client?.LocalPlayer?.AppVersion} {client?.LocalPlayer?.AppVersion.IsSent} ready {client?.IsRoomReady} {client?.Room?.Partner?.AppVersion} {client?.Room?.Partner?.MatchingSceneState} {client?.Room?.RoomProperties.PlayerId}
            self {client?.LocalPlayer?.Step} partner {client?.Room?.Partner?.Step}
            """);
    }

    private void RunFrame()
    {
        Thread.Sleep(8);
        long now = Stopwatch.GetTimestamp();
        time.Advance(Stopwatch.GetElapsedTime(lastFrame, now) * speed);
        lastFrame = now;
        GameLoop.RunFrame();
    }

    private void Tap(Vector2 point)
    {
        backend.Next.Pointer = point;
        backend.Next.Buttons[0] = true;
        RunFrame();
        backend.Next.Buttons[0] = false;
        RunFrame();
    }
}
