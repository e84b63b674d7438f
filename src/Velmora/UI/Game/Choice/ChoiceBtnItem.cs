using System.Collections;
using System.Numerics;
using Velmora.Core.Constants;
using Velmora.Debug.Preview;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tasks;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Scenario.Commands.Blocks;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Choice;

/// <summary>One option of a choice. It says when it is tapped; whoever shows it decides what comes of that.</summary>
public class ChoiceBtnItem : HXUIBase
{
    public const string PARAM_CHOICE = "ChoiceParam";

    /// <summary>Seconds in which a tap that was meant for the text before does nothing.</summary>
    private const float LockTime = 0.5f;

    private Tween? pulse;
    private bool isByPartner;
    private Color ownColor;

    /// <summary>The light on an option that is taken, by whomever.</summary>
    public Color TakenColor { get; set; }

    public Button? ChoiceBtn { get; set; }

    /// <summary>Stands in the button's place while the option cannot be taken.</summary>
    public SceneObject? ChoiceOff { get; set; }

    public Label? ChoiceText { get; set; }

    /// <summary>The text of the option that cannot be taken.</summary>
    public Label? OffText { get; set; }

    /// <summary>True once the button has arrived.</summary>
    public bool IsFinishAnim { get; private set; }

    public ChoiceCommand Option => Param.ChoiceCommand;

    public int CommandId => Option.Id;

    protected ChoiceParam Param { get; private set; } = null!;

    /// <summary>Whether the player may know what the option says.</summary>
    protected virtual bool ShowsText => true;

    /// <summary>What lights up when the option is taken.</summary>
    protected virtual Graphic Face => ChoiceBtn!.Target ?? ChoiceBtn.SceneObject.GetComponent<Graphic>()!;

    public override void Init()
    {
        Param = GetParameter<ChoiceParam>(PARAM_CHOICE) ?? throw new InvalidOperationException($"{this} needs an option.");
        ChoiceBtn!.Click.Add(OnClickButton);
        ownColor = Face.Color;
        ActivateChoice(!Param.IsOff);
        SetInteractable(false);
        SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = 0;
    }

    public override void ExecuteAfterOneFrame()
    {
        if (ShowsText)
            SetChoiceText(GameManager.ReplaceTextTags(Param.ChoiceCommand.Text));

        StartTask(Arrive());
    }

    /// <summary>Shows the option as one that can be taken, or not.</summary>
    public virtual void ActivateChoice(bool isActive)
    {
        ChoiceBtn!.SceneObject.IsActive = isActive;
        if (ChoiceOff is not null)
            ChoiceOff.IsActive = !isActive;
    }

    public void SetInteractable(bool isInteractable) => ChoiceBtn!.Interactable = isInteractable;

    public void SetChoiceText(string text)
    {
        ChoiceText.SetText(text);
        OffText.SetText(text);
    }

    /// <summary>The partner took this option for both.</summary>
    public void OnChoiceByPartner()
    {
        isByPartner = true;
        ActivateChoice(true);
        SetInteractable(false);
        Pulse();
    }

    /// <summary>Lights the button up, and lets the light swell and fade until the choice is settled.</summary>
    public void Pulse()
    {
        pulse?.Stop();
        pulse = Tween.Value(SceneObject, 0, 1, 1, part => Face.Color = Color.Lerp(TakenColor, ownColor, MathF.Min(part, 1 - part)), Pulse, ease: Ease.Linear);
    }

    public void EndPulse()
    {
        pulse?.Stop();
        Face.Color = ownColor;
    }

    private IEnumerator Arrive()
    {
        CanvasGroup group = SceneObject.GetOrAddComponent<CanvasGroup>();
        double unlockTime = Clock.Time + LockTime;
        yield return Wait.Seconds(Param.Delay);

        Tween.Value(SceneObject, 0, 1, 0.08f, alpha => group.Alpha = alpha);
        yield return Tween.ScaleFrom(SceneObject, new Vector3(0.8f, 0.8f, 1), 0.25f, ease: Ease.OutBack);

        while (Clock.Time < unlockTime)
            yield return null;

        IsFinishAnim = true;
        SetInteractable(!Param.IsOff && !isByPartner);
    }

    private void OnClickButton()
    {
        if (!EditorInteractManager.IsInPreviewMode)
            Param.OnTapped(this);
    }

    /// <summary>What the page tells a button.</summary>
    public sealed record ChoiceParam
    {
        public required ChoiceCommand ChoiceCommand { get; init; }

        /// <summary>Who answers.</summary>
        public required PlayType AnswerType { get; init; }

        /// <summary>Seconds before the button arrives.</summary>
        public float Delay { get; init; }

        /// <summary>The option was taken before.</summary>
        public bool IsSelected { get; init; }

        /// <summary>Hears that the player would like the option, whatever it costs.</summary>
        public required Action<ChoiceBtnItem> OnTapped { get; init; }

        /// <summary>The player only watches, or has been here.</summary>
        public bool IsOff => IsSelected || AnswerType is PlayType.Viewer;
    }
}
