using Velmora.Engine.Objects;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Animation;

/// <summary>
/// Plays the states of an object and all below it. Switched off, it leaves everything as it is; switched on again, it
/// goes on.
/// </summary>
public class Animator : Component
{
    /// <summary>States also answer to their name behind that of their layer, as in "Base Layer.out".</summary>
    private const string Layer = "Base Layer.";

    private static readonly List<Animator> Running = [];

    /// <summary>Those that step now; their events may switch others on and off meanwhile.</summary>
    private static readonly List<Animator> Stepping = [];

    private readonly Dictionary<AnimationClip, ClipPlayer> players = [];
    private readonly Dictionary<string, float> numbers = [];
    private readonly HashSet<string> switches = [];
    private readonly HashSet<string> triggers = [];
    private AnimatorState? current;

    /// <summary>Seconds of the clip that have passed; it goes on counting beyond the end, and below 0 backwards.</summary>
    private float time;
    private long frameOfPlay;

    /// <summary>True until the events at the very point where the state began were raised.</summary>
    private bool isFresh;

    /// <summary>What was shown last; it is not written again, so that code may change what rests.</summary>
    private (AnimatorState? State, float Time) shown;

    static Animator() => GameLoop.Resetting += Running.Clear;

    public AnimatorStates? States { get; set; }

    /// <summary>How fast everything plays; below 0 backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>The name of the present state.</summary>
    public string StateName { get; private set; } = "";

    /// <summary>
    /// How much of the clip has played: 1 at its end, more beyond, below 0 when it went back past its start.
    /// What has nothing to play is at its end already.
    /// </summary>
    public float NormalizedTime
    {
        get
        {
            if (current is { Clip.Length: > 0 })
                return time / current.Clip.Length;

            return CurrentSpeed < 0 ? 0 : 1;
        }
    }

    private float CurrentSpeed => Speed * (current?.SpeedName is { } name ? GetFloat(name) : 1);

    /// <summary>Goes to a state at once, to a part of its clip. A state that does not exist counts as finished.</summary>
    public void Play(string state, float normalizedTime = 0)
    {
        StateName = WithoutLayer(state);
        current = States?.Find(StateName);
        if (current is null)
        {
            Log.Warning($"{this} has no state '{state}'.");
            return;
        }

        frameOfPlay = Clock.FrameCount;
        Enter(current, normalizedTime * current.Clip.Length);
        if (IsActiveAndEnabled)
            Show();
    }

    /// <summary>True when this is the present state, with or without the name of its layer.</summary>
    public bool IsIn(string state) => StateName == WithoutLayer(state);

    /// <summary>A number that states can use as their speed; 1 until it is set.</summary>
    public float GetFloat(string name) => numbers.GetValueOrDefault(name, 1);

    public void SetFloat(string name, float value) => numbers[name] = value;

    public void SetBool(string name, bool value)
    {
        if (value)
            switches.Add(name);
        else
            switches.Remove(name);
    }

    /// <summary>Sets a switch that the first change of state it leads to turns off again.</summary>
    public void SetTrigger(string name) => triggers.Add(name);

    /// <summary>Takes a trigger back that has led to nothing yet.</summary>
    public void ResetTrigger(string name) => triggers.Remove(name);

    internal static void StepAll()
    {
        Stepping.AddRange(Running);
        foreach (Animator animator in Stepping)
        {
            if (animator.IsActiveAndEnabled)
                Safely.Call(animator, static animator => animator.Step());
        }

        Stepping.Clear();
    }

    protected override void OnEnabled()
    {
        Running.Add(this);
        if (StateName.Length == 0 && States is { All: [var first, ..] })
            Play(first.Name);
    }

    protected override void OnDisabled() => Running.Remove(this);

    private static string WithoutLayer(string state) =>
        state.StartsWith(Layer, StringComparison.Ordinal) ? state[Layer.Length..] : state;

    private void Enter(AnimatorState state, float startTime)
    {
        current = state;
        StateName = state.Name;
        time = startTime;
        isFresh = true;
        shown = default;
    }

    private void Step()
    {
        if (FindWanted() is { } wanted)
        {
            triggers.Remove(wanted.When!);
            Enter(wanted, 0);
        }

        // A state that was played in this frame shows its first moment before it moves on.
        Advance(Clock.FrameCount == frameOfPlay ? 0 : Clock.DeltaTime);
        if (current is not null)
            Show();
    }

    /// <summary>The first state to which a switch or trigger leads now.</summary>
    private AnimatorState? FindWanted()
    {
        for (int i = 0; i < States?.All.Count; i++)
        {
            if (IsAskedFor(States.All[i]))
                return States.All[i];
        }

        return null;
    }

    private bool IsAskedFor(AnimatorState state)
    {
        if (state.When is not { } name || state == current || (state.From is not null && state.From != StateName))
            return false;

        return name.StartsWith('!') ? !switches.Contains(name[1..]) : switches.Contains(name) || triggers.Contains(name);
    }

    private void Advance(float seconds)
    {
        // States without length may lead to each other in a ring, so there is an end to it.
        for (int changes = 0; current is { } state && changes <= States!.All.Count; changes++)
        {
            float speed = CurrentSpeed;
            float from = time;
            bool includesStart = isFresh;
            time += seconds * speed;
            isFresh = false;
            RaiseEvents(state.Clip, from, time, includesStart);

            float beyond = time - state.Clip.Length;
            if (current != state || state.Next is null || state.Clip.Loops || speed <= 0 || beyond < 0)
                return;

            // However long the frame was, what the state moved stays where it ends.
            GetPlayer(state.Clip).Show(state.Clip.Length);
            Enter(States.Find(state.Next)!, 0);
            seconds = beyond / speed;
        }
    }

    private void RaiseEvents(AnimationClip clip, float from, float to, bool includesStart)
    {
        if (clip.Events.Count == 0)
            return;

        ClipPlayer player = GetPlayer(clip);
        if (!clip.Loops || clip.Length == 0)
        {
            player.RaiseEvents(from, to, includesStart);
            return;
        }

        // Each round of a loop has the events once more.
        int last = FindRound(to);
        int step = from <= to ? 1 : -1;
        for (int round = FindRound(from); round != last + step; round += step)
            player.RaiseEvents(from - (round * clip.Length), to - (round * clip.Length), includesStart);

        int FindRound(float moment) =>
            (int)(from <= to ? MathF.Floor(moment / clip.Length) : MathF.Ceiling(moment / clip.Length) - 1);
    }

    private void Show()
    {
        AnimationClip clip = current!.Clip;
        float moment = clip.Loops && clip.Length > 0
            ? time - (MathF.Floor(time / clip.Length) * clip.Length)
            : Math.Clamp(time, 0, clip.Length);
        if (shown == (current, moment))
            return;

        shown = (current, moment);
        GetPlayer(clip).Show(moment);
    }

    private ClipPlayer GetPlayer(AnimationClip clip)
    {
        if (!players.TryGetValue(clip, out ClipPlayer? player))
            players.Add(clip, player = new ClipPlayer(SceneObject, clip));

        return player;
    }
}
