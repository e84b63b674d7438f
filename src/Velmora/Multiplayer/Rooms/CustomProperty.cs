using System.Globalization;
using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms;

/// <summary>One property of a room or a player.</summary>
public sealed class CustomProperty<T>
    where T : notnull
{
    private readonly CustomPropertiesBase customProperties;

    /// <param name="customProperties">What it belongs to.</param>
    /// <param name="key">How it is called on the line.</param>
    /// <param name="friendlyKey">How it is called for people.</param>
    /// <param name="defaultValue">What holds until the service tells a value.</param>
    public CustomProperty(CustomPropertiesBase customProperties, string key, string friendlyKey, T defaultValue)
    {
        this.customProperties = customProperties;
        Key = key;
        FriendlyKey = friendlyKey;
        DefaultValue = defaultValue;
        customProperties.Declare(key, WireValue.Of(defaultValue));
    }

    public string Key { get; }

    public string FriendlyKey { get; }

    public T DefaultValue { get; }

    /// <summary>Everybody has heard what was set here. Somebody else may have set another value since.</summary>
    public bool IsTold => customProperties.IsTold(Key);

    /// <summary>What both players see. A value that cannot be one of this property counts as none.</summary>
    public T GetValue() => Read(customProperties.GetConfirmedValue(Key));

    /// <summary>Has a new value told to everybody. False when it is the latest one already.</summary>
    public bool SetValue(T value)
    {
        if (EqualityComparer<T>.Default.Equals(Read(customProperties.GetLatestValue(Key)), value))
            return false;

        customProperties.ChangedCustomProperties[Key] = WireValue.Of(value);
        return true;
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{FriendlyKey} => {GetValue()}");

    private T Read(WireValue? value) => value is not null && value.TryRead(out T? found) ? found : DefaultValue;
}
