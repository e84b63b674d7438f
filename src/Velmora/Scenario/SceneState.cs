namespace Velmora.Scenario;

/// <summary>
/// What a scene should look like, as records of the scenario modules: the permanent ones last, the immediate ones count once.
/// </summary>
public sealed class SceneState
{
    public SceneStateManager.StateSet Permanent { get; } = new("permanent");

    public SceneStateManager.StateSet Immediate { get; private set; } = new("immediate");

    /// <summary>The permanent record of a type, made when it is first asked for.</summary>
    public T GetPermanent<T>()
        where T : class, SceneStateManager.ModuleState, new() => Permanent.Get<T>();

    /// <summary>The immediate record of a type, made when it is first asked for.</summary>
    public T GetImmediate<T>()
        where T : class, SceneStateManager.ModuleState, new() => Immediate.Get<T>();

    /// <summary>Forgets everything that should happen once.</summary>
    public void ResetImmediate() => Immediate = new SceneStateManager.StateSet(Immediate.Name);

    public string ToJson() => $$"""{"{{Permanent.Name}}":{{Permanent.ToJson()}},"{{Immediate.Name}}":{{Immediate.ToJson()}}}""";

    /// <summary>Lets every module read its records; those that the text does not hold stay.</summary>
    public void FromJson(string json)
    {
        foreach (SceneStateManager.StateModule module in SceneStateManager.Modules)
            module.StateFromJSON(json, this);
    }
}
