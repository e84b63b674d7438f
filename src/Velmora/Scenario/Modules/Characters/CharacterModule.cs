using System.Collections;
using Velmora.Engine.Tasks;
using Velmora.Stage;

namespace Velmora.Scenario.Modules.Characters;

/// <summary>The characters on the stage: what they wear, where they stand, what they do and say.</summary>
public sealed partial class CharacterModule : ModuleBase<CharacterModule>
{
    /// <summary>What characters do who have nothing to do.</summary>
    private const string Idle = "idle";

    /// <summary>What still happens with each character.</summary>
    private readonly Dictionary<string, FrameTask> busy = new(StringComparer.Ordinal);

    /// <summary>Who was interrupted by a new start of the script, and is built anew as the next state wants it.</summary>
    private readonly HashSet<string> interrupted = new(StringComparer.Ordinal);

    public override void ApplyState(CommandEngine engine, SceneState target, SceneState applied)
    {
        ImmediateState immediate = target.GetImmediate<ImmediateState>();
        NamedList<CharacterInfo> shown = applied.GetPermanent<PermanentState>().characters;
        RemoveInterrupted(shown);

        SyncLists(target.GetPermanent<PermanentState>().characters, shown, Add, Update, Remove);
        CanvasManager.Arrange(target.GetPermanent<StageOrder>().names);

        foreach (string name in immediate.GetEventTargets())
            Start(name, GetCourse(name));

        foreach (ImmediateState.Speak speak in immediate.speaks)
            CanvasManager.SetSpeak(speak.target, speak.data, speak.level);

        // Who does something for ever, or nothing at all, begins with it only behind what takes its time, such as the appearance.
        List<ImmediateState.Event> GetCourse(string name)
        {
            List<ImmediateState.Event> events = [.. immediate.GetEvents(name)];
            if (events.Exists(happening => happening is ImmediateState.AnimEvent or ImmediateState.MoveEvent { time: > 0 })
                && !events.Exists(happening => happening is ImmediateState.AnimEvent { count: 0 })
                && target.GetPermanent<PermanentState>().characters.Get(name) is { } info && (GoesOn(info) || info.anim is null))
            {
                events.Add(new ImmediateState.AnimEvent { target = name, anim = info.anim, count = 0 });
            }

            return events;
        }

        void Add(string name, CharacterInfo info)
        {
            CanvasManager.AddObject(name, name);
            info.formerTrail.ForEach(curves => CanvasManager.SetAnim(name, curves, count: -1, layer: 0, onDone: null));
            if (!info.isPlacedLast)
                info.placement.ApplyTo(name);

            SyncVars(name, info.vars, []);
            if (!string.IsNullOrEmpty(info.effect))
                CanvasManager.SetEffect(name, info.effect);

            if (info.flip)
                CanvasManager.SetFlip(name, true);

            // Where it goes in this step is still to be seen.
            int steps = immediate.GetEvents(name).Count(happening => happening is ImmediateState.AnimEvent next && info.trail.Contains(next.anim ?? ""));
            foreach (string curves in info.trail.SkipLast(steps))
                CanvasManager.SetAnim(name, curves, count: -1, layer: 0, onDone: null);

            if (!string.IsNullOrEmpty(info.anim) && info.anim != info.trail.LastOrDefault())
                Animate(name, info);

            if (info.isPlacedLast)
                info.placement.ApplyTo(name);
        }

        void Update(string name, CharacterInfo info, CharacterInfo old)
        {
            bool isPlacedAnew = !info.placement.Matches(old.placement) || info.isPlacedLast != old.isPlacedLast;
            if (isPlacedAnew)
            {
                if (!immediate.HasEvent<ImmediateState.MoveEvent>(name))
                    info.placement.ApplyTo(name);

                (old.placement, old.isPlacedLast) = (info.placement.Clone(), info.isPlacedLast);
            }

            if (info.effect != old.effect)
                CanvasManager.SetEffect(name, old.effect = info.effect);

            if (info.flip != old.flip)
                CanvasManager.SetFlip(name, old.flip = info.flip);

            if (info.anim != old.anim || GoesOn(info) != GoesOn(old) || (isPlacedAnew && !info.isPlacedLast))
            {
                Animate(name, info);
                (old.anim, old.loop) = (info.anim, info.loop);
            }

            SyncVars(name, info.vars, old.vars);
        }

        void Remove(string name)
        {
            if (immediate.HasEvent<ImmediateState.ExitEvent>(name))
                return;

            StopActing(name);
            CanvasManager.RemoveObject(name);
        }

        // What a character did before holds its last pose, but nobody at rest stands still.
        void Animate(string name, CharacterInfo info)
        {
            if (immediate.HasEvent<ImmediateState.AnimEvent>(name))
                return;

            CanvasManager.SetAnim(name, info.anim, GoesOn(info) || info.anim == Idle ? 0 : -1, layer: 0, onDone: null);
            if (GoesOn(info))
                CanvasManager.Revive(name);
        }
    }

    public override void StateFromJSON(string json, SceneState state)
    {
        ReadStates<PermanentState, ImmediateState>(json, state);

        // These are about things, too.
        state.Permanent.FromJson<StageOrder>(json);
        ReadStates<StagePlaces, StagePlaces.Moment>(json, state);
    }

    public override bool IsReady() => busy.Count == 0;

    /// <summary>What was happening belongs to the past. The script starts anew, and so do its permanent variables.</summary>
    public override void Force(bool isPlaying)
    {
        foreach (string name in busy.Keys.ToArray())
        {
            StopActing(name);
            interrupted.Add(name);
        }

        PermanentVars?.Clear();
    }

    public override void Init()
    {
        Force(isPlaying: false);
        RemoveInterrupted(SceneStateManager.GetAppliedState().GetPermanent<PermanentState>().characters);
    }

    /// <summary>Whether a character does something for ever. Curves with an end come to it, whatever the script says.</summary>
    private static bool GoesOn(CharacterInfo info) => info.loop && !LeadsOn(info.anim);

    private void Start(string name, List<ImmediateState.Event> events)
    {
        StopActing(name);
        FrameTask task = StartTask(Run());
        if (task.IsRunning)
            busy[name] = task;

        IEnumerator Run()
        {
            foreach (ImmediateState.Event next in events)
                yield return Play(next);

            busy.Remove(name);
        }
    }

    private void StopActing(string name)
    {
        if (busy.Remove(name, out FrameTask? task))
            task.Stop();
    }

    private void RemoveInterrupted(NamedList<CharacterInfo> shown)
    {
        foreach (string name in interrupted)
        {
            CanvasManager.RemoveObject(name);
            shown.Remove(name);
        }

        interrupted.Clear();
    }

    private static IEnumerator Play(ImmediateState.Event next)
    {
        switch (next)
        {
            case ImmediateState.AnimEvent { count: > 0 } animation:
                yield return UntilDone(onDone => CanvasManager.SetAnim(next.target, animation.anim, animation.count, layer: 0, onDone));
                break;
            case ImmediateState.AnimEvent animation:
                if (animation.anim is not null)
                    CanvasManager.SetAnim(next.target, animation.anim, animation.count, layer: 0, onDone: null);

                // Curves lead the whole, and leave a figure as still as it was.
                if (animation.count == 0)
                    CanvasManager.Revive(next.target);

                break;
            case ImmediateState.MoveEvent move:
                CanvasManager.EndCurves(next.target);
                if (move.TakesTime())
                    yield return Move(move);
                else
                    move.placement.ApplyTo(next.target);

                break;
            case ImmediateState.ExitEvent exit:
                yield return UntilDone(onDone => CanvasManager.SetAnim(next.target, exit.anim, count: 1, layer: 0, onDone));
                CanvasManager.RemoveObject(next.target);
                break;
        }
    }

    private static IEnumerator Move(ImmediateState.MoveEvent move)
    {
        string name = move.target;
        bool isAnimated = !string.IsNullOrEmpty(move.anim);
        if (isAnimated)
            CanvasManager.SetAnim(name, move.anim, count: 0, layer: 0, onDone: null);

        yield return UntilDone(onDone => move.placement.ApplyTo(name, move.time, onDone));
        if (isAnimated)
            CanvasManager.SetAnim(name, Idle, count: 0, layer: 0, onDone: null);
    }

    private static IEnumerator UntilDone(Action<Action> start)
    {
        bool isDone = false;
        start(() => isDone = true);
        while (!isDone)
            yield return null;
    }
}
