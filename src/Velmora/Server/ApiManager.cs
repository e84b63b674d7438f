using System.Collections;
using Velmora.Core.Constants.Server;
using Velmora.Server.Transport;
using Velmora.Services.Analytics;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>
/// The whole game's way to its server: one operation for each thing to ask or tell. Each returns its answer, for which a frame
/// task can wait. What the answer says of the player, the stories and the languages is stored before that, and what has to
/// happen at a success happens even when nobody waits any more.
/// </summary>
public partial class ApiManager : SingletonComponent<ApiManager>
{
    /// <summary>
    /// Sends commands as one batch, along with records that wait for the server. The answer names what it says to each
    /// command by the command's id. When reading it throws, the request has failed.
    /// </summary>
    /// <param name="commands">The batch.</param>
    /// <param name="read">Finds in the answer what it brings.</param>
    /// <param name="headers">The headers that go with it.</param>
    /// <param name="isPayment">Lets a request that was accepted succeed also with an answer that is damaged, as if that were empty.</param>
    public virtual ServerAnswer<T> SendRequest<T>(
        IEnumerable<ApiCommand> commands, Func<WireValue, T> read, Dictionary<string, string>? headers = null, bool isPayment = false)
    {
        if (NetworkManager.FindInstance() is not { IsAuthed: true } network)
        {
            var refused = new ServerAnswer<T>();
            refused.Refuse();
            return refused;
        }

        headers ??= [];
        List<WireValue> batch = [.. commands.Select(command => command.ToWire())];
        if (!AnalyticsRecorder.HasPendingRecords)
            return network.RequestMsgPack(WireValue.List(batch), headers, read, isPayment);

        headers[ApiHeaderNames.Analytics] = "1";
        AnalyticsRecorder.BeginSync();
        batch.Add(new ApiCommand("011002", ("json", AnalyticsRecorder.BuildUploadJson())).ToWire());
        ServerAnswer<T> answer = network.RequestMsgPack(WireValue.List(batch), headers, ReadRecords, isPayment);
        StartTask(EndSync());
        return answer;

        T ReadRecords(WireValue value)
        {
            AnalyticsRecorder.Unpack(value);
            return read(value);
        }

        IEnumerator EndSync()
        {
            yield return answer;
            AnalyticsRecorder.EndSync();
        }
    }

    protected override void OnWake() => ClaimInstance();

    /// <summary>What most operations do: send, and store what the answer says.</summary>
    private ServerAnswer Send(IEnumerable<ApiCommand> commands, Dictionary<string, string>? headers = null, Action? then = null) =>
        Send(commands, _ => true, headers, then);

    /// <summary>The same for an operation that brings its caller something.</summary>
    /// <param name="commands">The batch.</param>
    /// <param name="read">Finds in the answer what it brings.</param>
    /// <param name="headers">The headers that go with it.</param>
    /// <param name="then">What has to happen at a success. A fault there is not one of the request.</param>
    private ServerAnswer<T> Send<T>(
        IEnumerable<ApiCommand> commands, Func<WireValue, T> read, Dictionary<string, string>? headers = null, Action? then = null) => SendRequest(
            commands,
            answer =>
            {
                AnswerStores.Store(answer);
                T value = read(answer);
                Call(then);
                return value;
            },
            headers);

    private static void Call(Action? then)
    {
        try
        {
            then?.Invoke();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>An operation of several requests, which go on even when nobody waits any more.</summary>
    /// <param name="steps">Sends them, and ends the answer.</param>
    private T Run<T>(Func<T, IEnumerator> steps)
        where T : ServerAnswer, new()
    {
        var answer = new T();
        StartTask(answer.EndWith(steps(answer)));
        return answer;
    }

    /// <summary>What the answer says to a command that has to be answered.</summary>
    private static WireValue Need(WireValue answer, string id) =>
        answer.Find(id) ?? throw new FormatException($"The answer lacks {id}.");
}
