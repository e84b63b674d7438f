using System.Numerics;
using BenchmarkDotNet.Attributes;
using Velmora.Engine.Backends.Desktop;
using Velmora.Engine.Drawing;
using Velmora.Engine.Text;

namespace Velmora.Bench;

public class SceneBenchmarks : EngineBenchmark
{
    private readonly List<Transform> sprites = [];
    private float angle;

    /// <summary>Whether the frames are drawn in a window or only worked out.</summary>
    [Params(false, true)]
    public bool IsDrawn { get; set; }

    [Benchmark(Description = "A frame with 2,000 sprites and 50 texts at rest")]
    public void Rest() => RunFrame();

    [Benchmark(Description = "The same with every sprite moving")]
    public void Move()
    {
        angle += 1;
        foreach (Transform sprite in sprites)
            sprite.LocalAngle = angle;

        RunFrame();
    }

    protected override IBackend OpenBackend() => IsDrawn ? new DesktopBackend("Velmora") : base.OpenBackend();

    protected override void SetUp()
    {
        new SceneObject("camera").AddComponent<Camera>();
        var picture = new Sprite(Texture.White);
        for (int i = 0; i < 2000; i++)
        {
            var node = new SceneObject("sprite");
            node.Transform.LocalPosition = new Vector3(i % 50 * 0.1f, i / 50 * 0.1f, i % 7);
            node.AddComponent<SpriteRenderer>().Sprite = picture;
            sprites.Add(node.Transform);
        }

        for (int i = 0; i < 50; i++)
            new SceneObject("text").AddComponent<WorldText>().Text = $"The lamps go out, one by one. {i}";
    }
}
