using System.Collections;
using System.Globalization;
using Velmora.Core.Constants.Server;
using Velmora.Data.Master;
using Velmora.Engine.Tasks;
using Velmora.Services.Analytics;
using Velmora.UI.Dialogs;
using Velmora.Wire;

namespace Velmora.Server.Transport;

// What carries a batch to the server, and what its answer's status means for the player.
public sealed partial class NetworkManager
{
    private const int NoStatus = 0;

    private (string Message, FrameTask Task)? shown;

    /// <summary>Sends one value. An exception of <paramref name="read"/> says that the answer cannot be used, and the request has failed.</summary>
    /// <param name="request">The value.</param>
    /// <param name="headers">The headers that go with it.</param>
    /// <param name="read">Finds in the answer what it brings.</param>
    /// <param name="isPayment">Takes a damaged answer to an accepted request for an empty one, since nobody should pay again.</param>
    public ServerAnswer<T> RequestMsgPack<T>(WireValue request, Dictionary<string, string> headers, Func<WireValue, T> read, bool isPayment = false)
    {
        var answer = new ServerAnswer<T>();
        StartTask(answer.EndWith(Exchange(request, headers, isPayment, value => answer.Accept(read(value)), answer)));
        return answer;
    }

    private IEnumerator Exchange(
        WireValue request, Dictionary<string, string> headers, bool isPayment, Action<WireValue> take, ServerAnswer answer)
    {
        yield return FindServer();
        OauthResponse? login = oauthResponse;
        int status = NoStatus;
        if (!IsServerGone)
        {
            using HttpTransfer transfer = HttpTransfer.Start(AppUrlConstants.Api, WireFormat.Write(request), Complete(headers), Patience);
            yield return transfer;
            status = Read(transfer, request, headers.GetValueOrDefault(ApiHeaderNames.Report) != "1", isPayment, take);
        }

        if (status != ApiStatusCodes.Success)
            yield return Fail(status, login, headers.GetValueOrDefault(ApiHeaderNames.IgnoreError) == "1", answer);
    }

    /// <summary>Tells the player, unless it is a quiet matter, and then the caller.</summary>
    private IEnumerator Fail(int status, OauthResponse? login, bool isQuiet, ServerAnswer answer)
    {
        switch (status)
        {
            case ApiStatusCodes.ForceUpdate when !IsOffline:
                yield return Tell("FORCE_UPDATE_MESSAGE", wayOut: WaysOut.LastOrDefault());
                if (!IsOffline)
                    AppUtility.OpenStorePage();

                break;
            case ApiStatusCodes.SignInAgain:
                // Another request may have done so meanwhile.
                if (login == oauthResponse)
                    yield return OAuthConnect();

                // The player may have left the server instead.
                if (!IsOffline)
                    yield return TellOfFailure();

                break;
            case var _ when isQuiet || IsOffline:
                answer.Refuse();
                yield break;
            case ApiStatusCodes.Maintenance:
                yield return Tell("MAINTENANCE_MESSAGE", wayOut: WaysOut.LastOrDefault());
                break;
            default:
                yield return TellOfFailure();
                break;
        }

        answer.Refuse(isPlayerTold: true);
    }

    private Dictionary<string, string?> Complete(Dictionary<string, string> headers) => new(
        headers.Select(header => KeyValuePair.Create(header.Key, (string?)ToAscii(header.Value))))
    {
        ["Content-Type"] = "application/x-msgpack",
        ["Accept"] = "application/json",
        ["Authorization"] = $"Bearer {oauthResponse?.AccessToken}",
    };

    /// <summary>Hands over the answer of an accepted request. An answer that is of no use counts as one without a status.</summary>
    private static int Read(HttpTransfer transfer, WireValue request, bool isReported, bool isPayment, Action<WireValue> take)
    {
        string? header = transfer.ResponseHeaders.GetValueOrDefault(ApiHeaderNames.Status);
        if (transfer.Error.Length > 0 && !(isPayment && header == $"{ApiStatusCodes.Success}"))
        {
            Log.Warning($"The game server does not answer: {transfer.Error}");
            return NoStatus;
        }

        try
        {
            int status = int.Parse(header ?? throw new FormatException("Response status header not found"), CultureInfo.InvariantCulture);
            if (status == ApiStatusCodes.Error && isReported)
                Report(request, transfer.Text);

            if (status != ApiStatusCodes.Success)
                return status;

            if (transfer.ResponseHeaders.GetValueOrDefault(ApiHeaderNames.Analytics) == "0")
                AnalyticsRecorder.DisableRecording();

            take(Unpack());
            return status;
        }
        catch (Exception fault)
        {
            ReportFault(request, fault, isReported);
            return NoStatus;
        }

        WireValue Unpack()
        {
            try
            {
                return WireFormat.Read(transfer.Bytes);
            }
            catch (Exception fault) when (isPayment)
            {
                ReportFault(request, fault, isReported);
                return WireValue.Map();
            }
        }
    }

    private static void ReportFault(WireValue request, Exception fault, bool isReported)
    {
        // An error would be reported in its turn, which may fail the same way.
        if (!isReported)
        {
            Log.Warning($"A report to the game server has failed: {fault.Message}");
            return;
        }

        Log.Exception(fault);
        Report(request, $"{fault.Message} Stack: {fault.StackTrace}");
    }

    private static void Report(WireValue request, string response) =>
        ApiManager.Instance.RequestErrorReport(ReportMask.Hide(request).ToString(), response);

    /// <summary>Printable letters go as they are, all others as percent signs and digits.</summary>
    private static string ToAscii(string text) =>
        string.Concat(text.EnumerateRunes().Select(rune => rune.Value is >= ' ' and <= '~' ? rune.ToString() : Uri.EscapeDataString(rune.ToString())));

    /// <summary>Names a reason where players can do something about it.</summary>
    private FrameTask TellOfFailure()
    {
        if (link is not null && AppUtility.GetAvailableStorageMb() == 0)
            return Tell("NOT_ENOUGH_AVAILABLE_SPACE");

        WayOut? wayOut = WaysOut.LastOrDefault();
        return Tell(isTurnedAway ? "TOO_MANY_GUESTS" : wayOut?.Message ?? "NETWORK_DEFAULT_ERROR", "TITLE_ERROR", wayOut);
    }

    /// <summary>
    /// Shows a text of the player's language and waits until it is closed, or gone with its scene. Requests that fail for the
    /// same reason share one dialog.
    /// </summary>
    private FrameTask Tell(string messageKey, string? titleKey = null, WayOut? wayOut = null)
    {
        string message = MasterDataManager.I18N(messageKey);
        if (shown is { Task.IsRunning: true } && shown.Value.Message == message)
            return shown.Value.Task;

        UIParameters parameters = new()
        {
            [ModalMessage.PARAM_MESSAGE_TEXT] = message,
            [ModalMessage.PARAM_TITLE_TEXT] = titleKey is null ? "" : MasterDataManager.I18N(titleKey),
        };
        if (wayOut is not null)
        {
            parameters[ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("BUTTON_TRY_AGAIN");
            parameters[ModalMessage.PARAM_CANCELBTN_TEXT] = MasterDataManager.I18N(wayOut.Caption);
            parameters[ModalMessage.PARAM_CALLBACK_CANCEL] = wayOut.Take;
        }

        shown = (message, StartTask(GlobalSceneManager.TellPlayer(parameters)));
        return shown.Value.Task;
    }
}
