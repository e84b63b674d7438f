using System.Numerics;
using Velmora.Engine.Drawing.Frames;

namespace Velmora.Engine.Drawing;

/// <summary>
/// Throws a handful of small pictures out from its object, once, when it is switched on. They slow down, shrink and fade
/// until their lifetime is over.
/// </summary>
public sealed class ParticleBurst : Renderer
{
    private readonly Mesh mesh = new();
    private (Vector2 Direction, float Size)[] particles = [];
    private double start;

    public Sprite? Sprite { get; set; }

    public int Count { get; set; } = 12;

    /// <summary>Seconds until the last particle is gone.</summary>
    public float StartLifetime { get; set; } = 0.6f;

    /// <summary>How far the fastest ones get, in units of the world.</summary>
    public float Reach { get; set; } = 1;

    /// <summary>How large the largest ones begin, in units of the world.</summary>
    public float StartSize { get; set; } = 0.2f;

    public Blend Blend
    {
        get => Material.Blend;
        set => OwnMaterial.Blend = value;
    }

    public override Rect Bounds => new(-Reach, -Reach, 2 * Reach, 2 * Reach);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        start = Clock.Time;
        particles = new (Vector2, float)[Math.Max(0, Count)];
        for (int i = 0; i < particles.Length; i++)
        {
            // Evenly around, but for a little, so that no gap shows and no two bursts are alike.
            (float sine, float cosine) = MathF.SinCos((i + Random.Shared.NextSingle()) / particles.Length * MathF.Tau);
            particles[i] = (new Vector2(cosine, sine) * Between(0.4f, 1), Between(0.5f, 1));
        }
    }

    protected internal override void Draw(DrawList list)
    {
        float age = StartLifetime > 0 ? (float)(Clock.Time - start) / StartLifetime : 1;
        if (age >= 1)
            return;

        float left = 1 - age;
        float distance = (1 - (left * left * left)) * Reach;
        mesh.Clear();
        foreach ((Vector2 direction, float size) in particles)
        {
            Vector2 side = new(size * StartSize * (1 + left) / 2);
            mesh.AddQuad(new Rect((direction * distance) - (side / 2), side), Sprite?.Uv ?? Rect.Unit, Color.WithAlpha(Color.A * left));
        }

        list.Items.Add(new DrawItem
        {
            Source = this,
            Mesh = mesh,
            Matrix = Transform.WorldMatrix,
            Texture = Sprite?.Texture,
            Material = Material,
        });
    }

    private static float Between(float low, float high) => low + (Random.Shared.NextSingle() * (high - low));
}
