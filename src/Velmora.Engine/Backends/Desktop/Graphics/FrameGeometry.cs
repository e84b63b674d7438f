using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>A corner of a triangle as the graphics card takes it, its position from -1 to 1 on the picture drawn to.</summary>
internal readonly record struct ScreenVertex(Vector2 Position, Vector2 Uv, uint Color);

/// <summary>
/// Triangles that are drawn in one go, since they look alike. Those that fade as one are drawn to a picture of their own
/// first; behind them lies a rectangle to show that with.
/// </summary>
internal readonly record struct Batch(
    Material Material, Texture Texture, Rect? Clip, DrawMask? Mask, int First, int Count, bool FadesAsOne = false)
{
    /// <summary>The level of the texture that fits the size at which it shows.</summary>
    public float Level { get; init; }

    public Batch Cover => this with { First = First + Count, Count = FrameGeometry.VerticesOfRectangle, Level = 0 };

    /// <summary>Tells whether other triangles may join. Their colour is no hindrance: it lies in them.</summary>
    public bool Fits(in Batch next) =>
        !FadesAsOne && !next.FadesAsOne && First + Count == next.First && Texture == next.Texture && Mask == next.Mask && Clip == next.Clip
        && Level == next.Level && (Material == next.Material || IsSame(Material, next.Material));

    private static bool IsSame(Material one, Material other) =>
        one.IsPlain && other.IsPlain && one.Shader == other.Shader && one.Blend == other.Blend;
}

/// <summary>Turns the items of a frame into one run of triangles, and into as few batches as their order allows.</summary>
internal sealed class FrameGeometry
{
    public const int VerticesOfRectangle = 6;

    private readonly Mesh whole = new();
    private readonly List<Batch> batches = [];
    private readonly Dictionary<DrawMask, Batch> masks = [];
    private ScreenVertex[] vertices = new ScreenVertex[4096];
    private ScreenVertex[] corners = new ScreenVertex[64];
    private int count;
    private Vector2 pictureSize;

    public FrameGeometry() => whole.AddQuad(new Rect(-1, -1, 2, 2), Rect.Unit, Color.White);

    public ReadOnlySpan<ScreenVertex> Vertices => vertices.AsSpan(0, count);

    /// <summary>The shape of each mask that was met.</summary>
    public IReadOnlyDictionary<DrawMask, Batch> Masks => masks;

    /// <summary>A rectangle over the whole picture.</summary>
    public Batch Whole { get; private set; }

    public void Clear()
    {
        count = 0;
        batches.Clear();
        masks.Clear();
        Whole = Make(new DrawItem { Mesh = whole, Matrix = Matrix4x4.Identity }, Matrix4x4.Identity);
    }

    /// <summary>Adds what one camera draws; the answer tells which batches that makes.</summary>
    public Range Add(ReadOnlySpan<DrawItem> items, in Matrix4x4 toPicture, Vector2 size)
    {
        pictureSize = size;
        int firstOfPass = batches.Count;
        foreach (ref readonly DrawItem item in items)
        {
            if (item.Mask is { } mask)
                AddMask(mask, toPicture);

            Batch batch = Make(item, toPicture);
            if (batch.Count == 0)
                continue;

            if (batches.Count > firstOfPass && batches[^1].Fits(batch))
                batches[^1] = batches[^1] with { Count = batches[^1].Count + batch.Count };
            else
                batches.Add(batch);
        }

        return firstOfPass..batches.Count;
    }

    public ReadOnlySpan<Batch> Batches(Range range) => CollectionsMarshal.AsSpan(batches)[range];

    private void AddMask(DrawMask mask, in Matrix4x4 toPicture)
    {
        if (masks.ContainsKey(mask))
            return;

        masks.Add(mask, Make(mask.Shape, toPicture));
        if (mask.Shape.Mask is { } outer)
            AddMask(outer, toPicture);
    }

    /// <summary>Writes the triangles of an item, or none when nothing of it is to be seen.</summary>
    private Batch Make(in DrawItem item, in Matrix4x4 toPicture)
    {
        Material material = item.Material ?? Material.Sprite;
        Texture texture = item.Texture is { IsDestroyed: false } own ? own : Texture.White;
        int first = count;

        ReadOnlySpan<Vertex> source = CollectionsMarshal.AsSpan(item.Mesh.Vertices);
        if (corners.Length < source.Length)
            corners = new ScreenVertex[source.Length * 2];

        ReadOnlySpan<int> indices = CollectionsMarshal.AsSpan(item.Mesh.Indices);
        Matrix4x4 matrix = item.Matrix * toPicture;
        Vector4 tint = item.Color.ToVector() * material.Color.ToVector();
        bool fadesAsOne = item.FadesAsOne && tint.W < 1;
        float opacity = tint.W;
        if (fadesAsOne)
            tint.W = 1;

        Vector2 low = new(float.MaxValue);
        Vector2 high = new(float.MinValue);
        for (int i = 0; i < source.Length; i++)
        {
            Vector3 point = Vector3.Transform(source[i].Position, matrix);
            Vector2 position = new(point.X, point.Y);
            low = Vector2.Min(low, position);
            high = Vector2.Max(high, position);
            corners[i] = new ScreenVertex(position, source[i].Uv, Pack(source[i].Color.ToVector() * tint));
        }

        if (opacity > 0 && low.X < 1 && low.Y < 1 && high.X > -1 && high.Y > -1)
            Write(indices);

        var batch = new Batch(material, texture, item.Clip, item.Mask, first, count - first, fadesAsOne)
        {
            Level = texture.IsChanging ? 0 : FindLevel(indices, texture.Size),
        };
        if (fadesAsOne && batch.Count > 0)
            WriteCover(low, high, opacity);

        return batch;
    }

    private void WriteCover(Vector2 low, Vector2 high, float opacity)
    {
        uint color = Pack(Vector4.One with { W = opacity });
        Corner(0, low);
        Corner(1, new Vector2(low.X, high.Y));
        Corner(2, high);
        Corner(3, new Vector2(high.X, low.Y));
        Write([0, 1, 2, 0, 2, 3]);

        void Corner(int index, Vector2 position) => corners[index] = new ScreenVertex(position, (position + Vector2.One) / 2, color);
    }

    /// <summary>
    /// Each level of a texture is half as large as the one before. A single one is read, rather too large than too small,
    /// which stays sharp and costs half where no graphics card helps; only in a narrow span, one passes into the next.
    /// </summary>
    private float FindLevel(ReadOnlySpan<int> indices, Vector2 textureSize)
    {
        if (indices.Length < 3)
            return 0;

        (ScreenVertex a, ScreenVertex b, ScreenVertex c) = (corners[indices[0]], corners[indices[1]], corners[indices[2]]);
        float shown = Area(b.Position - a.Position, c.Position - a.Position, pictureSize / 2);
        float held = Area(b.Uv - a.Uv, c.Uv - a.Uv, textureSize);
        if (held <= shown || shown <= 0)
            return 0;

        float level = MathF.Log2(held / shown) / 2;
        float whole = MathF.Floor(level);
        return whole + Math.Clamp((level - whole - 0.75f) * 10, 0, 1);

        static float Area(Vector2 one, Vector2 other, Vector2 scale) =>
            Math.Abs((one.X * other.Y) - (one.Y * other.X)) * scale.X * scale.Y;
    }

    private void Write(ReadOnlySpan<int> indices)
    {
        if (vertices.Length < count + indices.Length)
            Array.Resize(ref vertices, (count + indices.Length) * 2);

        foreach (int index in indices)
            vertices[count++] = corners[index];
    }

    private static uint Pack(Vector4 color)
    {
        color = (Vector4.Clamp(color, Vector4.Zero, Vector4.One) * 255) + new Vector4(0.5f);
        return (uint)color.X | ((uint)color.Y << 8) | ((uint)color.Z << 16) | ((uint)color.W << 24);
    }
}
