using Velmora.Engine.Animation;

namespace Velmora.Models.Motions;

/// <summary>A motion or a pose: curves for bones, morphs and the switches of chains, by their names.</summary>
public sealed class VmdMotion(string name)
{
    public string Name { get; } = name;

    internal Dictionary<string, BoneCurves> boneCurves { get; } = [];

    internal Dictionary<string, Curve> morphCurves { get; } = [];

    /// <summary>0 while the chain works, 1 while it is off.</summary>
    internal Dictionary<string, Curve> ikCurves { get; } = [];

    /// <summary>Makes a clip that plays the motion on a figure. What only one of them has is left out.</summary>
    public AnimationClip? CreateClip(Transform? root)
    {
        if (root is null)
            return null;

        var clip = new AnimationClip { Name = Name };
        foreach (SceneObject child in root.SceneObject.Children)
        {
            if (child.Name == "morphs")
                BindWeights(clip, child, morphCurves);
            else if (child.Name == "ikstate")
                BindWeights(clip, child, ikCurves);
            else
                BindCurves(clip, child, child.Name);
        }

        return clip;
    }

    private static void BindWeights(AnimationClip clip, SceneObject parent, Dictionary<string, Curve> curves)
    {
        foreach (SceneObject child in parent.Children)
        {
            if (curves.TryGetValue(child.Name, out Curve? curve))
                clip.Add($"{parent.Name}/{child.Name}", "localPosition.x", curve);
        }
    }

    private void BindCurves(AnimationClip clip, SceneObject node, string path)
    {
        if (boneCurves.TryGetValue(node.Name, out BoneCurves? bone))
        {
            foreach ((string property, Curve curve) in bone.Named)
                clip.Add(path, property, curve);
        }

        foreach (SceneObject child in node.Children)
            BindCurves(clip, child, $"{path}/{child.Name}");
    }

    /// <summary>How a bone leaves its place at rest: the way, and the angles in degrees.</summary>
    internal sealed record BoneCurves(Curve posX, Curve posY, Curve posZ, Curve rotX, Curve rotY, Curve rotZ)
    {
        public IEnumerable<(string Property, Curve Curve)> Named =>
        [
            ("localPosition.x", posX),
            ("localPosition.y", posY),
            ("localPosition.z", posZ),
            ("localEulerAngles.x", rotX),
            ("localEulerAngles.y", rotY),
            ("localEulerAngles.z", rotZ),
        ];
    }
}
