using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;

namespace Velmora.Engine.Drawing;

/// <summary>Shows something at the place of its object to the cameras that draw the object's layer.</summary>
public abstract class Renderer : Component
{
    private Material material = Material.Sprite;
    private Material? own;

    public Color Color { get; set; } = Color.White;

    /// <summary>
    /// What it is drawn with; others may share it, so changes go through <see cref="OwnMaterial"/>.
    /// Setting a material drops the own copy.
    /// </summary>
    public Material Material
    {
        get => own ?? material;
        set
        {
            material = value;
            own = null;
        }
    }

    /// <summary>The renderer's own copy of its material, made when first asked for.</summary>
    public Material OwnMaterial => own ??= material.Copy();

    /// <summary>The rectangle that it fills in its object's own space.</summary>
    public abstract Rect Bounds { get; }

    /// <summary>The upright rectangle that holds it in the world.</summary>
    public Rect WorldBounds => Bounds.Transform(Transform.WorldMatrix);

    /// <summary>True while <see cref="SceneRenderer"/> knows of it.</summary>
    internal bool IsListed { get; set; }

    /// <summary>Adds what is to be seen now.</summary>
    protected internal abstract void Draw(DrawList list);

    protected override void OnEnabled() => SceneRenderer.Add(this);
}
