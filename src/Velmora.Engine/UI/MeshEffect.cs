using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>Changes the triangles of the graphic on the same object whenever they are made anew.</summary>
public abstract class MeshEffect : Component
{
    protected internal abstract void ChangeMesh(Mesh mesh);

    protected override void OnEnabled() => SceneObject.GetComponent<Graphic>()?.MeshChanged();

    protected override void OnDisabled() => SceneObject.GetComponent<Graphic>()?.MeshChanged();
}
