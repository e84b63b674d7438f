using System.Collections;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Motion;

namespace Velmora.UI.Game.Screens;

/// <summary>
/// Covers the whole screen with a colour. One fade runs at a time: a new one ends the one before, whose caller is told as if it
/// had come to its end.
/// </summary>
public class FadeScreenUI : HXUIGameWindow
{
    private readonly SingleFade fade = new();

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

    public ChapterNameItem? ChapterName { get; set; }

    public override void Init() => Show(false);

    public virtual void Fade(FadeType type, float seconds, Action? onFinish, FadeColor color) =>
        Fade(type, seconds, onFinish, color is FadeColor.BLACK ? Color.Black : Color.White);

    public void Fade(FadeType type, float seconds, Action? onFinish, Color color)
    {
        // A screen that is dark already does not clear first.
        float covered = Cover!.SceneObject.IsActive ? Cover.Color.A : 0;
        Begin(color);
        (float from, float to) = type is FadeType.IN ? (1, 0) : (covered, 1);
        fade.Start(SceneObject, from, to, seconds * Math.Abs(to - from), SetAlpha, () => Finish(type is FadeType.OUT, onFinish));
    }

    /// <summary>Clears a screen that a script left covered.</summary>
    public void Clear(float seconds)
    {
        if (Cover!.SceneObject.IsActive)
            Fade(FadeType.IN, seconds, onFinish: null, Cover.Color);
    }

    /// <summary>Lets the colour flare up for a moment.</summary>
    public virtual void Flash(float r, float g, float b, Action? onFinish)
    {
        Log.Info($"flash {r} {g} {b}");
        Begin(new Color(r, g, b));
        fade.Start(SceneObject, 0, 1, 0.15f, SetAlpha, FlareDown);

        void FlareDown() => fade.Start(SceneObject, 1, 0, 0.2f, SetAlpha, () => Finish(isCovered: false, onFinish));
    }

    /// <summary>The same in white.</summary>
    public void Flash(Action? onFinish) => Flash(1, 1, 1, onFinish);

    /// <summary>A fade that a task can wait for; one that takes its place meanwhile is waited for too.</summary>
    public IEnumerator FadeTask(FadeType type, float seconds, Color color)
    {
        Fade(type, seconds, onFinish: null, color);
        do
            yield return null;
        while (fade.IsRunning);
    }

    private void Begin(Color color)
    {
        fade.End();
        Cover!.Color = color;
        Show(true);
    }

    private void Finish(bool isCovered, Action? onFinish)
    {
        Show(isCovered);
        onFinish?.Invoke();
    }

    private void Show(bool isShown) => Cover!.SceneObject.IsActive = isShown;

    private void SetAlpha(float alpha) => Cover!.Color = Cover.Color.WithAlpha(alpha);
}
