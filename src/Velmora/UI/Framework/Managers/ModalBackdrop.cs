using Velmora.Engine.Drawing.Effects;
using Velmora.Engine.Tweens;

namespace Velmora.UI.Framework.Managers;

/// <summary>
/// Stands on the camera of the interface beside a blur and an overlay, and brings them over all that is behind the front
/// dialog. As strong as the template made them, they come and go softly.
/// </summary>
public sealed class ModalBackdrop : Component
{
    private const string FadeName = "backdrop";

    private BlurEffect? blur;
    private OverlayEffect? overlay;
    private float fullRadius;
    private float fullAlpha;
    private float strength;

    public void Show(HXUIBase.OverlayMode mode)
    {
        if (blur is null || overlay is null)
            return;

        Tween.Stop(SceneObject, FadeName);
        if (mode is HXUIBase.OverlayMode.NONE)
        {
            Tween.Value(SceneObject, strength, 0, 0.15f, SetStrength, SwitchOff, FadeName, ease: Ease.OutQuad);
            return;
        }

        blur.Enabled = mode is HXUIBase.OverlayMode.BLUR or HXUIBase.OverlayMode.GRAY_BLUR;
        overlay.Enabled = mode is HXUIBase.OverlayMode.GRAY or HXUIBase.OverlayMode.GRAY_BLUR;
        Tween.Value(SceneObject, strength, 1, 0.25f, SetStrength, name: FadeName, ease: Ease.OutQuad);
    }

    protected override void OnWake()
    {
        blur = SceneObject.GetComponent<BlurEffect>();
        overlay = SceneObject.GetComponent<OverlayEffect>();
        fullRadius = blur?.Radius ?? 0;
        fullAlpha = overlay?.Color.A ?? 0;
        SwitchOff();
    }

    private void SetStrength(float value)
    {
        strength = value;
        blur!.Radius = fullRadius * value;
        overlay!.Color = overlay.Color.WithAlpha(fullAlpha * value);
    }

    private void SwitchOff()
    {
        if (blur is not null)
            blur.Enabled = false;

        if (overlay is not null)
            overlay.Enabled = false;
    }
}
