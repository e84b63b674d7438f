using Velmora.Core.Constants.Server;
using Velmora.Server.Transport;
using Velmora.Services.Analytics;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>
/// The whole game's way to its server: one operation for each thing to ask or tell. Each ends in exactly one of its two
/// callbacks. What an answer says of the player, the stories and the languages is stored before that.
/// </summary>
public partial class ApiManager : SingletonComponent<ApiManager>
{
    /// <summary>
    /// Sends commands as one batch, along with records that wait for the server. The answer names what it says to each
    /// command by the command's id. When reading it throws, the request has failed.
    /// </summary>
    public virtual void SendRequest(
        IEnumerable<ApiCommand> commands,
        Action<WireValue> onSuccess,
        Action? onFailed = null,
        Dictionary<string, string>? headers = null)
    {
        if (NetworkManager.FindInstance() is not { IsAuthed: true } network)
        {
            onFailed?.Invoke();
            return;
        }

        headers ??= [];
        List<WireValue> batch = [.. commands.Select(command => command.ToWire())];
        if (!AnalyticsRecorder.HasPendingRecords)
        {
            network.RequestMsgPack(WireValue.List(batch), headers, onSuccess, () => onFailed?.Invoke());
            return;
        }

        headers[ApiHeaderNames.Analytics] = "1";
        AnalyticsRecorder.BeginSync();
        batch.Add(new ApiCommand("011002", ("json", AnalyticsRecorder.BuildUploadJson())).ToWire());
        network.RequestMsgPack(
            WireValue.List(batch),
            headers,
            answer =>
            {
                AnalyticsRecorder.Unpack(answer);
                AnalyticsRecorder.EndSync();
                onSuccess(answer);
            },
            () =>
            {
                AnalyticsRecorder.EndSync();
                onFailed?.Invoke();
            });
    }

    protected override void OnWake() => IsOnlyInstance();

    /// <summary>What most operations do: send, store what the answer says, call back.</summary>
    private void Send(
        IEnumerable<ApiCommand> commands, Action? onSuccess, Action? onFailed, Dictionary<string, string>? headers = null) =>
        Send(commands, _ => true, _ => onSuccess?.Invoke(), onFailed, headers);

    /// <summary>The same for an operation that hands something of the answer to its caller.</summary>
    private void Send<T>(
        IEnumerable<ApiCommand> commands,
        Func<WireValue, T> read,
        Action<T>? onSuccess,
        Action? onFailed,
        Dictionary<string, string>? headers = null) => SendRequest(
            commands,
            answer =>
            {
                AnswerStores.Store(answer);
                Call(onSuccess, read(answer));
            },
            onFailed,
            headers);

    /// <summary>A fault of the caller is not one of the request, which must not call back a second time.</summary>
    private static void Call<T>(Action<T>? callback, T result)
    {
        try
        {
            callback?.Invoke(result);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>What the answer says to a command that has to be answered.</summary>
    private static WireValue Need(WireValue answer, string id) =>
        answer.Find(id) ?? throw new FormatException($"The answer lacks {id}.");
}
