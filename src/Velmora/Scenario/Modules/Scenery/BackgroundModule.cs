using System.Collections;
using Velmora.Engine.Tasks;
using Velmora.Scenario.Modules.Characters;
using Velmora.Stage;

namespace Velmora.Scenario.Modules.Scenery;

/// <summary>
/// The picture behind everything else on the stage. It changes at once or through black, and whoever stands before it is lit as it is.
/// </summary>
public sealed partial class BackgroundModule : ModuleBase<BackgroundModule>
{
    /// <summary>What the background is called on the stage, whatever it shows.</summary>
    internal const string ObjectName = "background";

    private FrameTask? fade;

    /// <summary>Who stands before the background while it changes.</summary>
    private IReadOnlyList<string> cast = [];

    /// <summary>It comes behind the characters, whom it lights.</summary>
    public override int GetOrder() => 1;

    public override bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine)
    {
        string? first = args.ElementAtOrDefault(0);
        switch (name)
        {
            case "background":
                Change(state, first);
                return true;
            case "background_effect":
                state.GetPermanent<PermanentState>().effect = first;
                state.GetPermanent<CameraModule.PermanentState>().ReleaseBackground();
                return true;
            case "background_fade_time":
                state.GetPermanent<PermanentState>().fadeTime = ParseSeconds(first, 0);
                return true;
            case "background_set_var":
                if (!string.IsNullOrEmpty(first))
                    state.GetPermanent<PermanentState>().background.vars[first] = args.ElementAtOrDefault(1);

                return true;
            default:
                return false;
        }
    }

    public override void ApplyState(CommandEngine engine, SceneState target, SceneState applied)
    {
        PermanentState wanted = target.GetPermanent<PermanentState>();
        PermanentState shown = applied.GetPermanent<PermanentState>();
        ImmediateState.Transition? transition = target.GetImmediate<ImmediateState>().transition;

        if (wanted.effect != shown.effect)
        {
            ApplyEffect(wanted.effect);
            shown.effect = wanted.effect;
        }

        if (transition is null && wanted.background.type == shown.background.type)
        {
            SyncVars(ObjectName, wanted.background.vars, shown.background.vars);
            return;
        }

        shown.background = Clone(wanted.background)!;
        if (transition is null)
        {
            ShowBackground(shown.background);
            return;
        }

        fade?.Stop();
        cast = [.. target.GetPermanent<CharacterModule.PermanentState>().characters.GetNames()];
        CharacterModule.ImmediateState acts = target.GetImmediate<CharacterModule.ImmediateState>();

        // Who walks is seen on the way, in both pictures.
        string[] newcomers = [.. cast.Where(name => acts.GetEvents(name).Any(act => act is CharacterModule.ImmediateState.MoveEvent move && !move.TakesTime()))];
        fade = StartTask(Fade(transition.from, shown.background, transition.time, newcomers));
    }

    public override void StateFromJSON(string json, SceneState state) => ReadStates<PermanentState, ImmediateState>(json, state);

    public override bool IsReady() => fade is not { IsRunning: true };

    /// <summary>A change that is under way is over at once.</summary>
    public override void Force(bool isPlaying)
    {
        if (IsReady())
            return;

        fade!.Stop();
        ShowBackground(SceneStateManager.GetAppliedState().GetPermanent<PermanentState>().background);
        LightAll(1);
    }

    public override void Init()
    {
        fade?.Stop();
        CanvasManager.RemoveObject(ObjectName);
        ApplyEffect(null);
    }

    /// <summary>A background that is named again stays as it is.</summary>
    private static void Change(SceneState state, string? type)
    {
        PermanentState permanent = state.GetPermanent<PermanentState>();
        if (type == permanent.background.type)
            return;

        var next = new BackgroundInfo { type = type };
        if (permanent.fadeTime > 0)
        {
            state.GetImmediate<ImmediateState>().transition =
                new ImmediateState.Transition { from = permanent.background, to = next, time = permanent.fadeTime };
        }

        permanent.background = next;
    }

    private static void ShowBackground(BackgroundInfo background)
    {
        if (string.IsNullOrEmpty(background.type))
        {
            CanvasManager.RemoveObject(ObjectName);
            return;
        }

        CanvasManager.AddObject(ObjectName, background.type);
        Light(ObjectName, 1);
        CanvasManager.Reorder(ObjectName, null);
        foreach ((string name, string? value) in background.vars)
            CanvasManager.SetObjectVar(ObjectName, name, value);
    }

    /// <summary>Shows something in its own colours (1), black (0) or in between.</summary>
    private static void Light(string name, float light) => CanvasManager.SetColor(name, light, light, light, 1);

    /// <summary>Treats what the background's camera sees; an effect that does not exist changes nothing.</summary>
    private static void ApplyEffect(string? name)
    {
        if (ParseName<CameraManager.EffectType>(string.IsNullOrEmpty(name) ? "normal" : name) is { } effect)
            CameraManager.FindInstance()?.EffectOn(CameraManager.CameraType.BACKGROUND, effect, exclusive: true);
    }

    private void LightAll(float light)
    {
        Light(ObjectName, light);

        // While a picture is read, there is no black that a dark figure would vanish in.
        foreach (string name in cast)
            CanvasManager.SetColor(name, light, light, light, Math.Min(1, light * 4));
    }

    /// <summary>Half the time for each picture; where there was none before, only the second half. Newcomers wait for theirs.</summary>
    private IEnumerator Fade(BackgroundInfo from, BackgroundInfo to, float time, string[] newcomers)
    {
        if (!string.IsNullOrEmpty(from.type))
        {
            ShowBackground(from);
            yield return During(time / 2, Leave);
        }

        ShowBackground(to);
        yield return During(time / 2, LightAll);

        void Leave(float part)
        {
            LightAll(1 - part);
            foreach (string name in newcomers)
                CanvasManager.SetColor(name, 0, 0, 0, 0);
        }
    }
}
