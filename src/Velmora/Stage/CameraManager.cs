using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Effects;
using Velmora.Engine.Tweens;

namespace Velmora.Stage;

/// <summary>The cameras that draw the stage, and what the story does to their pictures.</summary>
public sealed class CameraManager : SingletonComponent<CameraManager>
{
    public enum CameraType
    {
        BACKGROUND,
        CHARACTER,
        FOREGROUND,
        OVERALL,
    }

    public enum EffectType
    {
        NORMAL,
        GRAY,
        SEPIA,
    }

    public enum CameraMode
    {
        /// <summary>Each layer's own camera draws it.</summary>
        INDIVIDUAL,

        /// <summary>One camera draws the whole stage.</summary>
        OVERALL,
    }

    /// <summary>Which way a quake shakes.</summary>
    public enum Orientation
    {
        /// <summary>Up and down.</summary>
        PORTRAIT,

        /// <summary>To both sides.</summary>
        HORIZONTAL,
    }

    public Camera? BackgroundCamera { get; set; }

    public Camera? CharacterCamera { get; set; }

    public Camera? ForegroundCamera { get; set; }

    /// <summary>Draws everything while the others are off.</summary>
    public Camera? OverallCamera { get; set; }

    /// <summary>The camera that draws the layers of a type; none for <see cref="CameraType.OVERALL"/>.</summary>
    public Camera? GetCamera(CameraType type) => type is CameraType.OVERALL ? null : FindCamera(type);

    /// <summary>The drawing layer of a camera's things.</summary>
    public int GetCameraLayer(CameraType type) => GetCamera(type)?.SceneObject.Layer ?? 1;

    public void CameraOn(CameraType type) => Switch(type, isOn: true);

    public void CameraOff(CameraType type) => Switch(type, isOn: false);

    public void SwitchCameraMode(CameraMode mode)
    {
        bool isOverall = mode is CameraMode.OVERALL;
        Switch(CameraType.CHARACTER, !isOverall);
        Switch(CameraType.BACKGROUND, !isOverall);
        Switch(CameraType.FOREGROUND, !isOverall);
        Switch(CameraType.OVERALL, isOverall);
    }

    /// <summary>Treats a camera's picture, alone or beside the effects that are on; <see cref="EffectType.NORMAL"/> ends all.</summary>
    public void EffectOn(CameraType type, EffectType effect, bool exclusive)
    {
        if (effect is EffectType.NORMAL)
        {
            AllEffectOff(type);
            return;
        }

        foreach (CameraEffect component in EffectsOf(type))
        {
            bool isChosen = effect is EffectType.GRAY ? component is GreyscaleEffect : component is SepiaEffect;
            if (isChosen || exclusive)
                component.Enabled = isChosen;
        }
    }

    public void AllEffectOff(CameraType type)
    {
        foreach (CameraEffect component in EffectsOf(type))
            component.Enabled = false;
    }

    /// <summary>Shakes the background by up to an amount, ever less.</summary>
    public void Quake(float time, Orientation orientation, float amount)
    {
        Vector3 direction = orientation is Orientation.PORTRAIT ? Vector3.UnitY : Vector3.UnitX;
        if (BackgroundCamera.Alive() is { } camera)
            Tween.Shake(camera.SceneObject, direction * amount, time);
    }

    /// <summary>Lets a camera's picture appear bit by bit, where the rule is dark first.</summary>
    public void RuleFade(CameraType type, Texture rule, float time) =>
        GetCamera(type)?.SceneObject.GetComponent<RuleFader>()?.Fade(rule, time);

    protected override void OnWake()
    {
        if (ClaimInstance() && SceneObject.GetComponent<Camera>() is null)
            AddBackdrop();
    }

    /// <summary>Before all others, a camera that sees nothing leaves black where the stage has nothing to show.</summary>
    private void AddBackdrop()
    {
        Camera backdrop = SceneObject.AddComponent<Camera>();
        backdrop.Depth = -100;
        backdrop.ClearColor = Color.Black;
        backdrop.LayerMask = 0;
    }

    private void Switch(CameraType type, bool isOn)
    {
        if (FindCamera(type) is { } camera)
            camera.Enabled = isOn;
    }

    private IEnumerable<CameraEffect> EffectsOf(CameraType type) => GetCamera(type)?.SceneObject.GetComponents<CameraEffect>() ?? [];

    private Camera? FindCamera(CameraType type) => type switch
    {
        CameraType.BACKGROUND => BackgroundCamera.Alive(),
        CameraType.CHARACTER => CharacterCamera.Alive(),
        CameraType.FOREGROUND => ForegroundCamera.Alive(),
        CameraType.OVERALL => OverallCamera.Alive(),
        _ => null,
    };
}
