/*
 * Measures what it costs to parse a large template, to instantiate it and to clone a living copy.
 * The parsed template is kept in a field and SetUp makes one lasting copy from it, so Instantiate
 * pays for no parsing and Clone has a source that stays alive. Both hand their result to Remove.
 */
using BenchmarkDotNet.Attributes;
using Velmora.Engine.Templates;

namespace Velmora.Bench;

/// <summary>A screen of 1,200 objects: 100 rows with a picture, texts and buttons, most of them from other templates.</summary>
public class TemplateBenchmarks : EngineBenchmark
{
    private const string Row = """
        <Image name="Row" sprite="Shapes/Round20" color="paper" size="720 120">
          <Image name="Icon" sprite="Icons/Gem" anchor="left" margin="24" size="72" color="lamp" />
          <Label name="Title" style="title" anchor="stretch" margin="120 12 24 60" text="The Last Lamp" />
          <Label name="Text" style="text" anchor="stretch" margin="120 60 24 12" text="Chapter one" />
          <MainButton name="Open" anchor="right" size="200 84" Label.text="Open" />
          <GlassButton name="Drop" anchor="right" at="-220 0" size="200 84" Label.text="Drop" />
        </Image>
        """;

    /// <summary>
    /// Built once for the class, so joining the 100 rows is not part of a measured run.
    /// </summary>
    private static readonly string Screen =
        $"<Canvas><Object name='List'><ColumnLayout spacing='24' />{string.Concat(Enumerable.Repeat(Row, 100))}</Object></Canvas>";

    private readonly Template template = Template.Parse(Screen, "Screen");
    private SceneObject copy = null!;

    [Benchmark(Description = "Reading a template of 1,200 objects and making its first copy")]
    public SceneObject Read() => Template.Parse(Screen, "Screen").Prototype;

    [Benchmark(Description = "Making one more copy")]
    public void Instantiate() => Remove(template.Instantiate());

    [Benchmark(Description = "Cloning the living copy")]
    public void Clone() => Remove(copy.Clone());

    protected override void SetUp() => copy = template.Instantiate();

    /// <summary>
    /// Destroys the new copy and runs a frame, so copies do not pile up from one call to the next.
    /// That frame counts towards the measured time.
    /// </summary>
    private void Remove(SceneObject made)
    {
        made.Destroy();
        RunFrame();
    }
}
