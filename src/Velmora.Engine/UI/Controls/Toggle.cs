using Velmora.Engine.Objects;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.Controls;

/// <summary>A control that each click turns on or off.</summary>
public class Toggle : Control, IPointerClick
{
    private ToggleGroup? group;
    private bool isChecked;

    /// <summary>Turning it on turns off the others of its group, which may refuse to be without one that is on.</summary>
    public bool IsChecked
    {
        get => isChecked;
        set
        {
            if (isChecked == value || (!value && Group?.Needs(this) == true))
                return;

            isChecked = value;
            ShowMark();
            if (value)
                Group?.TurnOthersOff(this);

            Changed.Raise(value);
        }
    }

    /// <summary>The group of which only one toggle is on.</summary>
    public ToggleGroup? Group
    {
        get => group.Alive();
        set
        {
            Group?.Remove(this);
            group = value;
            if (IsActiveAndEnabled)
                Group?.Add(this);
        }
    }

    /// <summary>What is to be seen only while the toggle is on.</summary>
    public SceneObject? Mark { get; set; }

    /// <summary>Raised whenever the toggle really changed, by the player or from code.</summary>
    public BoundEvent<bool> Changed { get; } = new();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsInteractable)
            IsChecked = !IsChecked;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowMark();
        Group?.Add(this);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Group?.Remove(this);
    }

    private void ShowMark()
    {
        if (Mark.Alive() is { } mark)
            mark.IsActive = isChecked;
    }
}
