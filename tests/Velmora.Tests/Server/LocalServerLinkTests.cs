/*
 * Runs the game's side of the connection against real server processes and checks what happens
 * when a server dies, hangs, is shared, is left over or belongs to other data. The tests start a
 * server or a link on a data file in a temporary folder, then run frames with StepUntil until the
 * task or answer is done. The address file that belongs to the data lets a test see, or forge,
 * which server the next link finds.
 */
using Velmora.Data.Master;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.LocalServer;
using Velmora.Server;
using Velmora.Server.Transport;
using Velmora.Tests.LocalServer;

namespace Velmora.Tests.Server;

/// <summary>The game and the server that it brings along. Servers that games have started end by themselves.</summary>
public sealed class LocalServerLinkTests : EngineTest, IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-link-");

    /// <summary>
    /// Through ServerFolder this path also leads to the address and log files, so links that are
    /// given it look for the same server.
    /// </summary>
    private string Data => Path.Combine(folder.FullName, "server.db");

    [Fact]
    public void A_server_that_is_gone_is_started_again_and_knows_the_player()
    {
        using ServerProcess first = ServerProcess.Start(Data);
        NetworkManager.UseLocalServer(Data);
        UserDataManager user = Make<UserDataManager>();
        Make<MasterDataManager>();
        Make<DownloadManager>();
        NetworkManager network = Make<NetworkManager>();
        ApiManager server = Make<ApiManager>();
        Ask(network.OauthRequest());
        Ask(server.RequestUserStatus());
        string identifier = user.UserStatus.MatchingIdentifier!;

        first.Kill();
        // Wipes the known identifier, so that the comparison at the end needs a fresh answer from
        // the server.
        user.UserStatus = new();

        // The first request may be lost with the server, should it notice the end before the game does.
        ServerAnswer notice = server.RequestUserStatus();
        StepUntil(() => notice.IsDone);
        if (!notice.IsAccepted)
            Ask(server.RequestUserStatus());

        Assert.Equal(identifier, user.UserStatus.MatchingIdentifier);
    }

    [Fact]
    public void Nobody_waits_long_for_a_server_that_hangs()
    {
        using ServerProcess hanging = ServerProcess.Start(Data);
        NetworkManager.UseLocalServer(Data);
        Make<UserDataManager>();
        Make<MasterDataManager>();
        Make<DownloadManager>();
        NetworkManager network = Make<NetworkManager>();
        ApiManager server = Make<ApiManager>();
        Ask(network.OauthRequest());

        // No reply is expected from here on, so the request has to end from the game's side, as a
        // refusal.
        hanging.Freeze();
        ServerAnswer answer = server.RequestUserStatus();
        StepUntil(() => answer.IsDone);
        Assert.False(answer.IsAccepted);
    }

    [Fact]
    public async Task Two_games_share_one_server()
    {
        using var one = new LocalServerLink(Data);
        using var other = new LocalServerLink(Data);
        // Both searches are under way before either is awaited, so they compete to find or start
        // the server.
        Task<string?[]> search = Task.WhenAll(one.Connect(), other.Connect());
        StepUntil(() => search.IsCompleted);
        string?[] addresses = await search;
        Assert.NotNull(addresses[0]);
        Assert.Equal(addresses[0], addresses[1]);
    }

    [Fact]
    public void A_server_that_an_older_game_has_left_behind_gives_way_to_that_of_the_next_one()
    {
        // Leaving this block disposes the link, which is what makes the older game gone.
        using (var older = new LocalServerLink(Data))
            StepUntil(() => older.Connect().IsCompleted);

        // It stays until it has seen that the older game is gone.
        StepUntil(() => SharedFile.ReadText(ServerFolder.LogFile(Data)).TrimEnd().EndsWith("0 games are here.", StringComparison.Ordinal));
        ServerAddress left = ServerAddress.Read(Data)!;
        // The empty answer shows that the server withholds its proof from another program. The
        // next link must then reach a different server, recognised by its new secret.
        Assert.Equal("", Greet(left, program: "of a newer game"));

        using var newer = new LocalServerLink(Data);
        StepUntil(() => newer.Connect().IsCompleted);
        Assert.True(newer.IsOpen);
        Assert.NotEqual(left.Secret, ServerAddress.Read(Data)!.Secret);
    }

    [Fact]
    public async Task A_server_of_other_data_that_has_the_old_address_is_left_alone()
    {
        using ServerProcess stranger = ServerProcess.Start(Path.Combine(folder.FullName, "stranger.db"));
        // Pairs the stranger's live address with a second line that the stranger does not know, so
        // the link can reach that server but must not take it for its own.
        File.WriteAllLines(ServerFolder.AddressFile(Data), [stranger.Address, "what the lost server knew"]);
        using var link = new LocalServerLink(Data);
        Task<string?> search = link.Connect();
        StepUntil(() => search.IsCompleted);
        string? address = await search;
        Assert.NotNull(address);
        Assert.NotEqual(stranger.Address, address);
    }

    /// <summary>What a server answers to a game that would start another program.</summary>
    private static string Greet(ServerAddress server, string program)
    {
        using var http = new HttpClient();
        using var greeting = new HttpRequestMessage(HttpMethod.Get, $"{server.Address}/game")
        {
            Headers = { { ServerAddress.QuestionHeader, "?" }, { ServerAddress.ProgramHeader, program } },
        };
        using HttpResponseMessage answer = http.Send(greeting, HttpCompletionOption.ResponseHeadersRead);
        using var proof = new StreamReader(answer.Content.ReadAsStream());
        // Reads at most as many characters as the right proof has, so a body that goes on does not
        // hold up the test; an empty one gives "".
        char[] letters = new char[ServerAddress.AnswerTo("?", server.Secret).Length];
        return new string(letters, 0, proof.ReadBlock(letters));
    }

    void IDisposable.Dispose()
    {
        // Calls the inherited Dispose, not this explicit one, and does so before the folder is
        // deleted.
        Dispose();
        Patience.Delete(folder);
    }

    /// <summary>Runs frames until a request is accepted; a refused one fails the test.</summary>
    private void Ask(ServerAnswer answer)
    {
        StepUntil(() => answer.IsDone);
        Assert.True(answer.IsAccepted, "The server has refused.");
    }
}
