using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;

namespace Velmora.Engine.Drawing.Solids;

/// <summary>Shows a solid to the cameras that have a field of view.</summary>
public sealed class SolidRenderer : Component
{
    public SolidMesh? Mesh { get; set; }

    /// <summary>A material for each part of the mesh; parts without one are not drawn.</summary>
    public IReadOnlyList<Material> Materials { get; set; } = [];

    internal void Draw(DrawList list)
    {
        for (int i = 0; Mesh is not null && i < Math.Min(Mesh.Parts.Count, Materials.Count); i++)
        {
            list.Solids.Add(new SolidItem
            {
                Source = this,
                Mesh = Mesh,
                Part = i,
                Matrix = Transform.WorldMatrix,
                Material = Materials[i],
            });
        }
    }

    protected override void OnEnabled() => SceneRenderer.Solids.Add(this);

    protected override void OnDisabled() => SceneRenderer.Solids.Remove(this);
}
