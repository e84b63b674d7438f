using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.Controls;

/// <summary>Shows which part of something long is to be seen, and lets the player move it.</summary>
public class ScrollBar : Track
{
    /// <summary>The place of the part, from 0 at the bar's origin to 1.</summary>
    public float Value
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (field == value)
                return;

            field = value;
            ShowPlace();
            Changed.Raise(value);
        }
    }

    /// <summary>How large the part is, from 0 to 1.</summary>
    public float Size
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (field == value)
                return;

            field = value;
            ShowPlace();
        }
    } = 0.2f;

    /// <summary>Raised whenever the value really changed, by the player or from code.</summary>
    public BoundEvent<float> Changed { get; } = new();

    private protected override float Place
    {
        get => Value;
        set => Value = value;
    }

    private protected override float Length => Size;
}
