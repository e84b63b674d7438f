using System.Numerics;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework;

/// <summary>A dialog. What lies behind it takes no input. It is made for one showing and gone after it.</summary>
public class HXUIModal : HXUIBase
{
    /// <summary>How the dialog arrives and leaves. Its template sets it.</summary>
    public EffectType effectType;

    private Vector3 storedScale = Vector3.One;
    private bool isHiding;
    private bool isFinished;

    public enum EffectType
    {
        NONE = 0,
        FADE = 1,
        BOUNCE = 2,
    }

    /// <summary>Whether the open dialogs behind this one vanish meanwhile.</summary>
    public bool HideOtherModals { get; set; } = true;

    /// <summary>True from the moment the dialog begins to leave: nothing on it reacts any more.</summary>
    public bool IsClosing { get; private set; }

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
        if (isHiding)
            return;

        isHiding = true;
        BeginClosing();
        if (effectType is EffectType.NONE || !SceneObject.IsActiveInTree)
            Finish();
        else
            PlayEffect(isOpening: false, HideImmediately);
    }

    public override void HideImmediately()
    {
        SceneObject.IsActive = false;
        Finish();
    }

    /// <summary>Takes the answer of the first button: false when the dialog is leaving already. Whoever asks then hides it.</summary>
    public bool BeginClosing()
    {
        if (IsClosing)
            return false;

        IsClosing = true;
        SceneObject.GetOrAddComponent<CanvasGroup>().Interactable = false;
        return true;
    }

    /// <summary>Callbacks may close all dialogs, this one among them; its end comes only once. It goes even when they fail.</summary>
    private void Finish()
    {
        if (isFinished)
            return;

        isFinished = true;
        BeginClosing();
        try
        {
            OnFinal();
        }
        finally
        {
            LeaveTable?.Invoke();
            SceneObject.Destroy();
        }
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
