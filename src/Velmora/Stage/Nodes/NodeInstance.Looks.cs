using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Text;
using Velmora.Stage.Armatures;
using Velmora.Stage.Layout;

namespace Velmora.Stage.Nodes;

// What a node shows, and how colours, fades and effects act on it.
internal partial class NodeInstance
{
    /// <summary>The one thing that the node itself shows.</summary>
    private Renderer? piece;

    /// <summary>What the piece is drawn with while no effect lies over the object.</summary>
    private Material? ownMaterial;

    private Material? treatment;

    /// <summary>What all around the instance make of its colour.</summary>
    private (Color Factor, float? OwnAlpha) outer = (Color.White, null);

    public SpriteRenderer? Picture => piece as SpriteRenderer;

    /// <summary>How opaque an animation leaves the instance and all below it.</summary>
    public float Alpha
    {
        get;
        set => SetLook(ref field, value);
    } = 1;

    /// <summary>Takes the place of the alpha that the layout gives to what is at and below the instance.</summary>
    public float? OwnAlpha
    {
        get;
        set => SetLook(ref field, value);
    }

    /// <summary>Multiplies the colours of the instance and of all below it.</summary>
    public void Tint(Color color, float? ownAlpha = null)
    {
        outer = (color, ownAlpha);
        ownAlpha = OwnAlpha ?? ownAlpha;
        Color shown = color.WithAlpha(color.A * Alpha);
        if (piece is not null)
            piece.Color = shown * OwnColor(ownAlpha);

        foreach (NodeInstance child in Children)
            child.Tint(shown, ownAlpha);
    }

    /// <summary>Draws the pictures of the instance and of all below it with an effect, or each as it is by itself.</summary>
    public void SetMaterial(Material? effectMaterial)
    {
        treatment = effectMaterial;
        if (piece is not null and not WorldText)
            piece.Material = treatment ?? ownMaterial ?? CanvasManager.Instance.SpriteDefaultMaterial;

        foreach (NodeInstance child in Children)
            child.SetMaterial(effectMaterial);
    }

    /// <summary>Lets the picture be drawn with a copy of a material, whose values are its own.</summary>
    public Material UseMaterial(Material material)
    {
        ownMaterial = material.Copy();
        piece!.Material = treatment ?? ownMaterial;
        return ownMaterial;
    }

    private void SetLook<T>(ref T value, T newValue)
    {
        if (EqualityComparer<T>.Default.Equals(value, newValue))
            return;

        value = newValue;
        Tint(outer.Factor, outer.OwnAlpha);
    }

    private Color OwnColor(float? alpha)
    {
        Color color = Node switch
        {
            CanvasData.Image image => image.GetColor(),
            CanvasData.Text text => text.GetColor(),
            _ => Color.White,
        };
        return color.WithAlpha(alpha ?? color.A);
    }

    private bool IsFigureAt(Vector3 point) => piece?.Transform.ToLocal(point) is { } local && piece switch
    {
        ArmatureRenderer figure => figure.IsVisibleAt(new Vector2(local.X, local.Y)),
        WorldText text => text.Bounds.Contains(new Vector2(local.X, local.Y)),
        _ => false,
    };

    private bool IsOpaqueAt(Vector3 point)
    {
        if (Picture is not { Sprite: { } sprite } picture || picture.Transform.ToLocal(point) is not { } local)
            return false;

        return sprite.IsVisibleAt((new Vector2(local.X, local.Y) - sprite.Bounds.Min) / sprite.Bounds.Size);
    }
}
