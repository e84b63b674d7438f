using System.Collections;
using System.Globalization;
using Velmora.Core.Constants.Server;
using Velmora.Data.Master;
using Velmora.Engine.Tasks;
using Velmora.Services.Analytics;
using Velmora.Wire;

namespace Velmora.Server;

// What carries a batch to the server, and what its answer's status means for the player.
public sealed partial class NetworkManager
{
    private (string Message, FrameTask Task)? shown;

    /// <summary>True while a failure is being told to whoever asked, after the player has closed a dialog about it.</summary>
    public static bool IsAfterDialog { get; private set; }

    /// <summary>
    /// Sends one value and hands over the answer, or tells that there is none: exactly one of the two happens. An exception of
    /// <paramref name="onSuccess"/> says that the answer cannot be used.
    /// </summary>
    public void RequestMsgPack(
        WireValue request, Dictionary<string, string> headers, Action<WireValue> onSuccess, Action onFailed) =>
        StartTask(Exchange(request, headers, onSuccess, onFailed));

    private IEnumerator Exchange(
        WireValue request, Dictionary<string, string> headers, Action<WireValue> onSuccess, Action onFailed)
    {
        yield return FindServer();
        OauthResponse? login = oauthResponse;
        bool isQuiet = headers.GetValueOrDefault(ApiHeaderNames.IgnoreError) == "1";
        bool isReported = headers.GetValueOrDefault(ApiHeaderNames.Report) != "1";
        var allHeaders = headers.ToDictionary(header => header.Key, header => (string?)ToAscii(header.Value));
        allHeaders["Content-Type"] = "application/x-msgpack";
        allHeaders["Accept"] = "application/json";
        allHeaders["Authorization"] = $"Bearer {login?.AccessToken}";

        using HttpTransfer transfer = HttpTransfer.Start(AppUrlConstants.Api, WireFormat.Write(request), allHeaders);
        yield return transfer;

        int status;
        if (transfer.Error.Length > 0)
        {
            Log.Warning($"The game server does not answer: {transfer.Error}");
            status = 0;
        }
        else if (!TryRead(transfer, out status, onSuccess, out Exception? fault))
        {
            status = 0;
            ReportFault(request, fault!, isReported);
        }
        else if (status == ApiStatusCodes.Success)
        {
            yield break;
        }

        switch (status)
        {
            case ApiStatusCodes.ForceUpdate:
                yield return Tell("FORCE_UPDATE_MESSAGE");
                AppUtility.OpenStorePage();
                break;
            case ApiStatusCodes.SignInAgain:
                // Another request may have done so meanwhile.
                if (login == oauthResponse)
                    yield return Connect();

                yield return Tell("NETWORK_DEFAULT_ERROR", "TITLE_ERROR");
                break;
            default:
                if (status == ApiStatusCodes.Error && isReported)
                    Report(request, transfer.Text);

                if (isQuiet)
                {
                    onFailed();
                    yield break;
                }

                yield return status == ApiStatusCodes.Maintenance ? Tell("MAINTENANCE_MESSAGE") : Tell("NETWORK_DEFAULT_ERROR", "TITLE_ERROR");
                break;
        }

        CallAfterDialog(onFailed);
    }

    /// <summary>Reads the status, and of an accepted request also the body. False with the fault when one of them is unusable.</summary>
    private static bool TryRead(HttpTransfer transfer, out int status, Action<WireValue> onSuccess, out Exception? fault)
    {
        status = 0;
        fault = null;
        try
        {
            status = int.Parse(
                transfer.ResponseHeaders.GetValueOrDefault(ApiHeaderNames.Status)
                ?? throw new FormatException("Response status header not found"),
                CultureInfo.InvariantCulture);

            if (status != ApiStatusCodes.Success)
                return true;

            if (transfer.ResponseHeaders.GetValueOrDefault(ApiHeaderNames.Analytics) == "0")
                AnalyticsRecorder.DisableRecording();

            onSuccess(WireFormat.Read(transfer.Bytes));
            return true;
        }
        catch (Exception exception)
        {
            fault = exception;
            return false;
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

    /// <summary>
    /// Shows a text of the player's language and waits until it is closed, or gone with its scene. Requests that fail for the
    /// same reason share one dialog.
    /// </summary>
    private FrameTask Tell(string messageKey, string? titleKey = null)
    {
        string message = MasterDataManager.I18N(messageKey);
        if (shown is not { Task.IsRunning: true } || shown.Value.Message != message)
            shown = (message, StartTask(GlobalSceneManager.TellPlayer(message, titleKey is null ? "" : MasterDataManager.I18N(titleKey))));

        return shown.Value.Task;
    }

    private static void CallAfterDialog(Action? callback)
    {
        IsAfterDialog = true;
        try
        {
            callback?.Invoke();
        }
        finally
        {
            IsAfterDialog = false;
        }
    }
}
