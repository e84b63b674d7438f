namespace Velmora.Scenario.Modules;

/// <summary>Who stands in front of whom among all that the script put on stage, whichever module it belongs to.</summary>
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

    /// <summary>Brings one thing just in front of another, unless it stands in front of it already.</summary>
    public void BringInFront(string name, string of) => names.Reorder(names.IndexOf(of), names.IndexOf(name));

    /// <summary>Brings one thing in front of all others of its kind.</summary>
    public void BringToFront(string name, IEnumerable<string> kind)
    {
        if (names.FindLast(other => other != name && kind.Contains(other)) is { } frontmost)
            BringInFront(name, frontmost);
    }

    /// <summary>Puts one thing behind all others of its kind.</summary>
    public void PutToBack(string name, IEnumerable<string> kind)
    {
        int place = names.IndexOf(name);
        int backmost = names.FindIndex(kind.Contains);
        if (backmost >= 0 && place > backmost)
            names.Move(place, backmost);
    }
}
