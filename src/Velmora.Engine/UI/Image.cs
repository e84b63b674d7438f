using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Layout;

namespace Velmora.Engine.UI;

/// <summary>How an image shows only a part of itself.</summary>
public enum ImageFill
{
    Whole,

    /// <summary>It fills from one side to the other.</summary>
    Straight,

    /// <summary>It fills around its centre.</summary>
    Radial,
}

public enum Side
{
    Left,
    Right,
    Top,
    Bottom,
}

/// <summary>Shows a sprite over its rectangle; a sprite with a border keeps its edges' size. Without one it is a plain rectangle.</summary>
public class Image : Graphic, ILayoutContent
{
    public Sprite? Sprite
    {
        get;
        set
        {
            if (Change(ref field, value))
                LayoutQueue.Add(this);
        }
    }

    public ImageFill Fill { get; set => Change(ref field, value); }

    /// <summary>Where the filling begins.</summary>
    public Side FillOrigin { get; set => Change(ref field, value); }

    /// <summary>The direction of a radial filling.</summary>
    public bool FillsClockwise { get; set => Change(ref field, value); } = true;

    /// <summary>The part that shows, from 0 to 1.</summary>
    public float FillAmount { get; set => Change(ref field, Math.Clamp(value, 0, 1)); } = 1;

    /// <summary>The sprite's own size, in units of the canvas.</summary>
    public Vector2 NativeSize => Sprite is null ? Vector2.Zero : Sprite.Area.Size / Sprite.PixelsPerUnit;

    float ILayoutContent.PreferredWidth => PreferredSize.X;

    float ILayoutContent.PreferredHeight => PreferredSize.Y;

    protected internal override Texture? Picture => Sprite?.Texture.Alive();

    /// <summary>A sprite with a border is made to be stretched, so only its edges ask for room.</summary>
    private Vector2 PreferredSize => Sprite is { Border: var border } && border != default
        ? new Vector2(border.Left + border.Right, border.Bottom + border.Top) / Sprite.PixelsPerUnit
        : NativeSize;

    protected override void BuildMesh(Mesh mesh)
    {
        Rect area = Layout.Rect;
        if (Fill is ImageFill.Radial)
            ImageMesh.AddRadial(mesh, area, Sprite?.Uv ?? Rect.Unit, Color, FillOrigin, FillsClockwise ? -FillAmount : FillAmount);
        else
            ImageMesh.AddSliced(mesh, area, Sprite, Color, Fill is ImageFill.Straight ? ImageMesh.PartOf(area, FillOrigin, FillAmount) : area);
    }

    private bool Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;

        field = value;
        MeshChanged();
        return true;
    }
}
