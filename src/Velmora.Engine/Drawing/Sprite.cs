using System.Numerics;

namespace Velmora.Engine.Drawing;

/// <summary>How far the fixed edges of a stretched picture reach in, in pixels.</summary>
public readonly record struct Border(float Left, float Bottom, float Right, float Top);

/// <summary>A texture, or a part of it, as a picture to place: with a size in units and a point that it is placed by.</summary>
public sealed class Sprite
{
    private Rect? visibleBounds;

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

    /// <summary>The part of <see cref="Bounds"/> that holds all that can be seen; looked for once.</summary>
    public Rect VisibleBounds => visibleBounds ??= FindVisibleBounds();

    /// <summary>The whole picture as two triangles; made once.</summary>
    internal Mesh Mesh => field ??= MakeMesh();

    /// <summary>Tells whether anything can be seen at a point given as part of the picture's size; outside there is nothing.</summary>
    public bool IsVisibleAt(Vector2 part)
    {
        Vector2 pixel = Area.Min + (part * Area.Size);
        return Rect.Unit.Contains(part) && Texture.IsVisible((int)pixel.X, (int)pixel.Y);
    }

    private Rect FindVisibleBounds()
    {
        const int Steps = 200;
        Vector2 min = Vector2.One;
        Vector2 max = Vector2.Zero;
        for (int y = 0; y < Steps; y++)
        {
            for (int x = 0; x < Steps; x++)
            {
                if (!IsVisibleAt(new Vector2(x + 0.5f, y + 0.5f) / Steps))
                    continue;

                min = Vector2.Min(min, new Vector2(x, y) / Steps);
                max = Vector2.Max(max, new Vector2(x + 1, y + 1) / Steps);
            }
        }

        return max == Vector2.Zero ? Bounds : new Rect(Bounds.Min + (min * Bounds.Size), (max - min) * Bounds.Size);
    }

    private Mesh MakeMesh()
    {
        var mesh = new Mesh();
        mesh.AddQuad(Bounds, Uv, Color.White);
        return mesh;
    }
}
