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

    public override ServerAnswer<T> SendRequest<T>(
        IEnumerable<ApiCommand> commands, Func<WireValue, T> read, Dictionary<string, string>? headers, bool isPayment)
    {
        string batch = WireValue.List(commands.Select(command => command.ToWire())).ToString();
        Batches.Add(batch);
        Headers = string.Join(", ", headers?.Keys.AsEnumerable() ?? []);
        var answer = new ServerAnswer<T>();
        Deliver = Finish;
        if (!IsSlow)
            Deliver();

        return answer;

        void Finish()
        {
            try
            {
                answer.Accept(read(Answer(batch) ?? throw new FormatException("The test wants a failure.")));
            }
            catch (FormatException)
            {
                answer.Refuse();
            }
        }
    }
}
