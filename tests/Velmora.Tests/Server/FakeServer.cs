using Velmora.Server;
using Velmora.Server.Transport;
using Velmora.Wire;

namespace Velmora.Tests.Server;

/// <summary>Stands in for the way to the server: the test sees each batch as text, and says what comes back.</summary>
internal sealed class FakeServer : ApiManager
{
    public List<string> Batches { get; } = [];

    /// <summary>The headers of the last batch, in their order.</summary>
    public string Headers { get; private set; } = "";

    /// <summary>What the server says to a batch; none for a failure.</summary>
    public Func<string, WireValue?> Answer { get; set; } = _ => WireValue.Map();

    /// <summary>While true, an answer waits until <see cref="Deliver"/> is called.</summary>
    public bool IsSlow { get; set; }

    public Action? Deliver { get; private set; }

    public override void SendRequest(
        IEnumerable<ApiCommand> commands, Action<WireValue> onSuccess, Action? onFailed, Dictionary<string, string>? headers)
    {
        string batch = WireValue.List(commands.Select(command => command.ToWire())).ToString();
        Batches.Add(batch);
        Headers = string.Join(", ", headers?.Keys.AsEnumerable() ?? []);
        Deliver = () => Finish(batch, onSuccess, onFailed);
        if (!IsSlow)
            Deliver();
    }

    private void Finish(string batch, Action<WireValue> onSuccess, Action? onFailed)
    {
        try
        {
            onSuccess(Answer(batch) ?? throw new FormatException("The test wants a failure."));
        }
        catch (FormatException)
        {
            onFailed?.Invoke();
        }
    }
}
