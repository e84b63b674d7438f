using System.Collections;
using Velmora.Engine.Tasks;
using Velmora.Stage;

namespace Velmora.Scenario.Modules.Scenery;

/// <summary>Things that the script puts on the stage by a name of its own, such as a boat.</summary>
public sealed partial class CanvasModule : ModuleBase<CanvasModule>
{
    private const float FadeTime = 0.2f;

    /// <summary>What comes with a new background waits for so much of its time: nothing stands lit in the dark.</summary>
    private const float BackgroundPart = 0.75f;

    private readonly Dictionary<string, ObjectFade> fades = new(StringComparer.Ordinal);

    public override void ApplyState(CommandEngine engine, SceneState target, SceneState applied)
    {
        NamedList<ObjectInfo> wanted = target.GetPermanent<PermanentState>().objects;
        NamedList<ObjectInfo> shown = applied.GetPermanent<PermanentState>().objects;
        List<string> started = target.GetImmediate<ImmediateState>().started;
        float delay = BackgroundPart * (target.GetImmediate<BackgroundModule.ImmediateState>().transition?.time ?? 0);

        // What came and went within this step never shows.
        wanted.entries.RemoveAll(entry => entry.Value.removed && shown.Get(entry.Key) is null);
        SyncLists(wanted, shown, Add, Update, name => Remove(name, gradually: false));
        CanvasManager.Arrange(target.GetPermanent<StageOrder>().names);

        void Add(string name, ObjectInfo info)
        {
            CanvasManager.AddObject(name, info.type);
            info.placement.ApplyTo(name);
            LeadOn(name, info);
            SyncVars(name, info.vars, []);
            if (!string.IsNullOrEmpty(info.effect))
                CanvasManager.SetEffect(name, info.effect);

            if (!string.IsNullOrEmpty(info.anim))
                Animate(name, info);

            if (info.fade || delay > 0)
                Fade(name, isOut: false, delay);

            info.fade = false;
        }

        void Update(string name, ObjectInfo info, ObjectInfo old)
        {
            if (info.type != old.type && !info.removed)
            {
                Add(name, info);
                shown.Set(name, Clone(info)!);
                return;
            }

            // What is played once can be asked for again, and begins where it did.
            bool begins = info.anim == old.anim && (info.loop ? !old.loop && LeadsOn(info.anim) : started.Contains(name));
            if (begins || !info.placement.Matches(old.placement) || !info.trail.Take(old.trail.Count).SequenceEqual(old.trail))
            {
                // Nothing of what was played before leads it on from its new place, or still turns or hides it there.
                CanvasManager.SetAnim(name, null, count: 0, layer: 0, onDone: null);
                info.placement.ApplyTo(name);
                old.trail.Clear();
                begins = true;
            }

            begins |= LeadOn(name, info, old.trail.Count);
            (old.placement, old.trail) = (info.placement.Clone(), [.. info.trail]);

            if (info.effect != old.effect)
                CanvasManager.SetEffect(name, old.effect = info.effect);

            if (begins || info.anim != old.anim || (info.loop != old.loop && !string.IsNullOrEmpty(info.anim)))
                Animate(name, info);

            (old.anim, old.loop) = (info.anim, info.loop);
            SyncVars(name, info.vars, old.vars);

            if (info.removed)
            {
                Remove(name, gradually: info.fade);
                wanted.Remove(name);
                shown.Remove(name);
            }
        }

        // Brings an object where its present animation begins; false when it is there already.
        static bool LeadOn(string name, ObjectInfo info, int known = 0)
        {
            string[] past = [.. info.trail.Skip(known).SkipLast(info.trail.LastOrDefault() == info.anim ? 1 : 0)];
            foreach (string curves in past)
                CanvasManager.SetAnim(name, curves, count: -1, layer: 0, onDone: null);

            return past.Length > 0;
        }

        void Animate(string name, ObjectInfo info) =>
            CanvasManager.SetAnim(name, info.anim, info.loop ? 0 : started.Contains(name) ? 1 : -1, layer: 0, onDone: null);
    }

    public override void StateFromJSON(string json, SceneState state) => ReadStates<PermanentState, ImmediateState>(json, state);

    public override bool IsReady() => fades.Count == 0;

    /// <summary>Whatever is fading has appeared or gone at once.</summary>
    public override void Force(bool isPlaying)
    {
        foreach ((string name, ObjectFade fade) in fades)
        {
            fade.Task.Stop();
            if (fade.IsOut)
                CanvasManager.RemoveObject(name);
            else
                Show(name, 1);
        }

        fades.Clear();
    }

    public override void Init() => Force(isPlaying: false);

    private static void Show(string name, float alpha) => CanvasManager.SetColor(name, 1, 1, 1, alpha);

    /// <summary>An object that fades out already goes on with that.</summary>
    private void Remove(string name, bool gradually)
    {
        if (fades.GetValueOrDefault(name) is { IsOut: true })
            return;

        if (gradually)
            Fade(name, isOut: true);
        else
            CanvasManager.RemoveObject(name);
    }

    private void Fade(string name, bool isOut, float delay = 0)
    {
        if (fades.TryGetValue(name, out ObjectFade? running))
            running.Task.Stop();

        fades[name] = new ObjectFade(StartTask(Run()), isOut);

        IEnumerator Run()
        {
            if (delay > 0)
            {
                Show(name, 0);
                yield return Wait.Seconds(delay);
            }

            yield return During(FadeTime, part => Show(name, isOut ? 1 - part : part));
            fades.Remove(name);
            if (isOut)
                CanvasManager.RemoveObject(name);
        }
    }

    private sealed record ObjectFade(FrameTask Task, bool IsOut);
}
