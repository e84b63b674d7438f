using Velmora.Data.Resources;

namespace Velmora.Stage.Animations;

/// <summary>The curve animations of a story by their names.</summary>
public sealed class CurveAnimationCache : ResourceCache<CurveAnimation>
{
    protected override CurveAnimation? TryLoad(string name)
    {
        if (ResourceProvider.LoadText(name) is not { Length: > 0 } text)
            return null;

        var animation = new CurveAnimation();
        return animation.LoadXML(text, name) ? animation : null;
    }

    protected override string ExplainFailure(string name) =>
        ResourceProvider.Has(name) ? "has no curves: these begin with <animation loop=\"false\">." : "is missing.";
}
