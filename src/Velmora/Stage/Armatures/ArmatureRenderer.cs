using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;

namespace Velmora.Stage.Armatures;

/// <summary>Shows a figure as one thing.</summary>
internal sealed class ArmatureRenderer : Renderer
{
    private readonly Mesh mesh = new();
    private readonly Action<ArmatureData.Display, Matrix3x2, Vector4> show;

    public ArmatureRenderer() => show = Add;

    public required Armature Armature { get; init; }

    public required ArmatureAtlas Atlas { get; init; }

    /// <summary>As far as the figure reached when it was last drawn.</summary>
    public override Rect Bounds
    {
        get
        {
            Vector3 min = mesh.Vertices.Aggregate(new Vector3(float.MaxValue), (lowest, vertex) => Vector3.Min(lowest, vertex.Position));
            Vector3 max = mesh.Vertices.Aggregate(new Vector3(float.MinValue), (highest, vertex) => Vector3.Max(highest, vertex.Position));
            return mesh.Vertices.Count == 0 ? default : Rect.FromCorners(new Vector2(min.X, min.Y), new Vector2(max.X, max.Y));
        }
    }

    /// <summary>Whether a part of the figure can be seen at a point, as it was last drawn.</summary>
    public bool IsVisibleAt(Vector2 point)
    {
        for (int i = 0; i < mesh.Vertices.Count; i += 4)
        {
            // Each part is a rectangle that may be turned: from one corner, two sides lead to its neighbours.
            (Vertex corner, Vertex above, Vertex beside) = (mesh.Vertices[i], mesh.Vertices[i + 1], mesh.Vertices[i + 3]);
            Vector3 up = above.Position - corner.Position;
            Vector3 along = beside.Position - corner.Position;
            if (!Matrix3x2.Invert(new Matrix3x2(along.X, along.Y, up.X, up.Y, corner.Position.X, corner.Position.Y), out Matrix3x2 toPart))
                continue;

            Vector2 place = Vector2.Transform(point, toPart);
            Vector2 pixel = (corner.Uv + ((beside.Uv - corner.Uv) * place.X) + ((above.Uv - corner.Uv) * place.Y)) * Atlas.Texture.Size;
            if (Rect.Unit.Contains(place) && Atlas.Texture.IsVisible((int)pixel.X, (int)pixel.Y))
                return true;
        }

        return false;
    }

    protected override void Draw(DrawList list)
    {
        mesh.Clear();
        Armature.Pose(show);
        list.Items.Add(new DrawItem
        {
            Source = this,
            Mesh = mesh,
            Matrix = Transform.WorldMatrix,
            Texture = Atlas.Texture,
            Material = Material,
            Color = Color,
            FadesAsOne = true,
        });
    }

    private void Add(ArmatureData.Display display, Matrix3x2 place, Vector4 color)
    {
        if (Atlas.Find(display.Picture) is { } part)
            mesh.AddQuad(part.Area with { Min = part.Area.Min - (display.Pivot * part.Frame) }, place, part.Uv, Color.FromVector(color));
    }
}
