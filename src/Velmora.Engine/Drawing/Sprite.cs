using System.Numerics;

namespace Velmora.Engine.Drawing;

/// <summary>How far the fixed edges of a stretched picture reach in, in pixels.</summary>
public readonly record struct Border(float Left, float Bottom, float Right, float Top);

/// <summary>A texture, or a part of it, as a picture to place: with a size in units and a point that it is placed by.</summary>
public sealed class Sprite
{
    public Sprite(Texture texture, Rect? area = null)
    {
        Texture = texture;
        Area = area ?? new Rect(Vector2.Zero, texture.Size);
        Uv = new Rect(Area.Min / texture.Size, Area.Size / texture.Size);
    }

    public string Name => Texture.Name;

    public Texture Texture { get; }

    /// <summary>The part that is shown, in pixels from the bottom-left of the texture.</summary>
    public Rect Area { get; }

    /// <summary>The part that is shown, in texture coordinates.</summary>
    public Rect Uv { get; }

    /// <summary>The point that is placed, as part of the size.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    public float PixelsPerUnit { get; init; } = 100;

    /// <summary>The edges that keep their size when the interface stretches the picture.</summary>
    public Border Border { get; init; }

    /// <summary>Where the picture lies around its pivot, in units.</summary>
    public Rect Bounds => new(-Pivot * Area.Size / PixelsPerUnit, Area.Size / PixelsPerUnit);

    /// <summary>The part of <see cref="Bounds"/> that holds all that can be seen; empty where nothing can.</summary>
    public Rect VisibleBounds
    {
        get
        {
            PixelArea seen = Texture.VisibleArea;
            Rect part = Area.Intersect(new Rect(seen.Left, seen.Bottom, seen.Width, seen.Height));
            return new Rect(Bounds.Min + ((part.Min - Area.Min) / PixelsPerUnit), part.Size / PixelsPerUnit);
        }
    }

    /// <summary>The whole picture as two triangles; made once.</summary>
    internal Mesh Mesh => field ??= MakeMesh();

    /// <summary>Tells whether anything can be seen at a point given as part of the picture's size; outside there is nothing.</summary>
    public bool IsVisibleAt(Vector2 part)
    {
        Vector2 pixel = Area.Min + (part * Area.Size);
        return Rect.Unit.Contains(part) && Texture.IsVisible((int)pixel.X, (int)pixel.Y);
    }

    private Mesh MakeMesh()
    {
        var mesh = new Mesh();
        mesh.AddQuad(Bounds, Uv, Color.White);
        return mesh;
    }
}
