/*
 * Checks how loaded models look once drawn. Shelf stands behind the resource loader and makes
 * model, motion and picture files in memory, so a test sets it as the provider before it loads
 * anything. After Step has drawn the scene, Look projects a point of the world through the camera
 * and reads the colour there, which ties the pixels to bones and triangles instead of fixed
 * places.
 */
using System.Numerics;
using Velmora.Data.Resources;
using Velmora.Engine.Animation;
using Velmora.Engine.Drawing;
using Velmora.Models;
using Velmora.Models.Motions;
using Velmora.Tests.Models;

namespace Velmora.WindowTests.Models;

public sealed class ModelPictureTests() : WindowTest(900, 500)
{
    [WindowFact]
    public void A_figure_waves()
    {
        ResourceProvider.Provider = new Shelf();
        Screen.IsLying = true;
        var viewer = new SceneObject("viewer");
        Camera camera = viewer.AddComponent<Camera>();
        camera.FieldOfView = 35;
        camera.ClearColor = new Color(0.14f, 0.19f, 0.29f);
        viewer.Transform.LocalPosition = new Vector3(-1, 3.2f, -13);

        MMDModel[] dolls = [.. Enumerable.Range(0, 3).Select(i => Stand(i))];
        Step(3);
        Save("doll");

        // The glove is where the bones carry it, in the colour of its material and on the lit side.
        foreach (MMDModel doll in dolls)
        {
            Color color = Look(camera, doll.Bones[Doll.Hand].transform.ToWorld(new Vector3(-0.2f, 0, 0)));
            // Shading scales the channels alike, so their ratios, compared to one decimal, tell
            // the material, while the range of red tells how much light falls on it.
            Assert.Equal(Doll.HandColor.Y / Doll.HandColor.X, color.G / color.R, 1);
            Assert.Equal(Doll.HandColor.Z / Doll.HandColor.X, color.B / color.R, 1);
            Assert.InRange(color.R, Doll.HandColor.X / 2, Doll.HandColor.X + 0.01f);
        }
    }

    [WindowFact]
    public void A_figure_at_rest_is_drawn_again_only_when_the_camera_moves()
    {
        ResourceProvider.Provider = new Shelf();
        Camera camera = new SceneObject("viewer").AddComponent<Camera>();
        camera.FieldOfView = 35;
        camera.Transform.LocalPosition = new Vector3(0, 3, -13);
        // Loading alone puts the figure into the scene, so the result is not needed.
        PmxLoader.Load("doll.pmx");
        Step(5);
        Assert.Equal(0, CountShown(5));

        camera.Transform.LocalPosition += Vector3.UnitX;
        Assert.NotEqual(0, CountShown(1));
    }

    [WindowFact]
    public void Each_material_looks_as_its_data_say()
    {
        ResourceProvider.Provider = new Shelf();
        Screen.IsLying = true;
        Camera camera = new SceneObject("viewer").AddComponent<Camera>();
        camera.FieldOfView = 35;
        camera.ClearColor = Color.Black;
        camera.Transform.LocalPosition = new Vector3(0, 0, -20);

        var red = new PmxWriter.Skin("red", new Vector4(0.8f, 0.2f, 0.2f, 1), 3);
        var file = new PmxWriter { Bones = { new("root", default) }, Textures = { "nothing.tga", "green.tga" } };
        // The invisible triangle stands in front of a red one and comes first in the file. If it
        // left its depth behind, the red one would be hidden and the first colour would be black.
        AddTriangle(red with { Texture = 0 }, new Vector3(-2, 0, 0));
        AddTriangle(red, new Vector3(-2, 0, 1));
        // Seen from behind and with one side only, so the black background shows; the next one has
        // the flag for two sides.
        AddTriangle(red, new Vector3(-1, 0, 0), isTurned: true);
        AddTriangle(red with { Flags = 1 }, new Vector3(0, 0, 0), isTurned: true);
        AddTriangle(red with { Toon = 1 }, new Vector3(1, 0, 0));
        // The green picture is added to the red, which gives yellow; multiplied, it would leave
        // only green.
        AddTriangle(red with { Sphere = 1, SphereMode = 2 }, new Vector3(2, 0, 0));
        // The provider hands out these bytes, so they must be set before the load.
        Shelf.Materials = file.ToBytes();
        PmxLoader.Load("materials.pmx");
        Step(3);
        Save("materials");

        // What a picture leaves out hides nothing; a back shows only where the material has two sides; then shades and surroundings.
        Color[] seen = [.. Enumerable.Range(-2, 5).Select(x => Look(camera, new Vector3(x, 0, 0)))];
        Assert.Equal(["red", "black", "red", "green", "yellow"], seen.Select(Name));

        void AddTriangle(PmxWriter.Skin skin, Vector3 center, bool isTurned = false)
        {
            // The triangles share one list of vertices, so the indices of each start at the count
            // before its corners are added.
            int first = file.Vertices.Count;
            foreach (Vector3 corner in (Vector3[])[new(-0.4f, -0.4f, 0), new(0, 0.6f, 0), new(0.4f, -0.4f, 0)])
                file.Vertices.Add(new(center + corner, 0, [0]) { Normal = isTurned ? Vector3.UnitZ : -Vector3.UnitZ });

            // Swapping two corners reverses the winding and so turns the back to the camera, in
            // line with the normal.
            file.Faces.AddRange(isTurned ? [first, first + 2, first + 1] : [first, first + 1, first + 2]);
            file.Materials.Add(skin);
        }

        // Green is measured against red because the plain skin has some of its own: 0.2 / 0.8 is
        // 0.25 and stays below 0.3, so it still counts as red.
        static string Name(Color color) => (color.R > 0.1f, color.G > 0.3f * color.R) switch
        {
            (true, true) => "yellow",
            (true, false) => "red",
            (false, true) => "green",
            _ => "black",
        };
    }

    /// <summary>
    /// Dividing by W gives -1 to 1 across the picture, which is moved to 0 to 2 and scaled by half
    /// the size: 0 at a width of 900 becomes pixel 450. The place must lie in view, and the picture
    /// is that of the last frame drawn.
    /// </summary>
    private Color Look(Camera camera, Vector3 place)
    {
        Vector4 seen = Vector4.Transform(new Vector4(place, 1), camera.ToPerspective);
        Vector2 pixel = (Vector2.One + (new Vector2(seen.X, seen.Y) / seen.W)) * Picture.Size / 2;
        return Picture[(int)pixel.X, (int)pixel.Y];
    }

    /// <summary>
    /// Moments 0, 1 and 2 stand at -4.5, 0 and 4.5 and start the wave at 0, 0.5 and 1.
    /// </summary>
    private static MMDModel Stand(int moment)
    {
        MMDModel doll = PmxLoader.Load("doll.pmx")!;
        doll.pos = new Vector3((moment - 1) * 4.5f, 0, 0);
        doll.rot = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.35f);

        AnimationClip wave = VmdLoader.Load("wave.vmd")!.CreateClip(doll.Transform)!;
        Animator animator = doll.SceneObject.AddComponent<Animator>();
        animator.States = new AnimatorStates("wave", new AnimatorState { Name = "wave", Clip = wave });
        // Holds the pose, so the frames drawn afterwards do not move the hand.
        animator.Speed = 0;
        animator.Play("wave", moment / 2f);
        return doll;
    }

    private sealed class Shelf : ResourceProvider
    {
        /// <summary>
        /// Static, so a test can set it without keeping hold of the provider; until then
        /// "materials.pmx" loads as null.
        /// </summary>
        public static byte[]? Materials { get; set; }

        protected override byte[]? Load(string name) => name switch
        {
            "doll.pmx" => Doll.Make().ToBytes(),
            "wave.vmd" => Doll.MakeWave().ToBytes(),
            "materials.pmx" => Materials,
            "nothing.tga" => MakePicture(255, 255, 255, 0),
            "green.tga" => MakePicture(0, 255, 0, 255),
            _ => null,
        };

        /// <summary>Four pixels of one colour.</summary>
        private static byte[] MakePicture(byte red, byte green, byte blue, byte alpha) =>
        [
            0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 2, 0, 32, 8,
            .. Enumerable.Repeat((byte[])[blue, green, red, alpha], 4).SelectMany(pixel => pixel),
        ];
    }
}
