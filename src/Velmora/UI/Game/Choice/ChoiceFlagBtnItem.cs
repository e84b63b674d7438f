using Velmora.Engine.UI.Events;

namespace Velmora.UI.Game.Choice;

/// <summary>An option that is open only where the story went a certain way. Until then it does not even say what it is.</summary>
public sealed class ChoiceFlagBtnItem : ChoiceBtnItem
{
    private bool isOpen;

    /// <summary>The lock beside the option, while it is closed and while it is open.</summary>
    public SceneObject? ClosedMark { get; set; }

    public SceneObject? OpenMark { get; set; }

    /// <summary>The player taps the lock.</summary>
    public BoundEvent OnClickFlag { get; } = new();

    protected override bool ShowsText => isOpen;

    public override void Init()
    {
        base.Init();
        isOpen = GameManager.Instance.GetScenarioFlag(Param.ChoiceCommand.FlagName);
        ClosedMark!.IsActive = !isOpen;
        OpenMark!.IsActive = isOpen;
        if (!Param.IsOff)
            ActivateChoice(isOpen);
    }

    public void OnFlag() => OnClickFlag.Raise();
}
