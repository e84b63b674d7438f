using System.Text;
using Velmora.Core.Constants.Server;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Engine.Tests.Platform;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Server;
using Velmora.Server.Transport;
using Velmora.Tests.Stories;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.Wire;

namespace Velmora.Tests.Server;

/// <summary>Requests that go through the network, to a server that answers what the test wants.</summary>
public sealed class TransportTests : EngineTest, IDisposable
{
    private const string Account = """{"token_type":"Bearer","expires_in":"3600","access_token":"TOKEN","refresh_token":""}""";

    private readonly TestServer web = new();
    private readonly FakeDialogs dialogs;
    private readonly NetworkManager network;
    private readonly ApiManager server;

    public TransportTests()
    {
        dialogs = new FakeDialogs();
        AppUrlConstants.GameServer = new Uri(web.Url).GetLeftPart(UriPartial.Authority);
        Make<UserDataManager>();
        Make<MasterDataManager>();
        Make<DownloadManager>();
        network = Make<NetworkManager>();
        server = Make<ApiManager>();
    }

    [Fact]
    public void The_player_signs_in_with_a_name_and_a_password_that_stay()
    {
        string first = SignIn(Account);
        Assert.True(network.IsAuthed);
        Assert.False(network.IsInitializedUser);
        Assert.Matches(
            @"^POST /oauth/token (?s:.*)\r\n\r\ngrant_type=password&client_id=2&client_secret=[^&]*&username=[0-9a-f]{32}&password=[0-9a-f]{32}&package_name=[^&]+&app_type_id=1&scope=%2A$",
            first);
        Assert.DoesNotContain(SecretStore.Get("guid")!, File.ReadAllText(Path.Combine(AppPaths.Data, "settings.json")), StringComparison.Ordinal);

        string second = SignIn("""{"is_init":"1",""" + Account[1..]);
        Assert.Equal(Body(first), Body(second));
        Assert.True(network.IsInitializedUser);

        SecretStore.Delete("guid");
        Assert.NotEqual(Body(first).Split('&')[3], Body(SignIn(Account)).Split('&')[3]);
    }

    [Theory]
    [InlineData("no JSON")]
    [InlineData("""{"access_token":"OTHER"}""")]
    [InlineData("""{"token_type":"Bearer","expires_in":1,"access_token":"OTHER","refresh_token":"","lang":{}}""")]
    [InlineData(Account, "99999999999")]
    [InlineData(Account, "2")]
    public void An_unreadable_answer_to_a_sign_in_changes_nothing(string answer, string status = "")
    {
        SignIn(Account);
        ServerAnswer login = network.OauthRequest();
        Answer(status, Encoding.UTF8.GetBytes(answer));
        StepUntil(() => dialogs.Messages.Count > 0);
        dialogs.OnOk!();
        StepUntil(() => login.IsDone);
        Assert.False(login.IsAccepted);

        server.RequestUserStatus();
        Assert.Contains("Authorization: Bearer TOKEN", Receive(), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("1", "80", false, "accepted")]
    [InlineData("1", "C1", false, "report, NETWORK_DEFAULT_ERROR, failed")]
    [InlineData("1", "81A6303530303031C0", false, "report, NETWORK_DEFAULT_ERROR, failed")]
    [InlineData("2", "", false, "report, NETWORK_DEFAULT_ERROR, failed")]
    [InlineData("2", "", true, "report, failed")]
    [InlineData("3", "", true, "FORCE_UPDATE_MESSAGE, failed")]
    [InlineData("100", "", false, "MAINTENANCE_MESSAGE, failed")]
    [InlineData("100", "", true, "failed")]
    [InlineData("7", "", false, "NETWORK_DEFAULT_ERROR, failed")]
    [InlineData("", "", false, "report, NETWORK_DEFAULT_ERROR, failed")]
    [InlineData("x", "", false, "report, NETWORK_DEFAULT_ERROR, failed")]
    [InlineData(null, "", false, "NETWORK_DEFAULT_ERROR, failed")]
    [InlineData(null, "", true, "failed")]
    public void Each_status_has_its_outcome(string? status, string body, bool isQuiet, string expected)
    {
        SignIn(Account);
        List<string> outcome = [];
        Browser.Opener = _ =>
        {
            outcome.Add("store");
            return true;
        };
        ServerAnswer sent = server.SendRequest([new("050001")], StoreAccount, isQuiet ? new() { ["X-ignoreError"] = "1" } : null);

        if (status is not null)
            Answer(status, Convert.FromHexString(body));
        else if (Receive().Length > 0)
            web.Close();

        StepUntil(() => sent.IsDone || dialogs.Messages.Count > 0);
        if (expected.StartsWith("report", StringComparison.Ordinal))
        {
            Assert.Contains("011004", Answer("2", []), StringComparison.Ordinal);
            outcome.Add("report");
        }

        if (dialogs.Messages.Count > 0)
        {
            Assert.False(sent.IsDone);
            outcome.Add(Assert.Single(dialogs.Messages));
            dialogs.OnOk!();
        }

        StepUntil(() => sent.IsDone);
        outcome.Add(sent.IsAccepted ? "accepted" : "failed");
        string[] names = ["NETWORK_DEFAULT_ERROR", "FORCE_UPDATE_MESSAGE", "MAINTENANCE_MESSAGE"];
        Assert.Equal(expected, string.Join(", ", outcome.Select(step => Array.Find(names, name => MasterDataManager.I18N(name) == step) ?? step)));
    }

    /// <summary>The player is told nothing, and so does not pay again; the server's log is.</summary>
    [Fact]
    public void A_payment_that_was_accepted_counts_also_when_the_rest_of_the_answer_is_damaged()
    {
        SignIn(Account);
        ServerAnswer paid = server.RequestPresentAsset("ada", plovraId: 1, ShopProductData.Rubies, count: 5);
        Answer("1", [0xC1]);
        StepUntil(() => paid.IsDone);
        Assert.True(paid.IsAccepted);
        Assert.Contains("011004", Receive(), StringComparison.Ordinal);
        Assert.Empty(dialogs.Messages);
    }

    /// <summary>What was bought since then is no present.</summary>
    [Theory]
    [InlineData(10, true)]
    [InlineData(16, false)]
    public void A_present_whose_answer_was_lost_is_given_once(int rubiesLeft, bool wasGiven)
    {
        SignIn(Account);
        UserDataManager.Instance.UserStatus.Ruby = 15;
        ServerAnswer lost = Give();
        Answer("7", []);
        StepUntil(() => dialogs.Messages.Count > 0);
        dialogs.OnOk!();
        StepUntil(() => lost.IsDone);
        AnswerRubies(rubiesLeft);
        StepUntil(() => UserDataManager.Instance.UserStatus.Ruby == rubiesLeft);

        server.RequestUserStatus();
        AnswerRubies(rubiesLeft - 3);
        StepUntil(() => UserDataManager.Instance.UserStatus.Ruby == rubiesLeft - 3);

        ServerAnswer again = Give();
        if (wasGiven)
            AnswerRubies(rubiesLeft - 3);
        else
            Assert.Contains("060007", Answer("1", [0x80]), StringComparison.Ordinal);

        StepUntil(() => again.IsDone);
        Assert.True(again.IsAccepted);

        ServerAnswer Give() => server.RequestPresentAsset("ada", plovraId: 1, ShopProductData.Rubies, count: 5);

        void AnswerRubies(int rubies) =>
            Assert.DoesNotContain("060007", Answer("1", WireFormat.Write(WireValue.Map(("050001", WireValue.Map(("ruby", rubies)))))), StringComparison.Ordinal);
    }

    [Fact]
    public void A_present_that_one_friend_may_have_got_is_none_for_the_next()
    {
        SignIn(Account);
        UserDataManager.Instance.UserStatus.Ruby = 15;
        ServerAnswer lost = Give("ada");
        Answer("7", []);
        StepUntil(() => dialogs.Messages.Count > 0);
        dialogs.OnOk!();
        StepUntil(() => lost.IsDone);
        Answer("1", WireFormat.Write(WireValue.Map(("050001", WireValue.Map(("ruby", 10))))));
        StepUntil(() => UserDataManager.Instance.UserStatus.Ruby == 10);

        Give("bea");
        Assert.Contains("bea", Answer("1", [0x80]), StringComparison.Ordinal);

        ServerAnswer Give(string friend) => server.RequestPresentAsset(friend, plovraId: 1, ShopProductData.Rubies, count: 5);
    }

    [Fact]
    public void A_token_that_the_server_refuses_is_replaced_and_the_batch_is_left_to_its_sender()
    {
        SignIn(Account);
        ServerAnswer refused = server.RequestUserStatus();
        Answer("4", []);
        Answer("1", Encoding.UTF8.GetBytes(Account.Replace("TOKEN", "NEXT", StringComparison.Ordinal)));
        StepUntil(() => dialogs.Messages.Count > 0);
        dialogs.OnOk!();
        StepUntil(() => refused is { IsDone: true, IsAccepted: false });

        server.RequestUserStatus();
        Assert.Contains("Authorization: Bearer NEXT", Receive(), StringComparison.Ordinal);
    }

    /// <summary>Two requests that fail alike wait for one dialog, and so does what the game is busy with.</summary>
    [Theory]
    [InlineData("7")]
    [InlineData("4")]
    public void The_player_can_answer_for_all_requests_that_fail_while_the_game_is_busy(string status)
    {
        Make<GameManager>();
        Make<GlobalSceneManager>().Enabled = false;
        Make<HXUIManager>();
        UIManager ui = Make<UIManager>();
        ui.ModalLayer = new SceneObject("modals", ui.SceneObject, isLayout: true);
        ui.ModalLayer.AddComponent<Canvas>();
        SignIn(Account);

        server.RequestUserStatus();
        Answer(status, []);
        if (status == "4")
        {
            Receive();
            web.Close();
        }

        StepUntil(UIManager.IsActiveModal<ModalMessage>);
        network.StartTask(GlobalSceneManager.Busily(server.RequestUserStatus()));
        Answer(status, []);
        Steps(64);
        Assert.Contains(Scenes.FindAll<Button>(), button => button.Name == "ok" && StoryReader.Find(button) is not null);
    }

    [Fact]
    public void A_guest_whom_the_friends_server_turns_away_hears_why()
    {
        string address = AppUrlConstants.GameServer;
        ServerAccess.VisitServer(GuestServer.Read("friend.example/k3v9-2mqp-7xtd-r8wz"));
        AppUrlConstants.GameServer = address;
        network.OauthRequest();
        Receive();
        web.Send("HTTP/1.1 401 Unauthorized\r\nConnection: close\r\nContent-Length: 0\r\n\r\n");
        StepUntil(() => dialogs.Messages.Count > 0);
        Assert.Equal(MasterDataManager.I18N("TOO_MANY_GUESTS"), Assert.Single(dialogs.Messages));
    }

    [Fact]
    public void Whoever_reads_on_instead_of_signing_in_again_hears_no_more_of_it()
    {
        SignIn(Account);
        server.RequestUserStatus();
        Answer("4", []);
        Receive();
        web.Close();
        StepUntil(() => dialogs.Messages.Count > 0);

        network.GoOffline();
        dialogs.OnOk!();
        Steps(100);
        Assert.False(web.IsAsked);
        Assert.Single(dialogs.Messages);
    }

    [Theory]
    [InlineData("3")]
    [InlineData("100")]
    public void Nobody_is_held_up_by_a_server_that_turns_the_game_away(string status)
    {
        SignIn(Account);
        bool hasLeft = false;
        server.StartTask(ServerRetry.UntilAccepted(server.RequestUserStatus, new WayOut("OFFLINE_MESSAGE", "OFFLINE_READ", () => hasLeft = true)));
        Answer(status, []);
        StepUntil(() => dialogs.Messages.Count > 0);
        dialogs.OnCancel!();
        Assert.True(hasLeft);
    }

    [Fact]
    public void Nothing_is_sent_without_a_token()
    {
        Assert.True(server.RequestUserStatus() is { IsDone: true, IsAccepted: false });
    }

    void IDisposable.Dispose()
    {
        web.Dispose();
        Dispose();
    }

    private static bool StoreAccount(WireValue answer)
    {
        if (answer.Find("050001") is { } account)
            UserDataManager.Instance.ResponseUserStatusRequest(account);

        return true;
    }

    private static string Body(string request) => request[(request.IndexOf("\r\n\r\n", StringComparison.Ordinal) + 4)..];

    private string SignIn(string answer)
    {
        ServerAnswer login = network.OauthRequest();
        string request = Answer("", Encoding.UTF8.GetBytes(answer));
        StepUntil(() => login.IsAccepted);
        return request;
    }

    /// <summary>Waits for the next request, and answers it.</summary>
    private string Answer(string status, byte[] body)
    {
        string request = Receive();
        string header = status.Length > 0 ? $"X-Status: {status}\r\n" : "";
        web.Send($"HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: {body.Length}\r\n{header}\r\n{Encoding.Latin1.GetString(body)}");
        web.Close();
        return request;
    }

    private string Receive()
    {
        StepUntil(() => web.IsAsked);
        return web.Receive();
    }
}
