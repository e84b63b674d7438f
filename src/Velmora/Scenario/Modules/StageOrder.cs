namespace Velmora.Scenario.Modules;

/// <summary>
/// Who lies before whom among all that the script put on stage. Without it a restored scene would show the things of each module
/// before those of another, whatever came first.
/// </summary>
public sealed class StageOrder : SceneStateManager.ModuleState
{
    /// <summary>The last one is in front. Who is gone may still be listed.</summary>
    public List<string> names = [];

    public string GetKey() => "order";

    /// <summary>Whoever comes onto the stage comes to the front.</summary>
    public void Add(string name)
    {
        names.Remove(name);
        names.Add(name);
    }

    /// <summary>Brings those that now lie behind others of their kind just before them.</summary>
    public void Follow(IEnumerable<string> kind)
    {
        foreach ((string back, string front) in kind.Zip(kind.Skip(1)))
            names.Reorder(names.IndexOf(back), names.IndexOf(front));
    }
}
