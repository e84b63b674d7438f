using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Stage.Layout;
using Velmora.Stage.Nodes;

namespace Velmora.Stage.Animations;

/// <summary>
/// Moves the parts of pictures to and fro as if they breathed. Each channel of a height map says how far a wave of its own
/// moves a point. The map lies over the largest of the pictures.
/// </summary>
internal sealed class BreathEffect : StageAnimation
{
    private readonly List<(Material Material, Vector4 RedGreen, Vector4 BlueAlpha)> pictures = [];
    private readonly Vector4 speeds;
    private readonly Vector4 phases;
    private int time;

    public BreathEffect(NodeInstance node, CanvasData.Breath breath)
    {
        speeds = new Vector4(breath.speedR, breath.speedG, breath.speedB, breath.speedA) * 0.002f;
        phases = new Vector4(Phase(), Phase(), Phase(), Phase());

        Texture? heightmap = CanvasManager.Textures.Load(breath.heightmap, breath.Source);
        Dictionary<CanvasData.Node, Rect> areas = FindAreas(breath);
        Rect whole = FindWhole(areas.Values);
        node.ForEach(part =>
        {
            if (part.Picture?.Sprite is not { } sprite)
                return;

            Material material = part.UseMaterial(CanvasManager.Instance.DisplaceMaterial);
            Rect area = areas[part.Node];
            Vector2 corner = (area.Min - whole.Min) / whole.Size;
            Vector2 size = area.Size / whole.Size;
            material.Set("_HeightTex", heightmap);
            material.Set("_HTCTransform", new Vector4(corner, size.X, size.Y));

            Vector2 pixel = Vector2.One / sprite.Texture.Size;
            var scale = new Vector4(pixel, pixel.X, pixel.Y);
            pictures.Add((
                material,
                new Vector4(breath.weightRX, breath.weightRY, breath.weightGX, breath.weightGY) * scale,
                new Vector4(breath.weightBX, breath.weightBY, breath.weightAX, breath.weightAY) * scale));
        });
    }

    public override bool Step(int milliseconds)
    {
        time += milliseconds;
        Vector4 waves = Vector4.Sin((new Vector4(time) + phases) * speeds);
        var redGreen = new Vector4(waves.X, waves.X, waves.Y, waves.Y);
        var blueAlpha = new Vector4(waves.Z, waves.Z, waves.W, waves.W);
        foreach ((Material material, Vector4 ofRedGreen, Vector4 ofBlueAlpha) in pictures)
        {
            material.Set("_OffsetRG", redGreen * ofRedGreen);
            material.Set("_OffsetBA", blueAlpha * ofBlueAlpha);
        }

        return true;
    }

    private static int Phase() => CanvasManager.StageRandom.Next(10000);

    /// <summary>Where each picture lies, as the layout has it.</summary>
    private static Dictionary<CanvasData.Node, Rect> FindAreas(CanvasData.Breath breath)
    {
        Dictionary<CanvasData.Node, Rect> areas = [];
        breath.ForEach(
            (node, position, scale) =>
            {
                if (node is not CanvasData.Image image)
                    return;

                Vector2 size = image.GetSize() * scale;
                areas[image] = new Rect(position + (image.GetPos() * scale) - (size * image.GetPivot()), size);
            },
            Vector2.Zero,
            size: 1);
        return areas;
    }

    /// <summary>The first area that is larger than all before it, in one direction at least and smaller in none.</summary>
    private static Rect FindWhole(IEnumerable<Rect> areas)
    {
        const float Tolerance = 0.01f;
        Rect whole = default;
        foreach (Rect area in areas)
        {
            Vector2 more = area.Size - whole.Size;
            if (Math.Min(more.X, more.Y) > -Tolerance && Math.Max(more.X, more.Y) > Tolerance)
                whole = area;
        }

        return whole with { Size = new Vector2(OrOne(whole.Width), OrOne(whole.Height)) };

        static float OrOne(float length) => length == 0 ? 1 : length;
    }
}
