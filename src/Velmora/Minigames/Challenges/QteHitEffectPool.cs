using System.Numerics;

namespace Velmora.Minigames.Challenges;

/// <summary>Keeps flashes for the next taps, so that fast tapping makes no objects.</summary>
internal sealed class QteHitEffectPool
{
    private readonly Queue<QTEHitEffect> idleEffects;
    private readonly QTEHitEffect template;
    private readonly int poolCount;

    /// <param name="poolCount">Made at once, and the most that are kept.</param>
    /// <param name="template">What they are copied from.</param>
    public QteHitEffectPool(int poolCount, QTEHitEffect template)
    {
        this.poolCount = poolCount;
        this.template = template;
        template.SceneObject.IsActive = false;
        idleEffects = new(Enumerable.Range(0, poolCount).Select(_ => CreateEffect()));
    }

    public void Show(Vector2 place)
    {
        QTEHitEffect effect = idleEffects.TryDequeue(out QTEHitEffect? idle) ? idle : CreateEffect();
        effect.SetupAndShow(place, () => Return(effect));
    }

    private QTEHitEffect CreateEffect() => template.SceneObject.Clone(template.SceneObject.Parent).GetComponent<QTEHitEffect>()!;

    private void Return(QTEHitEffect effect)
    {
        if (idleEffects.Count < poolCount)
            idleEffects.Enqueue(effect);
        else
            effect.SceneObject.Destroy();
    }
}
