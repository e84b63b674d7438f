using System.Numerics;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.UI;

/// <summary>The triangles of images.</summary>
internal static class ImageMesh
{
    /// <summary>The part of an area that is filled from one side.</summary>
    public static Rect PartOf(Rect area, Side origin, float amount)
    {
        Vector2 size = origin is Side.Left or Side.Right
            ? area.Size with { X = area.Width * amount }
            : area.Size with { Y = area.Height * amount };
        return new Rect(origin is Side.Right or Side.Top ? area.Max - size : area.Min, size);
    }

    /// <summary>A sprite whose borders keep their size while the rest is stretched; only what lies in the shown part is added.</summary>
    public static void AddSliced(Mesh mesh, Rect area, Sprite? sprite, Color color, Rect shown)
    {
        Rect uv = sprite?.Uv ?? Rect.Unit;
        if (sprite is null || sprite.Border == default)
        {
            AddPart(mesh, area, uv, color, shown);
            return;
        }

        Border border = sprite.Border;
        Vector2 pixels = sprite.Area.Size;
        Span<float> x = stackalloc float[4];
        Span<float> y = stackalloc float[4];
        Cut(x, area.Min.X, area.Width, border.Left / sprite.PixelsPerUnit, border.Right / sprite.PixelsPerUnit);
        Cut(y, area.Min.Y, area.Height, border.Bottom / sprite.PixelsPerUnit, border.Top / sprite.PixelsPerUnit);
        ReadOnlySpan<float> u = [0, border.Left / pixels.X, 1 - (border.Right / pixels.X), 1];
        ReadOnlySpan<float> v = [0, border.Bottom / pixels.Y, 1 - (border.Top / pixels.Y), 1];

        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                var part = Rect.FromCorners(new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]));
                var source = Rect.FromCorners(
                    uv.Min + (new Vector2(u[column], v[row]) * uv.Size),
                    uv.Min + (new Vector2(u[column + 1], v[row + 1]) * uv.Size));
                AddPart(mesh, part, source, color, shown);
            }
        }
    }

    /// <summary>A sector of an area around its centre, as part of the full turn; counter-clockwise if positive.</summary>
    public static void AddRadial(Mesh mesh, Rect area, Rect uv, Color color, Side origin, float turn)
    {
        if (turn == 0 || area.Width <= 0 || area.Height <= 0)
            return;

        float start = origin switch
        {
            Side.Right => 0,
            Side.Top => 0.25f,
            Side.Left => 0.5f,
            _ => 0.75f,
        };

        // The edge of the sector runs straight from corner to corner, and the corners lie at odd eighths of the turn.
        const float Corner = 0.25f;
        AddPoint(new Vector2(0.5f));
        AddPoint(EdgeAt(start));
        float done = Corner / 2;
        for (; done < Math.Abs(turn); done += Corner)
            AddPoint(EdgeAt(start + MathF.CopySign(done, turn)));

        AddPoint(EdgeAt(start + turn));
        for (int i = 1; i < mesh.Vertices.Count - 1; i++)
            mesh.Indices.AddRange([0, i, i + 1]);

        void AddPoint(Vector2 part) =>
            mesh.Vertices.Add(new Vertex(new Vector3(area.Min + (part * area.Size), 0), uv.Min + (part * uv.Size), color));
    }

    /// <summary>The point on the edge of the unit square that lies in a direction from its centre.</summary>
    private static Vector2 EdgeAt(float turn)
    {
        (float sin, float cos) = MathF.SinCos(turn * MathF.Tau);
        return new Vector2(0.5f) + (new Vector2(cos, sin) / (2 * Math.Max(Math.Abs(cos), Math.Abs(sin))));
    }

    /// <summary>Borders that do not fit shrink together.</summary>
    private static void Cut(Span<float> places, float start, float length, float first, float last)
    {
        float fit = first + last > length ? length / (first + last) : 1;
        places[0] = start;
        places[1] = start + (first * fit);
        places[2] = start + length - (last * fit);
        places[3] = start + length;
    }

    private static void AddPart(Mesh mesh, Rect area, Rect uv, Color color, Rect shown)
    {
        Rect part = area.Intersect(shown);
        if (part.Width <= 0 || part.Height <= 0)
            return;

        Vector2 scale = uv.Size / area.Size;
        mesh.AddQuad(part, new Rect(uv.Min + ((part.Min - area.Min) * scale), part.Size * scale), color);
    }
}
