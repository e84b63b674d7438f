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
    [Fact]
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
            Vector3 glove = doll.Bones[Doll.Hand].transform.ToWorld(new Vector3(-0.2f, 0, 0));
            Vector4 seen = Vector4.Transform(new Vector4(glove, 1), camera.ToPerspective);
            Vector2 pixel = (Vector2.One + (new Vector2(seen.X, seen.Y) / seen.W)) * Picture.Size / 2;
            Color color = Picture[(int)pixel.X, (int)pixel.Y];
            Assert.Equal(Doll.HandColor.Y / Doll.HandColor.X, color.G / color.R, 1);
            Assert.Equal(Doll.HandColor.Z / Doll.HandColor.X, color.B / color.R, 1);
            Assert.InRange(color.R, Doll.HandColor.X / 2, Doll.HandColor.X + 0.01f);
        }
    }

    private static MMDModel Stand(int moment)
    {
        MMDModel doll = PmxLoader.Load("doll.pmx")!;
        doll.pos = new Vector3((moment - 1) * 4.5f, 0, 0);
        doll.rot = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.35f);

        AnimationClip wave = VmdLoader.Load("wave.vmd")!.CreateClip(doll.Transform)!;
        Animator animator = doll.SceneObject.AddComponent<Animator>();
        animator.States = new AnimatorStates("wave", new AnimatorState { Name = "wave", Clip = wave });
        animator.Speed = 0;
        animator.Play("wave", moment / 2f);
        return doll;
    }

    private sealed class Shelf : ResourceProvider
    {
        protected override byte[]? Load(string name) => name switch
        {
            "doll.pmx" => Doll.Make().ToBytes(),
            "wave.vmd" => Doll.MakeWave().ToBytes(),
            _ => null,
        };
    }
}
