using Velmora.Scenario;

namespace Velmora.Tests.Scenario;

/// <summary>
/// Stands in for the scenario modules: it tells what would show. Texts, sounds and flashes happen once; of everything else
/// the last call stays on stage.
/// </summary>
public sealed class StoryStage(Action<string> tell) : CommandResponder, SceneStateManager.StateModule
{
    /// <summary>A popup holds the script until it is closed.</summary>
    public bool HasPopup { get; set; }

    /// <summary>What is on stage now.</summary>
    public static string Picture => SceneStateManager.GetAppliedState().GetPermanent<Objects>().Calls is { Count: > 0 } calls
        ? string.Join(", ", calls.Select(entry => $"{entry.Key} {entry.Value}"))
        : "empty";

    public bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine)
    {
        switch (name)
        {
            case "content":
                Once($"line {args[0]}: {args[1].Trim()}");
                break;
            case "se" or "flash":
                Once($"{name} {string.Join(' ', args)}");
                break;
            case "popup":
                Once($"popup {args[0]}");
                SceneStateManager.RequestApply();
                break;
            case "character":
                state.GetPermanent<Objects>().Calls[args[0]] = string.Join(' ', args.Skip(1));
                break;
            case "background" or "bgm":
                state.GetPermanent<Objects>().Calls[name] = string.Join(' ', args);
                break;
            default:
                return false;
        }

        return true;

        void Once(string what) => state.GetImmediate<Moments>().Happened.Add(what);
    }

    public void ApplyState(CommandEngine engine, SceneState target, SceneState applied)
    {
        foreach (string what in target.GetImmediate<Moments>().Happened)
        {
            tell(what);
            HasPopup |= what.StartsWith("popup", StringComparison.Ordinal);
        }

        applied.GetPermanent<Objects>().Calls = new(target.GetPermanent<Objects>().Calls);
    }

    public bool IsReady() => !HasPopup;

    public void Force(bool isPlaying)
    {
    }

    public int GetOrder() => 0;

    public void Init() => HasPopup = false;

    public void StateFromJSON(string json, SceneState state) => state.Permanent.FromJson<Objects>(json);

    private sealed class Objects : SceneStateManager.ModuleState
    {
        public OrderedDictionary<string, string> Calls { get; set; } = [];

        public string GetKey() => "objects";
    }

    private sealed class Moments : SceneStateManager.ModuleState
    {
        public List<string> Happened { get; } = [];

        public string GetKey() => "moments";
    }
}
