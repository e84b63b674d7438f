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
