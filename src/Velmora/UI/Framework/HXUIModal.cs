using System.Numerics;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.UI.Dialogs;

namespace Velmora.UI.Framework;

/// <summary>A dialog. What lies behind it takes no input. It is made for one showing and gone after it.</summary>
public class HXUIModal : HXUIBase
{
    /// <summary>How the dialog arrives and leaves. Its template sets it.</summary>
    public EffectType effectType;

    private Vector3 storedScale = Vector3.One;
    private Step step;
    private Action? answer;

    public enum EffectType
    {
        NONE = 0,
        FADE = 1,
        BOUNCE = 2,
    }

    /// <summary>How far the dialog is on its way; there is no way back.</summary>
    private enum Step
    {
        Open,

        /// <summary>A button was pressed, and the frame may play the dialog's end.</summary>
        Closing,

        /// <summary>The dialog's own effect takes it away.</summary>
        Hiding,

        Gone,
    }

    /// <summary>Whether the open dialogs behind this one vanish meanwhile.</summary>
    public bool HideOtherModals { get; set; } = true;

    /// <summary>
    /// The player has opened the dialog beside what two do together. It goes by itself when the partner is there or the time begins to
    /// run, and gives no answer.
    /// </summary>
    public bool GivesWay { get; set; }

    /// <summary>Something waits until the player has closed the dialog.</summary>
    public bool IsAwaited { get; set; }

    /// <summary>
    /// The dialog only says that the game waits, and whoever shows it hides it. What it waits for may wait for the player in its turn, so
    /// it comes behind a dialog that <see cref="IsAwaited"/>.
    /// </summary>
    public virtual bool IsSign => false;

    /// <summary>True from the moment the dialog begins to leave: nothing on it reacts any more.</summary>
    public bool IsClosing => step > Step.Open;

    /// <summary>The player has pressed something that ends the dialog, and what that does comes when the dialog has gone.</summary>
    public bool IsAnswering => answer is not null;

    public override void Initialize(UIParameters? parameters, Action<UIParameters>? onResult)
    {
        base.Initialize(parameters, onResult);
        storedScale = Transform.LocalScale;
    }

    public override void Open()
    {
        base.Open();
        if (effectType is EffectType.NONE)
            OnOpen();
        else
            PlayEffect(isOpening: true, OnOpen);
    }

    public override void Hide()
    {
        if (!Advance(Step.Hiding))
            return;

        if (effectType is EffectType.NONE || IsCovered || !SceneObject.IsActiveInTree)
            Finish();
        else
            PlayEffect(isOpening: false, HideImmediately);
    }

    public override void HideImmediately()
    {
        SceneObject.IsActive = false;
        Finish();
    }

    /// <summary>
    /// What a button does that ends the dialog: the dialog leaves as its frame has it, and the answer is given when it has gone.
    /// Only the first button counts.
    /// </summary>
    public void Close(Action? answer = null)
    {
        if (!Advance(Step.Closing))
            return;

        this.answer = answer;
        if (!IsCovered && SceneObject.GetComponentBelow<DialogItem>() is { } frame)
            frame.PlayOut();
        else
            Hide();
    }

    /// <summary>Callbacks may close all dialogs, this one among them; its end comes only once. It goes even when they fail.</summary>
    private void Finish()
    {
        if (!Advance(Step.Gone))
            return;

        try
        {
            answer?.Invoke();
            OnFinal();
        }
        finally
        {
            LeaveTable?.Invoke();
            SceneObject.Destroy();
        }
    }

    /// <summary>False when the dialog is there already, or further.</summary>
    private bool Advance(Step next)
    {
        if (step >= next)
            return false;

        step = next;
        SceneObject.GetOrAddComponent<CanvasGroup>().Interactable = false;
        return true;
    }

    private void PlayEffect(bool isOpening, Action onEnd)
    {
        const string Name = "modalEffect";
        (float from, float to) = isOpening ? (0, 1) : (1, 0);
        CanvasGroup group = SceneObject.GetOrAddComponent<CanvasGroup>();
        Tween.Stop(SceneObject, Name);

        if (effectType is EffectType.FADE)
        {
            Tween.Value(SceneObject, from, to, 0.3f, alpha => group.Alpha = alpha, onEnd, Name);
            return;
        }

        // On its way out the overshoot would turn the dialog inside out.
        group.Alpha = 1;
        Tween.Value(
            SceneObject, from, to, 0.23f, size => Transform.LocalScale = storedScale * Math.Max(0, size), onEnd, Name, ease: Ease.OutBack);
    }
}
