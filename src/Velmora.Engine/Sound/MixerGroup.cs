using System.Text.Json.Serialization;

namespace Velmora.Engine.Sound;

/// <summary>
/// A volume that many sources share. Groups form a tree, in which each one's volume also acts on all below it. What
/// stands at the root is the mixer's layout and can be written as a JSON record.
/// </summary>
public sealed class MixerGroup
{
    /// <summary>This volume and everything below it is silence.</summary>
    public const float SilentDb = -144;

    private readonly IReadOnlyList<MixerGroup> groups = [];
    private float volumeDb;
    private float gain = 1;

    public required string Name { get; init; }

    /// <summary>The name under which <see cref="SetParameter"/> reaches the volume from the root; none when null.</summary>
    public string? Parameter { get; init; }

    /// <summary>The group's own volume in decibels; 0 leaves sounds as they are, more makes them louder.</summary>
    public float VolumeDb
    {
        get => volumeDb;
        set
        {
            volumeDb = value;
            gain = value <= SilentDb ? 0 : MathF.Pow(10, value / 20);
        }
    }

    [JsonIgnore]
    public MixerGroup? Parent { get; private set; }

    public IReadOnlyList<MixerGroup> Groups
    {
        get => groups;
        init
        {
            groups = value;
            foreach (MixerGroup group in value)
                group.Parent = this;
        }
    }

    /// <summary>What the group makes of a sound's amplitude, together with all groups above it.</summary>
    internal float TotalGain => gain * (Parent?.TotalGain ?? 1);

    /// <summary>The first group of that name, from this one down.</summary>
    public MixerGroup? Find(string name) => All().FirstOrDefault(group => group.Name == name);

    /// <summary>Sets the volume, in decibels, that a group in this tree offers under that name; false when none does.</summary>
    public bool SetParameter(string parameter, float decibels)
    {
        if (FindParameter(parameter) is not { } group)
            return false;

        group.VolumeDb = decibels;
        return true;
    }

    /// <summary>The volume in decibels that a group in this tree offers under that name; null when none does.</summary>
    public float? GetParameter(string parameter) => FindParameter(parameter)?.VolumeDb;

    private MixerGroup? FindParameter(string parameter) => All().FirstOrDefault(group => group.Parameter == parameter);

    private IEnumerable<MixerGroup> All() => groups.SelectMany(group => group.All()).Prepend(this);
}
