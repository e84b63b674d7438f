using System.Diagnostics;
using System.Text.Json;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Multiplayer.Steps;
using Velmora.Tests.LocalServer;
using Velmora.Wire;

namespace Velmora.Bench;

/// <summary>Tells how long what one player does takes to the other, and what it costs the server when many pairs read at the same time.</summary>
internal static class RoomRun
{
    private const int Rooms = 500;
    private const int Values = 200;

    private static readonly TimeSpan Frame = TimeSpan.FromSeconds(1.0 / 60);
    private static readonly TimeSpan Reading = TimeSpan.FromSeconds(20);

    public static void Play()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-bench-");
        using (ServerProcess server = ServerProcess.Start(Path.Combine(folder.FullName, "server.db")))
        {
            using var http = new HttpClient();
            List<GroupScenarioClient> pair = [Meet(http, server, 0, isFirst: true), Meet(http, server, 0, isFirst: false)];
            Console.WriteLine($"A step reaches the partner after {MeasureStep(pair):0} ms (the middle of {Values}, both at 60 frames a second).");

            (TimeSpan Time, long Memory) before = server.Cost;
            IEnumerable<GroupScenarioClient> others = Enumerable.Range(1, Rooms - 1).AsParallel().WithDegreeOfParallelism(32).SelectMany(
                room => new[] { Meet(http, server, room, isFirst: true), Meet(http, server, room, isFirst: false) });
            List<GroupScenarioClient> players = [.. pair, .. others];

            (TimeSpan Time, long Memory) open = server.Cost;
            Read(players);
            (TimeSpan Time, long Memory) after = server.Cost;
            Console.WriteLine($"{Rooms} rooms hold {(open.Memory - before.Memory) >> 20} MB of the server.");
            Console.WriteLine($"While all of them read, a second takes {(after.Time - open.Time) / Reading * 1000:0} ms of a processor.");
        }

        folder.Delete(recursive: true);
    }

    /// <summary>Signs a new player in and leads it into its room.</summary>
    private static GroupScenarioClient Meet(HttpClient http, ServerProcess server, int room, bool isFirst)
    {
        var form = new Dictionary<string, string> { ["grant_type"] = "password", ["username"] = $"{room} {isFirst}", ["password"] = "bench" };
        using HttpResponseMessage signIn = http.PostAsync($"{server.Address}/oauth/token", new FormUrlEncodedContent(form)).Result;
        using JsonDocument json = JsonDocument.Parse(signIn.Content.ReadAsStream());
        string token = json.RootElement.GetProperty("access_token").GetString()!;
        using var request = new HttpRequestMessage(HttpMethod.Post, $"{server.Address}/api")
        {
            Headers = { { "Authorization", $"Bearer {token}" } },
            Content = new ByteArrayContent(WireFormat.Write(WireValue.List([WireValue.Map(("id", "050001"))]))),
        };
        using HttpResponseMessage status = http.Send(request);
        string name = WireFormat.Read(status.Content.ReadAsByteArrayAsync().Result).Find("050001")!.TextAt("matching_identifier")!;

        var address = new Uri($"{server.Address}/rooms");
        var client = new GroupScenarioClient(() => new WebSocketLine(() => Task.FromResult<(Uri, string)?>((address, token))));
        client.Initialize("", name);
        client.Connect("velmora");
        Wait(client, RoomClientState.ConnectedMasterServer);
        _ = isFirst ? client.CreateRoom($"room_{room}", 2) : client.JoinRoom($"room_{room}");
        Wait(client, RoomClientState.JoinedRoom);
        return client;
    }

    private static void Wait(GroupScenarioClient client, RoomClientState state)
    {
        for (; client.RoomClient.State != state; Thread.Sleep(1))
            client.Update();
    }

    private static double MeasureStep(List<GroupScenarioClient> pair)
    {
        WaitForPartners(pair);
        var times = new List<double>();
        for (int number = 1; number <= Values; number++)
        {
            // People act at any time between two frames.
            Thread.Sleep(number % 16);
            long start = Stopwatch.GetTimestamp();
            pair[0].LocalPlayer!.ShowStep(StepValue.None with { Number = number });
            while (pair[1].Room!.Partner!.Step.Value.Number != number)
                Update(pair);

            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        return times.Order().ElementAt(Values / 2);
    }

    /// <summary>All read on: a new line each second, and a common step every other one.</summary>
    private static void Read(List<GroupScenarioClient> players)
    {
        WaitForPartners(players);
        long start = Stopwatch.GetTimestamp();
        int second = 0;
        while (Stopwatch.GetElapsedTime(start) < Reading)
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > second)
            {
                second++;
                foreach (GroupScenarioClient player in players)
                {
                    player.LocalPlayer!.PlayerProperties.AvatarIndex.SetValue(second);
                    if (second % 2 == 0)
                        player.LocalPlayer.ShowStep(StepValue.None with { Number = Values + second });
                }
            }

            Update(players);
        }
    }

    private static void WaitForPartners(List<GroupScenarioClient> players)
    {
        while (!players.TrueForAll(player => player.IsRoomReady))
            Update(players);
    }

    private static void Update(List<GroupScenarioClient> players)
    {
        foreach (GroupScenarioClient player in players)
            player.Update();

        Thread.Sleep(Frame);
    }
}
