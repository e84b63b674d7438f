/*
 * Measures a crowded stage, either the cost of one frame or that of reading its layout and
 * building it. SetUp first puts Story in place as the resource provider, then instantiates the
 * stage template and calls Build once, so Frame finds a finished stage. Story makes its layout,
 * animation, picture and figure in code, so the benchmark brings no asset files of its own for
 * them. IsDrawn chooses the backend, and HasFigure adds a skinned pipe with its own camera, which
 * Frame then bends.
 */
using System.Numerics;
using System.Text;
using BenchmarkDotNet.Attributes;
using Velmora.Data.Resources;
using Velmora.Engine.Backends.Desktop;
using Velmora.Engine.Drawing;
using Velmora.Engine.Templates;
using Velmora.Models;
using Velmora.Stage;
using Velmora.Tests.Models;

namespace Velmora.Bench;

/// <summary>A stage of 300 nodes on three layers, of which every third picture moves, breathes or drifts.</summary>
public class StageBenchmarks : EngineBenchmark
{
    /// <summary>
    /// MakeLayout fills {0} and {1} with the place of each copy. The file names in it are answered
    /// by Story.Load.
    /// </summary>
    private const string Group = """
        <node x="{0}" y="{1}">
          <image path="a.png" layer="back" w="60" h="60" />
          <image path="b.png" layer="middle" w="60" h="60" />
          <scroll speedx="0.1"><image path="c.png" layer="back" w="60" h="60" /></scroll>
          <breath heightmap="a.png" weightRX="3"><image path="b.png" layer="middle" w="60" h="60" /></breath>
          <animation path="sway.xml"><image path="c.png" layer="front" w="60" h="60" /></animation>
          <variants name="mood" default="calm"><image name="calm" path="a.png" w="60" h="60" /></variants>
        </node>
        """;

    private MMDModel? figure;

    /// <summary>Whether the frames are drawn in a window or only worked out.</summary>
    [Params(false, true)]
    public bool IsDrawn { get; set; }

    /// <summary>Whether a solid figure of 20,000 triangles moves 200 bones beside the stage.</summary>
    [Params(false, true)]
    public bool HasFigure { get; set; }

    [Benchmark(Description = "A frame of a stage with 300 nodes")]
    public void Frame()
    {
        // The figure is null unless HasFigure is set. Bone 0 is the root of a chain in which each
        // bone hangs from the one before, so turning it alone moves all 200.
        if (figure is not null)
            figure.Bones[0].transform.LocalAngle += 1;

        RunFrame();
    }

    [Benchmark(Description = "Reading its layout and building it")]
    public void Build()
    {
        CanvasManager.Load("stage.xml");
        CanvasManager.AddObject("all", "all");
        RunFrame();
    }

    protected override IBackend OpenBackend() => IsDrawn ? new DesktopBackend("Velmora") : base.OpenBackend();

    protected override void SetUp()
    {
        // This must come before Build, which asks for "stage.xml", a name that Story answers.
        ResourceProvider.Provider = new Story();
        Engine.Resources.Load<Template>("Game/Stage")!.Instantiate();
        Build();
        if (!HasFigure)
            return;

        // The pipe is 19.9 high (199 steps of 0.1), so a camera at height 10 looks at about its
        // middle.
        figure = PmxLoader.Load("figure.pmx");
        Camera camera = new SceneObject("viewer").AddComponent<Camera>();
        camera.FieldOfView = 40;
        camera.Transform.LocalPosition = new Vector3(0, 10, -30);
    }

    private sealed class Story : ResourceProvider
    {
        private static readonly byte[] Picture = MakePicture();

        /// <summary>
        /// Names without an arm of their own, among them a.png, b.png and c.png, all get the same
        /// picture bytes.
        /// </summary>
        protected override byte[]? Load(string name) => name switch
        {
            "stage.xml" => Encoding.UTF8.GetBytes(MakeLayout()),
            "sway.xml" => "<animation loop='true'><curve name='rot' type='float'><key v='-5' /><key t='1' v='5' /></curve></animation>"u8.ToArray(),
            "figure.pmx" => MakeFigure().ToBytes(),
            _ => Picture,
        };

        /// <summary>A pipe whose every ring has its bone.</summary>
        private static PmxWriter MakeFigure()
        {
            const int Rings = 200;
            const int Corners = 50;
            // The 200 * 50 = 10,000 vertices are too many for indices of one byte.
            var file = new PmxWriter { IndexWidth = 2 };
            for (int ring = 0; ring < Rings; ring++)
            {
                // Ring 0 gets the parent -1 and so becomes the root; ring 5 hangs from bone 4.
                file.Bones.Add(new($"{ring}", new Vector3(0, ring * 0.1f, 0), ring - 1));
                for (int i = 0; i < Corners; i++)
                {
                    (float x, float z) = MathF.SinCos(i * MathF.Tau / Corners);
                    // Each vertex is shared half and half with the bone of the ring below. Ring 0
                    // has none below, so Math.Max names bone 0 twice instead of -1.
                    file.Vertices.Add(new(new Vector3(x, ring * 0.1f, z), 1, [ring, Math.Max(0, ring - 1)], 0.5f) { Normal = new Vector3(x, 0, z) });
                    (int a, int b) = ((ring * Corners) + i, (ring * Corners) + ((i + 1) % Corners));
                    // Two triangles join each side to the ring below, so ring 0 adds none: 199 *
                    // 50 * 2 = 19,900 triangles. The remainder closes the ring: in ring 1, corner
                    // 49 has a = 99 and b = 50.
                    if (ring > 0)
                        file.Faces.AddRange([a, b, a - Corners, b, b - Corners, a - Corners]);
                }
            }

            // The material covers all indices, so it can only be added once the loops have filled
            // Faces.
            file.Materials.Add(new("pipe", Vector4.One, file.Faces.Count) { Flags = 1 });
            return file;
        }

        private static string MakeLayout()
        {
            // Six groups to a row, five rows: group 7 stands at x = 80 + 130 = 210 and y = 150 +
            // 250 = 400.
            IEnumerable<string> groups = Enumerable.Range(0, 30).Select(i => string.Format(Group, 80 + (i % 6 * 130), 150 + (i / 6 * 250)));
            return $"""
                <canvas w="828" h="1472" tex_cache_count="10">
                  <layer name="back" camera="background" /><layer name="middle" camera="character" /><layer name="front" camera="foreground" />
                  <node name="all">{string.Concat(groups)}</node>
                </canvas>
                """;
        }

        private static byte[] MakePicture()
        {
            // SavePng writes to a path, so the picture takes a detour through a temporary file
            // that is deleted once its bytes are read.
            string file = Path.GetTempFileName();
            Texture.FromPixels("picture", 64, 64, [.. Enumerable.Repeat((byte)200, 64 * 64 * 4)])!.SavePng(file);
            byte[] picture = File.ReadAllBytes(file);
            File.Delete(file);
            return picture;
        }
    }
}
