/*
 * Runs the game's own managers and a second client over web sockets against a server in a separate
 * process. Each test starts the server, signs both players in, brings them into one room and then
 * strains the connection. Data, the path of the database, is given to the server and to the game
 * alike. Game and partner move only inside WaitUntil, which makes a frame for both, so every wait
 * has to go through it or one of the WaitFor methods.
 */
using System.Diagnostics;
using System.Net;
using System.Runtime.CompilerServices;
using Velmora.Data.Master;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Server;
using Velmora.Server.Transport;
using Velmora.Tests.LocalServer;
using Velmora.Wire;

namespace Velmora.Tests.Multiplayer.Rooms;

/// <summary>The game and a partner on real lines, at a server in a process of its own. Here time passes as it does outside.</summary>
public sealed class RealLineTests : EngineTest, IDisposable
{
    private const string RoomName = "story_00001";

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-rooms-");
    private readonly Player partner = new("partner");
    /// <summary>
    /// Null until the partner first joins, and replaced by a new client at each joining.
    /// </summary>
    private GroupScenarioClient? partnerClient;
    private long lastFrame = Stopwatch.GetTimestamp();

    private string Data => Path.Combine(folder.FullName, "server.db");

    [Fact]
    public void Two_meet_and_find_each_other_again_after_a_drop_and_after_the_server_was_killed()
    {
        using ServerProcess first = ServerProcess.Start(Data);
        GroupScenarioManager game = SignIn();
        // Signing in runs on another thread, so the game's frames go on meanwhile. The user status
        // read by SignIn has to be there before Initialize, which takes the identifier from it.
        Task<HttpStatusCode> signingIn = Task.Run(() => partner.SignIn(first.Address));
        WaitUntil(() => signingIn.IsCompletedSuccessfully);
        game.Initialize("velmora", "", UserDataManager.Instance.UserStatus.MatchingIdentifier!);
        WaitFor(game.StartConnection());
        WaitFor(game.CreateRoom(RoomName));
        JoinAsPartner(first);
        WaitUntil(() => game.Client!.IsRoomReady);
        Assert.True(game.IsHost);

        game.Client!.LocalPlayer!.Step.Set(new() { Number = 1 });
        WaitUntil(() => partnerClient!.Room!.Partner!.Step.Value.Number == 1);

        int number = partnerClient!.LocalPlayer!.ActorNumber;
        partnerClient.RoomClient.Disconnect();
        // Waiting until the game sees a free place keeps the later IsRoomReady from being true
        // simply because the drop went unnoticed.
        WaitUntil(() => game.Client.Room is { IsFull: false });
        JoinAsPartner(first);
        WaitUntil(() => game.Client.IsRoomReady);
        // The partner came back with a new client object yet has its old number, so the place
        // belongs to the player and not to the client.
        Assert.Equal(number, game.Client.Room!.Partner!.ActorNumber);

        first.Kill();
        WaitUntil(() => !game.Client.IsRoomReady);
        // Losing the room comes first, giving up on the server later; only in Idle is the room
        // expected to be null.
        WaitUntil(() => game.Client.RoomClient.State is RoomClientState.Idle);
        Assert.Null(game.Client.Room);
    }

    /// <summary>The partner says as much as the line takes. The game is neither cut off nor kept from its server.</summary>
    [Fact]
    public void A_flood_drowns_nobody()
    {
        using ServerProcess server = ServerProcess.Start(Data);
        GroupScenarioManager game = SignIn();
        Task<HttpStatusCode> signingIn = Task.Run(() => partner.SignIn(server.Address));
        WaitUntil(() => signingIn.IsCompletedSuccessfully);
        game.Initialize("velmora", "", UserDataManager.Instance.UserStatus.MatchingIdentifier!);
        WaitFor(game.StartConnection());
        WaitFor(game.CreateRoom(RoomName));
        JoinAsPartner(server);

        var nonsense = new Dictionary<byte, WireValue> { [1] = new string('x', 50_000) };
        // Each round sends 100 events of 50,000 characters, five million in all, and then needs an
        // ordinary answer from the server. That wait also runs the frames in which both clients
        // work.
        for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < TimeSpan.FromSeconds(3);)
        {
            for (int i = 0; i < 100; i++)
                partnerClient!.RoomClient.SendEvent(7, nonsense);

            WaitFor(ApiManager.Instance.RequestUserStatus());
        }

        Assert.Equal(RoomClientState.JoinedRoom, game.Client!.RoomClient.State);
    }

    /// <summary>
    /// Naming IDisposable again on the class makes a call through the interface land here. The
    /// inner Dispose is the inherited one, not this method, so nothing recurses. The folder goes
    /// last, when the test's using has already disposed of the server process.
    /// </summary>
    void IDisposable.Dispose()
    {
        Dispose();
        Patience.Delete(folder);
    }

    /// <summary>
    /// The server must already be running. The local server is chosen before NetworkManager is
    /// made, and the sign-in comes before the first request that needs it.
    /// </summary>
    private GroupScenarioManager SignIn()
    {
        NetworkManager.UseLocalServer(Data);
        Make<UserDataManager>();
        Make<MasterDataManager>();
        Make<DownloadManager>();
        NetworkManager network = Make<NetworkManager>();
        ApiManager server = Make<ApiManager>();
        WaitFor(network.OauthRequest());
        WaitFor(server.RequestUserStatus());
        return Make<GroupScenarioManager>();
    }

    private void JoinAsPartner(ServerProcess server)
    {
        var rooms = new Uri($"{server.Address}/rooms");
        // The field is set before the first wait because WaitUntil updates whatever client it
        // holds. With a local variable the connection would get no Update.
        partnerClient = new GroupScenarioClient(() => new WebSocketLine(() => Task.FromResult<(Uri, string)?>((rooms, partner.Token))));
        partnerClient.Initialize("", partner.Identifier);
        partnerClient.Connect("velmora");
        WaitUntil(() => partnerClient.RoomClient.State is RoomClientState.ConnectedMasterServer);
        partnerClient.JoinRoom(RoomName);
        WaitUntil(() => partnerClient.IsRoomReady);
    }

    /// <summary>
    /// Waits for the end first and judges afterwards, so a refusal fails at once instead of looking
    /// like a wait that ran too long.
    /// </summary>
    private void WaitFor(ServerAnswer answer)
    {
        WaitUntil(() => answer.IsDone);
        Assert.True(answer.IsAccepted);
    }

    private void WaitFor(Outcome outcome)
    {
        WaitUntil(() => outcome.IsDone);
        Assert.True(outcome.IsSuccess);
    }

    /// <summary>Runs frames of the game and of the partner until something is the case.</summary>
    private void WaitUntil(Func<bool> isThere, [CallerArgumentExpression(nameof(isThere))] string condition = "") => Patience.WaitUntil(
        isThere,
        () =>
        {
            // The frame is as long as the real time since the last one, which keeps the game's
            // clock in step with the server's. After a pause the first frame is accordingly long.
            float seconds = (float)Stopwatch.GetElapsedTime(lastFrame).TotalSeconds;
            lastFrame = Stopwatch.GetTimestamp();
            Step(seconds);
            partnerClient?.Update();
        },
        condition);
}
