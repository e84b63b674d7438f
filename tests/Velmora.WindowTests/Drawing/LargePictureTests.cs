using System.Numerics;
using Velmora.Engine.Drawing;

namespace Velmora.WindowTests.Drawing;

public sealed class LargePictureTests : WindowTest
{
    private const int Side = 600;

    [Fact]
    public void A_large_picture_is_sharp_again_when_it_is_shown_larger()
    {
        new SceneObject("camera").AddComponent<Camera>().HalfHeight = 200;
        SpriteRenderer picture = new SceneObject("picture").AddComponent<SpriteRenderer>();
        picture.Sprite = new Sprite(Texture.FromFile("stripes", MakeStripes())!) { PixelsPerUnit = 1 };
        picture.Transform.LocalScale = new Vector3(0.5f);

        Step();
        AssertPixel(new Color(0.5f, 0.5f, 0.5f), 150, 200);

        picture.Transform.LocalScale = Vector3.One;
        for (int i = 0; i < 500 && Picture[150, 200].R is > 0.1f and < 0.9f; i++)
        {
            Thread.Sleep(10);
            CountShown(1);
            Step();
        }

        Assert.Equal([0, 1], new[] { Picture[150, 200].R, Picture[151, 200].R }.Order());
    }

    /// <summary>Columns of black and white pixels in turn, as a file.</summary>
    private static byte[] MakeStripes()
    {
        byte[] pixels = new byte[Side * Side * 4];
        for (int i = 0; i < pixels.Length; i++)
            pixels[i] = (byte)(i % 8 < 4 || i % 4 == 3 ? 255 : 0);

        string file = Path.GetTempFileName();
        Texture.FromPixels("stripes", Side, Side, pixels)!.SavePng(file);
        byte[] png = File.ReadAllBytes(file);
        File.Delete(file);
        return png;
    }
}
