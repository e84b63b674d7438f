using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Templates;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets.Gestures;

/// <summary>Lets sparks fly wherever the player touches the screen.</summary>
public sealed class TouchParticles : Component
{
    /// <summary>The sparks fly on its plane, drawn by its camera.</summary>
    public Canvas? MyCanvas { get; set; }

    /// <summary>The sparks: a template with a <see cref="ParticleBurst"/> on its first object.</summary>
    public Template? ParticlesAsset { get; set; }

    protected override void OnFrame()
    {
        if (!Input.WasButtonPressed(0)
            || ParticlesAsset is null
            || MyCanvas.Alive()?.Layout is not { } plane
            || plane.ScreenToLocal(Input.PointerPosition) is not { } point)
            return;

        SceneObject sparks = ParticlesAsset.Instantiate();
        sparks.Transform.Position = plane.ToWorld(new Vector3(point, 0));
        sparks.Destroy(sparks.GetComponent<ParticleBurst>()?.StartLifetime ?? 0);
    }
}
