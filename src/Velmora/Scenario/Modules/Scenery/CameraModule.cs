using System.Numerics;
using Velmora.Engine.Tasks;
using Velmora.Stage;

namespace Velmora.Scenario.Modules.Scenery;

/// <summary>Where the stage's camera looks, and the effect on one of the cameras that draw the stage.</summary>
public sealed partial class CameraModule : ModuleBase<CameraModule>
{
    private FrameTask? move;

    /// <summary>The place of the layout that the camera stays on, also when that moves.</summary>
    private string? location;

    /// <summary>After all others: places may be those of objects that they put on stage.</summary>
    public override int GetOrder() => 1000;

    public override bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine)
    {
        switch (name)
        {
            case "camera_move":
                Move(state, ParseArgs(args, 0, "x", "y", "scale", "time"));
                return true;
            case "camera_effect":
                PermanentState permanent = state.GetPermanent<PermanentState>();
                OrderedDictionary<string, string> items = ParseArgs(args, 0, "camera", "effect");
                bool isComplete = items.ContainsKey("camera") && items.ContainsKey("effect");
                permanent.camera = isComplete ? items["camera"] : null;
                permanent.effect = isComplete ? items["effect"] : null;
                return true;
            default:
                return false;
        }
    }

    public override void ApplyState(CommandEngine engine, SceneState target, SceneState applied)
    {
        PermanentState wanted = target.GetPermanent<PermanentState>();
        PermanentState shown = applied.GetPermanent<PermanentState>();
        Placement seen = GetView();

        string? ownEffect = target.GetPermanent<BackgroundModule.PermanentState>().effect;

        if (!wanted.placement.Matches(shown.placement))
        {
            move?.Stop();
            LookAt(wanted.placement);
            shown.placement = wanted.placement.Clone();
        }

        if (wanted.effect != shown.effect || wanted.camera != shown.camera)
        {
            if (wanted.camera != shown.camera)
                SetEffect(shown.camera, IsBackground(shown.camera) ? ReadEffect(ownEffect) : CameraManager.EffectType.NORMAL);

            SetEffect(wanted.camera, ReadEffect(wanted.effect));
            (shown.effect, shown.camera) = (wanted.effect, wanted.camera);
        }

        if (target.GetImmediate<ImmediateState>().move is { } next)
        {
            move?.Stop();

            // Whoever leaves with this step is looked at no more, but from there the camera sets out.
            Placement from = next.from.posID is { } left && !StagePlaces.IsThere(left) ? seen : next.from;
            move = StartTask(During(next.time, part => LookAt(Placement.Lerp(from, next.to, part, next.ease))));
        }
    }

    public override void StateFromJSON(string json, SceneState state) => ReadStates<PermanentState, ImmediateState>(json, state);

    public override bool IsReady() => move is not { IsRunning: true };

    /// <summary>A move that is under way is over at once.</summary>
    public override void Force(bool isPlaying)
    {
        if (IsReady())
            return;

        move!.Stop();
        LookAt(SceneStateManager.GetAppliedState().GetPermanent<PermanentState>().placement);
    }

    /// <summary>Also pages such as that of a game over treat what the cameras see; the next scene knows nothing of it.</summary>
    public override void Init()
    {
        move?.Stop();
        LookAt(new Placement());
        foreach (CameraManager.CameraType camera in Enum.GetValues<CameraManager.CameraType>())
            CameraManager.FindInstance()?.AllEffectOff(camera);
    }

    protected override void OnUpdate()
    {
        if (location is not null && IsReady())
            SetCamera(Placement.FromLocation(location));
    }

    private static void Move(SceneState state, OrderedDictionary<string, string> items)
    {
        var placement = new Placement();
        foreach ((string key, string value) in items)
            placement.SetArg(key, value);

        PermanentState permanent = state.GetPermanent<PermanentState>();
        float time = ParseSeconds(items.GetValueOrDefault("time"), 0);
        state.GetImmediate<ImmediateState>().move = time <= 0 ? null : new ImmediateState.Move
        {
            from = permanent.placement.Clone(),
            to = placement.Clone(),
            time = time,
            ease = items.GetValueOrDefault("ease"),
        };
        permanent.placement = placement;
    }

    private static Placement GetView()
    {
        Vector2 position = CanvasManager.CameraPos / CanvasManager.CameraScale;
        return new Placement { x = position.X, y = position.Y, scale = CanvasManager.CameraScale };
    }

    private static void SetCamera(Placement placement)
    {
        CanvasManager.CameraPos = placement.GetPos() * placement.scale;
        CanvasManager.CameraScale = placement.scale;
    }

    private static bool IsBackground(string? camera) => ParseName<CameraManager.CameraType>(camera) is CameraManager.CameraType.BACKGROUND;

    private static CameraManager.EffectType ReadEffect(string? name) => ParseName<CameraManager.EffectType>(name) ?? CameraManager.EffectType.NORMAL;

    /// <summary>A camera that the stage does not have is passed over.</summary>
    private static void SetEffect(string? camera, CameraManager.EffectType effect)
    {
        if (ParseName<CameraManager.CameraType>(camera) is { } type)
            CameraManager.FindInstance()?.EffectOn(type, effect, exclusive: true);
    }

    private void LookAt(Placement placement)
    {
        location = placement.posID;
        SetCamera(location is null ? placement : Placement.FromLocation(location));
    }
}
