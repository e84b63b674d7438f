using Velmora.Multiplayer.Rooms.Values;

namespace Velmora.Multiplayer.Rooms;

/// <summary>One value that a player tells the others in an event of its own.</summary>
public abstract class PlayerValue(RoomEventCode code)
{
    public RoomEventCode Code => code;

    /// <summary>True once the latest value is on its way. Whether it arrived shows only in what the partner does.</summary>
    public abstract bool IsSent { get; }

    public abstract void MarkSent();

    /// <summary>Has the value sent again, for somebody who came back.</summary>
    public abstract void Repeat();

    public abstract EventContent Write();

    /// <summary>Takes over what the player said.</summary>
    /// <exception cref="FormatException">It lacks something, or says what cannot be; nothing has changed.</exception>
    public abstract void Read(EventContent content);
}

/// <summary>A value of which only the latest counts.</summary>
/// <param name="code">The event that brings it.</param>
/// <param name="initial">What holds until the player says something. Where that is nothing, nothing is sent.</param>
/// <param name="write">What the event says.</param>
/// <param name="read">The value that an event brings.</param>
public sealed class PlayerValue<T>(RoomEventCode code, T initial, Func<T, EventContent> write, Func<EventContent, T> read)
    : PlayerValue(code)
{
    private bool isSent = initial is null;

    public T Value { get; private set; } = initial;

    public override bool IsSent => isSent;

    /// <summary>True for news, which would be wrong to tell twice.</summary>
    public bool IsToldOnce { get; init; }

    /// <summary>Sets the own value and has it sent, also when it is the same again.</summary>
    public void Set(T value)
    {
        Value = value;
        isSent = value is null;
    }

    public override void MarkSent() => isSent = true;

    public override void Repeat() => isSent = Value is null || (IsToldOnce && isSent);

    public override EventContent Write() => write(Value);

    public override void Read(EventContent content) => Value = read(content);

    public override string ToString() => $"{Value}";
}
