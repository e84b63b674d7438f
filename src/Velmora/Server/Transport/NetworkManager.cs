using System.Collections;
using System.Globalization;
using System.Text;
using Velmora.Core.Constants.Server;
using Velmora.Data.Master;
using Velmora.Data.Resources.Downloads;
using Velmora.Engine.Tasks;

namespace Velmora.Server.Transport;

/// <summary>Signs in to the game server and carries what <see cref="ApiManager"/> sends. The player types nothing.</summary>
public sealed partial class NetworkManager : SingletonComponent<NetworkManager>
{
    private const int Unauthorized = 401;

    private OauthResponse? oauthResponse;
    private FrameTask? connecting;

    /// <summary>Whether a friend's server has refused the last sign-in. It knows the code, so there are only too many new guests.</summary>
    private bool isTurnedAway;

    public ServerState State { get; private set; }

    /// <summary>Whether the server hears what the game has to say.</summary>
    public bool IsAuthed => State is ServerState.SignedIn or ServerState.ComingBack;

    /// <summary>Whether the player has chosen a language on this account.</summary>
    public bool IsInitializedUser => oauthResponse is { IsInit: > 0 };

    /// <summary>Signs in once. A failure is told when the player has seen it.</summary>
    public ServerAnswer OauthRequest()
    {
        var answer = new ServerAnswer();
        StartTask(answer.EndWith(SignInOnce(answer)));
        return answer;
    }

    protected override void OnWake() => ClaimInstance();

    private IEnumerator SignInOnce(ServerAnswer answer)
    {
        yield return SignIn(answer);
        if (answer.IsDone)
            yield break;

        if (!IsOffline)
            yield return TellOfFailure();

        answer.Refuse(isPlayerTold: !IsOffline);
    }

    /// <summary>The sign-in that goes on until it succeeds; all who need it share one.</summary>
    private FrameTask OAuthConnect()
    {
        if (connecting is not { IsRunning: true })
            connecting = StartTask(ServerRetry.UntilAccepted(OauthRequest));

        return connecting;
    }

    /// <summary>One attempt, which leaves a failure to its caller. Only an answer that was read whole replaces the token.</summary>
    private IEnumerator SignIn(ServerAnswer answer)
    {
        yield return FindServer();
        if (IsServerGone)
            yield break;

        // The password first: where it is lost, it takes the name with it.
        string password = AppUtility.GetGuid();
        (string Name, string Value)[] form =
        [
            ("grant_type", "password"),
            ("client_id", AppUrlConstants.OAuthClientId),
            ("client_secret", ServerAccess.ClientSecret ?? AppUrlConstants.OAuthClientSecret),
            ("username", AppUtility.GetUuid()),
            ("password", password),
            ("package_name", AppUtility.GetPackageName()),
            ("app_type_id", AppUtility.GetAppTypeId()),
            ("scope", "*"),
        ];
        string body = string.Join('&', form.Select(field => $"{field.Name}={Uri.EscapeDataString(field.Value)}"));
        using var request = new WebRequest(AppUrlConstants.OAuthToken, Encoding.ASCII.GetBytes(body), patience: Patience);
        yield return request;

        isTurnedAway = ServerAccess.ClientSecret is not null && request.Request?.StatusCode == Unauthorized;
        if (request.Error.Length > 0)
        {
            Log.Warning($"Signing in has failed: {request.Error}");
            yield break;
        }

        try
        {
            string? status = request.Request!.ResponseHeaders.GetValueOrDefault(ApiHeaderNames.Status);
            if (status is not null && !(int.TryParse(status, CultureInfo.InvariantCulture, out int code) && code == ApiStatusCodes.Success))
                throw new FormatException($"The server has answered with status {status}.");

            OauthResponse response = OauthResponse.Read(request.Text);
            if (response.Languages is { } languages)
                MasterDataManager.Instance.ResponseLanguageList(languages);

            oauthResponse = response;
            State = IsOffline ? ServerState.ComingBack : ServerState.SignedIn;
        }
        catch (FormatException fault)
        {
            Log.Warning($"Signing in has failed: {fault.Message}");
            yield break;
        }

        answer.Accept();
    }
}
