using System.Numerics;
using Velmora.Engine.Drawing;

namespace Velmora.WindowTests.Drawing;

public sealed class LargePictureTests : WindowTest
{
    [WindowFact]
    public void A_large_picture_is_sharp_again_when_it_is_shown_larger()
    {
        new SceneObject("camera").AddComponent<Camera>().HalfHeight = 200;
        SpriteRenderer picture = new SceneObject("picture").AddComponent<SpriteRenderer>();
        picture.Sprite = new Sprite(Texture.FromFile("stripes", MakeStripes(600))!) { PixelsPerUnit = 1 };
        picture.Transform.LocalScale = new Vector3(0.5f);

        Step();
        AssertPixel(new Color(0.5f, 0.5f, 0.5f), 150, 200);

        picture.Transform.LocalScale = Vector3.One;
        StepUntil(() => Picture[150, 200].R is not (> 0.1f and < 0.9f));
        Assert.Equal([0, 1], new[] { Picture[150, 200].R, Picture[151, 200].R }.Order());
    }

    [WindowFact]
    public void A_large_picture_is_smooth_when_it_is_shown_smaller()
    {
        new SceneObject("camera").AddComponent<Camera>().HalfHeight = 200;
        SpriteRenderer picture = new SceneObject("picture").AddComponent<SpriteRenderer>();
        picture.Sprite = new Sprite(Texture.FromFile("stripes", MakeStripes(900))!) { PixelsPerUnit = 1 };
        Step();
        Assert.Equal([0, 1], new[] { Picture[150, 200].R, Picture[151, 200].R }.Order());

        // Whole columns would be passed over, and the others stand out.
        picture.Transform.LocalScale = new Vector3(0.3f);
        StepUntil(IsSmooth);
        CountShown(3);
        Assert.Equal(0, CountShown(5));

        bool IsSmooth() => Enumerable.Range(100, 50).All(x => Picture[x, 200].R is > 0.4f and < 0.6f);
    }

    [WindowFact]
    public void A_very_large_picture_shows_at_once_and_is_complete_soon()
    {
        Camera camera = new SceneObject("camera").AddComponent<Camera>();
        camera.HalfHeight = 200;
        camera.ClearColor = new Color(1, 0, 0);
        SpriteRenderer picture = new SceneObject("picture").AddComponent<SpriteRenderer>();
        picture.Sprite = new Sprite(Texture.FromFile("stripes", MakeStripes(1600))!) { PixelsPerUnit = 1 };

        Step();
        Assert.Equal(Picture[150, 200].R, Picture[150, 200].G);

        CountShown(10);
        Step();
        foreach (int y in new[] { 0, 200, 399 })
            Assert.Equal([0, 1], new[] { Picture[150, y].R, Picture[151, y].R }.Order());

        CountShown(3);
        Assert.Equal(0, CountShown(5));
    }

    [WindowFact]
    public void A_very_large_picture_that_is_still_written_to_shows_whole_at_once()
    {
        new SceneObject("camera").AddComponent<Camera>().HalfHeight = 200;
        var sheet = Texture.Create("sheet", 2048, 2048);
        sheet.Pixels.AsSpan().Fill(255);
        new SceneObject("picture").AddComponent<SpriteRenderer>().Sprite = new Sprite(sheet) { PixelsPerUnit = 1 };

        Step();
        AssertPixel(new Color(1, 1, 1), 150, 200);
    }

    /// <summary>Columns of black and white pixels in turn, as a file.</summary>
    private static byte[] MakeStripes(int side)
    {
        byte[] pixels = new byte[side * side * 4];
        for (int i = 0; i < pixels.Length; i++)
            pixels[i] = (byte)(i % 8 < 4 || i % 4 == 3 ? 255 : 0);

        string file = Path.GetTempFileName();
        Texture.FromPixels("stripes", side, side, pixels)!.SavePng(file);
        byte[] png = File.ReadAllBytes(file);
        File.Delete(file);
        return png;
    }
}
