using System.Numerics;
using BenchmarkDotNet.Attributes;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.Text;

namespace Velmora.Bench;

public class SceneBenchmarks : EngineBenchmark
{
    private readonly List<Transform> sprites = [];
    private float angle;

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
