using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Controls;

/// <summary>Toggles of which at most one is on.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> members = [];

    /// <summary>The active toggles of the group.</summary>
    public IReadOnlyList<Toggle> Members => members;

    /// <summary>Whether the player may turn off the toggle that is on.</summary>
    public bool AllowsNone { get; set; }

    internal void Add(Toggle toggle)
    {
        if (!members.Contains(toggle))
            members.Add(toggle);

        if (toggle.IsChecked)
            TurnOthersOff(toggle);
    }

    internal void Remove(Toggle toggle) => members.Remove(toggle);

    /// <summary>True when this toggle may not be turned off.</summary>
    internal bool Needs(Toggle toggle) => !AllowsNone && members.Contains(toggle) && !members.Exists(other => other != toggle && other.IsChecked);

    internal void TurnOthersOff(Toggle toggle)
    {
        if (!members.Contains(toggle))
            return;

        foreach (Toggle other in members.ToArray())
        {
            if (other != toggle)
                other.IsChecked = false;
        }
    }

    /// <summary>When all members are there, the first one is turned on if one has to be.</summary>
    protected override void OnStart()
    {
        if (!AllowsNone && members.Count > 0 && !members.Exists(toggle => toggle.IsChecked))
            members[0].IsChecked = true;
    }
}
