using System.Collections;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Screens;

/// <summary>
/// Covers the whole screen with a colour. One fade runs at a time: a new one ends the one before, whose caller is told as if it
/// had come to its end.
/// </summary>
public class FadeScreenUI : HXUIGameWindow
{
    private const string TweenName = "fade";

    private Action? onEnd;

    public enum FadeType
    {
        /// <summary>From covered to clear.</summary>
        IN = 0,

        /// <summary>From clear to covered.</summary>
        OUT = 1,
    }

    public enum FadeColor
    {
        WHITE = 0,
        BLACK = 1,
    }

    /// <summary>Fills the screen. It keeps no taps from the story, which goes on in the dark.</summary>
    public Image? Cover { get; set; }

    public override void Init() => Show(false);

    public virtual void Fade(FadeType type, float seconds, Action? onFinish, FadeColor color) =>
        Fade(type, seconds, onFinish, color is FadeColor.BLACK ? Color.Black : Color.White);

    public void Fade(FadeType type, float seconds, Action? onFinish, Color color)
    {
        // A screen that is dark already does not clear first.
        float covered = Cover!.SceneObject.IsActive ? Cover.Color.A : 0;
        Begin(color, onFinish);
        (float from, float to) = type is FadeType.IN ? (1, 0) : (covered, 1);
        Tween.Value(SceneObject, from, to, seconds * Math.Abs(to - from), SetAlpha, () => End(isCovered: type is FadeType.OUT), TweenName);
    }

    /// <summary>Lets the colour flare up for a moment.</summary>
    public virtual void Flash(float r, float g, float b, Action? onFinish)
    {
        Log.Info($"flash {r} {g} {b}");
        Begin(new Color(r, g, b), onFinish);
        Tween.Value(SceneObject, 0, 1, 0.15f, SetAlpha, FlareDown, TweenName);

        void FlareDown() => Tween.Value(SceneObject, 1, 0, 0.2f, SetAlpha, () => End(isCovered: false), TweenName);
    }

    /// <summary>A fade that a task can wait for.</summary>
    public IEnumerator FadeTask(FadeType type, float seconds, FadeColor color)
    {
        bool isFading = true;
        Fade(type, seconds, () => isFading = false, color);
        do
            yield return null;
        while (isFading);
    }

    private void Begin(Color color, Action? onFinish)
    {
        // Whoever is told may start a fade in turn; this one was asked for last.
        while (onEnd is not null)
            End(isCovered: false);

        Tween.Stop(SceneObject, TweenName);
        onEnd = onFinish ?? (static () => { });
        Cover!.Color = color;
        Show(true);
    }

    private void End(bool isCovered)
    {
        Tween.Stop(SceneObject, TweenName);
        Show(isCovered);
        Action? ended = onEnd;
        onEnd = null;
        ended?.Invoke();
    }

    private void Show(bool isShown) => Cover!.SceneObject.IsActive = isShown;

    private void SetAlpha(float alpha) => Cover!.Color = Cover.Color with { A = alpha };
}
