using Velmora.Data.Resources;

namespace Velmora.Stage.Animations;

/// <summary>The curve animations of a story by their names.</summary>
public sealed class CurveAnimationCache : ResourceCache<CurveAnimation>
{
    private int maxCount;

    /// <summary>Limits the number of animations; below 1 there is no limit.</summary>
    public void SetMaxCount(int count)
    {
        maxCount = count;
        Trim();
    }

    protected override bool IsFull() => maxCount >= 1 && Kept.Count >= maxCount;

    protected override CurveAnimation? TryLoad(string name)
    {
        if (ResourceProvider.LoadText(name) is not { Length: > 0 } text)
            return null;

        var animation = new CurveAnimation();
        return animation.LoadXML(text) ? animation : null;
    }
}
