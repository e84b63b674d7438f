using System.Diagnostics;
using System.Numerics;
using Velmora.Core.Constants;
using Velmora.Engine.UI.Controls;
using Velmora.LocalServer;
using Velmora.Server.Transport;
using Velmora.Tests.Stories;

namespace Velmora.Bench;

/// <summary>
/// Lets somebody read the beginning of the sample story, and tells how long this player waits to read on: once while the game
/// has to start its server, and once while that is running.
/// </summary>
internal static class ReturnRun
{
    private const int LinesToRead = 10;

    /// <summary>What leads a new player on; the first of them that can be pressed.</summary>
    private static readonly string[] WaysOn = ["Next", "Start", "Solo", "Ok", "ok", "Item00"];

    public static void Play()
    {
        string folder = Directory.CreateTempSubdirectory("velmora-bench-").FullName;
        ReadForTheFirstTime(folder);
        WaitForServerToEnd(folder);

        Console.WriteLine("The game starts its server");
        ComeBack(folder);
        Console.WriteLine("The server is running");
        ComeBack(folder);
        WaitForServerToEnd(folder);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>What the player sees who comes back, in a process as new as a player's.</summary>
    public static void Play(string folder)
    {
        Open(folder);
        var game = new PlayedGame(() => Begin(folder));
        game.TellFirstLine();
        GameLoop.Backend.Dispose();
    }

    private static void ComeBack(string folder)
    {
        using Process game = Process.Start("dotnet", [typeof(ReturnRun).Assembly.Location, "return-run", folder]);
        game.WaitForExit();
    }

    /// <summary>It waits a while for the next game.</summary>
    private static void WaitForServerToEnd(string folder)
    {
        while (File.Exists(ServerFolder.AddressFile(DataFile(folder))))
            Thread.Sleep(100);
    }

    private static string DataFile(string folder) => Path.Combine(folder, "server.db");

    private static void Open(string folder) => AppPaths.Use("Velmora", folder);

    private static void Begin(string folder)
    {
        NetworkManager.UseLocalServer(DataFile(folder), isNeededSoon: true);
        Scenes.Load(SceneNames.Global);
    }

    private static void ReadForTheFirstTime(string folder)
    {
        var time = new ManualTime();
        var window = new HeadlessBackend();
        Open(folder);
        GameLoop.Start(window, time);
        Begin(folder);
        var reader = new StoryReader(Tap, RunFrame);
        while (reader.Read.Count < LinesToRead)
        {
            if (FindWayOn() is { } point)
                Tap(point);
            else if (!reader.Act())
                RunFrame();
        }

        // The server hears of the place when the game ends.
        GameLoop.Quit();
        GameLoop.Run();
        HttpTransfer.FinishUploads(TimeSpan.FromSeconds(1));
        GameLoop.Reset();

        void RunFrame()
        {
            // The server answers in real time.
            Thread.Sleep(1);
            time.Advance(TimeSpan.FromSeconds(0.1));
            GameLoop.RunFrame();
        }

        void Tap(Vector2 point)
        {
            window.Next.Pointer = point;
            window.Next.Buttons[0] = true;
            RunFrame();
            window.Next.Buttons[0] = false;
            RunFrame();
        }
    }

    private static Vector2? FindWayOn()
    {
        if (GameManager.FindInstance() is not { IsInGame: false })
            return null;

        Button[] buttons = [.. Scenes.FindAll<Button>()];
        return WaysOn.SelectMany(name => buttons.Where(button => button.Name == name)).Select(StoryReader.Find).FirstOrDefault(place => place is not null);
    }
}
