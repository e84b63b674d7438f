using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms;

/// <summary>
/// The properties of a room or of one of its players. A value counts only once the service has told it to everybody, the sender too.
/// </summary>
public class CustomPropertiesBase
{
    private readonly OrderedDictionary<string, WireValue> defaults = new(StringComparer.Ordinal);

    /// <summary>What was handed to the service and has not come back yet.</summary>
    private readonly Dictionary<string, WireValue> underway = new(StringComparer.Ordinal);

    /// <summary>What the service told last.</summary>
    public OrderedDictionary<string, WireValue> CustomProperties { get; } = new(StringComparer.Ordinal);

    /// <summary>What was set here and not handed to the service yet.</summary>
    public Dictionary<string, WireValue> ChangedCustomProperties { get; } = new(StringComparer.Ordinal);

    public bool HasChanges => ChangedCustomProperties.Count > 0;

    /// <summary>Every declared property with the value that it begins with.</summary>
    public IReadOnlyDictionary<string, WireValue> DefaultValues() => defaults;

    internal void Declare(string key, WireValue defaultValue) => defaults.Add(key, defaultValue);

    public bool ContainsKey(string key) => CustomProperties.ContainsKey(key);

    public WireValue? GetConfirmedValue(string key) => CustomProperties.GetValueOrDefault(key);

    public void SetConfirmedValue(string key, WireValue value)
    {
        CustomProperties[key] = value;
        if (underway.GetValueOrDefault(key)?.Equals(value) == true)
            underway.Remove(key);
    }

    /// <summary>The value that will hold once everything set here has come back.</summary>
    public WireValue? GetLatestValue(string key) =>
        ChangedCustomProperties.GetValueOrDefault(key) ?? underway.GetValueOrDefault(key) ?? GetConfirmedValue(key);

    /// <summary>Whether everything that was set for this key has come back.</summary>
    internal bool IsTold(string key) => !ChangedCustomProperties.ContainsKey(key) && !underway.ContainsKey(key);

    /// <summary>To be called once the changes were handed to the service.</summary>
    public void MarkSent()
    {
        foreach ((string key, WireValue value) in ChangedCustomProperties)
            underway[key] = value;

        ChangedCustomProperties.Clear();
    }

    /// <summary>Has what a broken line swallowed sent again.</summary>
    public void Repeat()
    {
        foreach ((string key, WireValue value) in underway)
            ChangedCustomProperties.TryAdd(key, value);

        underway.Clear();
    }

    /// <summary>A line for each of these; only one as long as the service has told nothing.</summary>
    protected string Describe(string indent, params object[] properties) => string.Concat(
        (CustomProperties.Count == 0 ? ["(Empty custom properties)"] : properties).Select(line => $"{indent}{line}{Environment.NewLine}"));
}
