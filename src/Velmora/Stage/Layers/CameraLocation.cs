using System.Numerics;

namespace Velmora.Stage.Layers;

/// <summary>
/// The place below which everything on the stage hangs. Moving it is how the stage's camera moves; each layer follows as far
/// as its influence says, which makes some seem further away than others.
/// </summary>
internal sealed class CameraLocation() : Location(parent: null)
{
    private readonly Dictionary<string, float> influences = new(StringComparer.Ordinal);

    /// <summary>To be said before anything stands on the layer.</summary>
    public void SetInfluence(string layer, float influence) => influences[layer] = influence;

    /// <summary>1 for a layer that is unknown, or none.</summary>
    public float GetInfluence(string? layer) => influences.GetValueOrDefault(layer ?? "", 1);

    /// <summary>Also brings the camera home and forgets the layers.</summary>
    public override void Clear()
    {
        base.Clear();
        influences.Clear();
        Position = Vector2.Zero;
        Scale = 1;
    }

    protected override Vector2 PositionOn(string layer) => Position * GetInfluence(layer);

    protected override Vector2 ScaleOn(string layer) => new(float.Lerp(1, Scale, Math.Clamp(GetInfluence(layer), 0, 1)));
}
