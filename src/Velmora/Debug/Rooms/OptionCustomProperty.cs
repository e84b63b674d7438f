using Velmora.Multiplayer.Rooms;
using Velmora.Wire;

namespace Velmora.Debug.Rooms;

/// <summary>A property of a room that is one of a few options. Its place among them travels.</summary>
public sealed class OptionCustomProperty<T>(CustomPropertiesBase container, string key, string friendlyKey, int defaultIndex, T[] options)
{
    public string Key => key;

    public string FriendlyKey => friendlyKey;

    public int DefaultIndex => defaultIndex;

    public IReadOnlyList<T> Options => options;

    /// <summary>The place that the service has told; -1 before that.</summary>
    public int GetIndex() => container.GetConfirmedValue(key) is { } value && value.TryRead(out int index) ? index : -1;

    /// <summary>The option that both players see.</summary>
    public T GetValue() => options[IsOption(GetIndex()) ? GetIndex() : defaultIndex];

    /// <summary>Has another option told to everybody. False where there is none, or it holds already.</summary>
    public bool SetIndex(int index)
    {
        if (!IsOption(index) || index == GetIndex())
            return false;

        container.ChangedCustomProperties[key] = WireValue.Of(index);
        return true;
    }

    /// <summary>Goes on to the next option, and from the last to the first.</summary>
    public void SetNext()
    {
        if (GetIndex() is >= 0 and var index)
            SetIndex((index + 1) % options.Length);
    }

    private bool IsOption(int index) => index >= 0 && index < options.Length;
}
