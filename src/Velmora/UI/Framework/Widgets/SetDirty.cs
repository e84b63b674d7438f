using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>Has a graphic made anew every frame, for effects on it that move.</summary>
public sealed class SetDirty : Component
{
    /// <summary>The graphic; when none is set, the one on the same object.</summary>
    public Graphic? Graphic { get; set; }

    protected override void OnFrame() => (Graphic.Alive() ?? SceneObject.GetComponent<Graphic>())?.MeshChanged();
}
