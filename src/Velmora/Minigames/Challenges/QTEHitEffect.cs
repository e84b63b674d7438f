using System.Numerics;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;

namespace Velmora.Minigames.Challenges;

/// <summary>A short flash where a tap has hit.</summary>
public sealed class QTEHitEffect : Component
{
    private const float Duration = 0.1f;

    public CanvasGroup? ImageHit { get; set; }

    /// <summary>Shows the flash at a point of the parent, and tells when it has gone out.</summary>
    public void SetupAndShow(Vector2 place, Action onComplete)
    {
        Transform.LocalPosition = new Vector3(place, 0);
        SceneObject.IsActive = true;
        Tween.Value(SceneObject, 1, 0, Duration, ShowPart, End, ease: Ease.Linear);

        void ShowPart(float left)
        {
            ImageHit!.Alpha = left;
            ImageHit.Transform.LocalScale = new Vector3(new Vector2(1.2f - (0.5f * left)), 1);
        }

        void End()
        {
            SceneObject.IsActive = false;
            onComplete();
        }
    }
}
