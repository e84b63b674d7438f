using Velmora.Engine.Tweens;

namespace Velmora.UI.Framework.Motion;

/// <summary>
/// A fade of which one runs at a time: a new one ends the one before, whose caller is told as if it had come to its end.
/// </summary>
internal sealed class SingleFade
{
    private Tween? running;
    private Action? onEnd;

    public bool IsRunning => running is { IsDone: false };

    public void Start(SceneObject owner, float from, float to, float seconds, Action<float> setAlpha, Action? onFinish)
    {
        End();
        onEnd = onFinish;
        running = Tween.Value(owner, from, to, seconds, setAlpha, Finish);
    }

    /// <summary>Whoever is told may start a fade in turn; that one ends too.</summary>
    public void End()
    {
        while (IsRunning)
        {
            running!.Stop();
            Finish();
        }
    }

    private void Finish()
    {
        (Action? ended, onEnd) = (onEnd, null);
        ended?.Invoke();
    }
}
