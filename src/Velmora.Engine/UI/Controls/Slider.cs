using Velmora.Engine.Objects;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.Controls;

/// <summary>Lets the player choose a number between two others.</summary>
public class Slider : Track
{
    private float chosen;

    public float Min { get; set => Change(ref field, value); }

    public float Max { get; set => Change(ref field, value); } = 1;

    public float Value
    {
        get => Math.Clamp(chosen, Min, Math.Max(Min, Max));
        set => Change(ref chosen, value);
    }

    /// <summary>What is stretched from the smallest value to the chosen one.</summary>
    public LayoutTransform? Fill { get; set; }

    /// <summary>Raised whenever the value really changed, by the player or from code.</summary>
    public BoundEvent<float> Changed { get; } = new();

    private protected override float Place
    {
        get => Max > Min ? (Value - Min) / (Max - Min) : 0;
        set => Value = float.Lerp(Min, Max, value);
    }

    private protected override void ShowPlace()
    {
        base.ShowPlace();
        Stretch(Fill, 0, Place);
    }

    private void Change(ref float field, float value)
    {
        float before = Value;
        field = value;
        ShowPlace();
        if (Value != before)
            Changed.Raise(Value);
    }
}
