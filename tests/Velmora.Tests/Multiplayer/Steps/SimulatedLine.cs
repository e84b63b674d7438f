using System.Collections;

namespace Velmora.Tests.Multiplayer.Steps;

/// <summary>Two players with frames of any length, and between them a line that is slow and sometimes breaks.</summary>
internal sealed class SimulatedLine
{
    /// <summary>Seconds after which a run counts as stuck. None needs more than a few minutes.</summary>
    private const double Patience = 3600;

    private readonly Random random;
    private readonly List<(double At, SimulatedPlayer To, Action<SimulatedPlayer> Deliver)> messages = [];
    private double nextBreak;

    public SimulatedLine(int seed)
    {
        random = new Random(seed);
        First = new SimulatedPlayer(this, hasLastWord: true);
        Second = new SimulatedPlayer(this, hasLastWord: false);
        (First.Other, Second.Other) = (Second, First);
        Master = First;
        nextBreak = random.NextDouble() * 10;
    }

    public SimulatedPlayer First { get; }

    public SimulatedPlayer Second { get; }

    public SimulatedPlayer Master { get; private set; }

    public double Now { get; private set; }

    public int Next(int count) => random.Next(count);

    /// <summary>Lets both play to their ends. False when somebody waits for ever.</summary>
    public bool Play(Func<SimulatedPlayer, IEnumerator> story)
    {
        First.Start(story(First));
        Second.Start(story(Second));
        while (First.IsBusy || Second.IsBusy)
        {
            SimulatedPlayer next = First.NextFrame <= Second.NextFrame ? First : Second;
            Now = next.NextFrame;
            if (Now > Patience)
                return false;

            if (Now >= nextBreak)
                Break();

            foreach (var message in messages.FindAll(message => message.To == next && message.At <= Now))
            {
                messages.Remove(message);
                message.Deliver(next);
            }

            next.RunFrame(Now + FrameTime());
        }

        return true;
    }

    /// <summary>Messages arrive in their order, after any time.</summary>
    public void Send(SimulatedPlayer to, Action<SimulatedPlayer> deliver)
    {
        double last = messages.Where(message => message.To == to).Select(message => message.At).DefaultIfEmpty(0).Max();
        messages.Add((Math.Max(last, Now + (random.NextDouble() * 0.2)), to, deliver));
    }

    /// <summary>What is on its way is lost. The player notices in the next frame, and needs a while to come back.</summary>
    private void Break()
    {
        nextBreak = Now + (random.NextDouble() * 20);
        SimulatedPlayer lost = random.Next(2) == 0 ? First : Second;
        if (lost.IsCutOff || lost.Other.IsCutOff)
            return;

        messages.Clear();
        Master = lost.Other;
        lost.CutOff(until: Now + (random.NextDouble() * 3));
        Send(lost.Other, static player => player.SeePartnerLeave());
    }

    private double FrameTime() => random.Next(40) == 0 ? random.NextDouble() * 2 : 0.016;
}
