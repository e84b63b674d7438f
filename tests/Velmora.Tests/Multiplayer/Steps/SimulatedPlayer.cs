/*
 * Plays one of two partners by running sequences frame by frame and passing its newest step and
 * ask values to the other end. SimulatedLine delivers what has arrived and then calls RunFrame,
 * which first ends a cut whose time is over, then moves each task on, and sends last, so that
 * values set in this frame can still go out with it. CutOff, SeePartnerLeave and SeePartnerReturn
 * change who is there and who is master, and isUnsent makes sure that values lost in a break are
 * sent again.
 */
using System.Collections;
using Velmora.Data.Stories;
using Velmora.Multiplayer.Steps;

namespace Velmora.Tests.Multiplayer.Steps;

/// <summary>One end of a <see cref="SimulatedLine"/>. It sends the newest values ten times a second, as a room does.</summary>
internal sealed class SimulatedPlayer(SimulatedLine line, bool hasLastWord) : IPair
{
    /// <summary>
    /// Each stack is one task with its innermost sequence on top. A finished task stays in the list
    /// as an empty stack, which IsBusy passes over.
    /// </summary>
    private readonly List<Stack<IEnumerator>> tasks = [];
    private StepValue own = StepValue.None;
    private AskValue ownAsk = AskValue.None;
    private bool isUnsent = true;
    private bool isPartnerThere = true;
    private double lastSent;
    private double cutOffUntil;

    public SimulatedPlayer Other { get; set; } = null!;

    public double NextFrame { get; private set; }

    public bool IsBusy => tasks.Exists(static task => task.Count > 0);

    public bool IsCutOff { get; private set; }

    /// <summary>Speaks to the server for both; whoever is cut off hands it on.</summary>
    public bool IsMaster { get; private set; } = hasLastWord;

    /// <summary>What happened to this player.</summary>
    public List<string> Told { get; } = [];

    public ScenarioFlags OwnFlags { get; } = new();

    public ScenarioFlags PartnerFlags { get; private set; } = new();

    public StepValue Own
    {
        get => own;
        // Setting marks the value as unsent even if it is the same as before. Of several values
        // set between two sendings, only the last one goes out.
        set => (own, isUnsent) = (value, true);
    }

    public StepValue Partner { get; private set; } = StepValue.None;

    public AskValue OwnAsk
    {
        get => ownAsk;
        set => (ownAsk, isUnsent) = (value, true);
    }

    public AskValue PartnerAsk { get; private set; } = AskValue.None;

    public bool IsTogether => !IsCutOff && isPartnerThere;

    public int Breaks { get; private set; }

    public bool HasLastWord { get; } = hasLastWord;

    public (string Chapter, string End) Flags => (OwnFlags.ToJson(), "");

    public void TakePartnerFlags(string chapter, string end) => PartnerFlags = ScenarioFlags.Parse(chapter);

    /// <summary>Does something beside what the player does already.</summary>
    public void Start(IEnumerator story) => tasks.Add(new([story]));

    public int Next(int count) => line.Next(count);

    public double Now => line.Now;

    /// <summary>Waits for any number of frames, as a reader does.</summary>
    public IEnumerator Dawdle()
    {
        for (int left = line.Next(60); left > 0; left--)
            yield return null;
    }

    public void RunFrame(double next)
    {
        NextFrame = next;
        if (IsCutOff && line.Now >= cutOffUntil)
        {
            IsCutOff = false;
            isUnsent = true;
            isPartnerThere = !Other.IsCutOff;
            IsMaster = line.Master == this;
            // The news of the return travels on the line like any message, so the partner sends
            // nothing until it has arrived.
            line.Send(Other, static player => player.SeePartnerReturn());
        }

        // A task may start another one while it runs, which would break a loop over the list
        // itself. The new task gets its first step in the next frame.
        foreach (Stack<IEnumerator> task in tasks.ToArray())
            Step(task);

        // With frames of 0.016 seconds, six make 0.096, so a new value waits until the seventh
        // frame after the last sending.
        if (!isUnsent || IsCutOff || !isPartnerThere || line.Now - lastSent < 0.1)
            return;

        lastSent = line.Now;
        isUnsent = false;
        // The partner is cut off and this player has not noticed yet. The value counts as sent but
        // is lost, and SeePartnerReturn marks it as unsent again.
        if (Other.IsCutOff)
            return;

        (StepValue step, AskValue ask) = (own, ownAsk);
        line.Send(Other, player => (player.Partner, player.PartnerAsk) = (step, ask));
    }

    public void CutOff(double until)
    {
        IsCutOff = true;
        cutOffUntil = until;
        IsMaster = false;
        Breaks++;
    }

    public void SeePartnerLeave()
    {
        isPartnerThere = false;
        IsMaster = true;
        Breaks++;
    }

    /// <summary>The game starts again and knows nothing.</summary>
    public void ForgetAll() => (Own, OwnAsk) = (StepValue.None, AskValue.None);

    public void SeePartnerReturn() => isPartnerThere = isUnsent = true;

    /// <summary>Runs the innermost sequence until it waits for the next frame.</summary>
    private static void Step(Stack<IEnumerator> steps)
    {
        // A nested sequence begins in the same frame in which it is yielded, and the outer one
        // goes on in the frame in which the nested one ends. Yielding anything else, such as null,
        // ends the frame for this task.
        while (steps.TryPeek(out IEnumerator? step))
        {
            if (!step.MoveNext())
                steps.Pop();
            else if (step.Current is IEnumerator nested)
                steps.Push(nested);
            else
                return;
        }
    }
}
