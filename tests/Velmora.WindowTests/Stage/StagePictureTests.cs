using System.Numerics;
using Velmora.Data.Resources;
using Velmora.Engine.Drawing;
using Velmora.Engine.Templates;
using Velmora.Stage;

namespace Velmora.WindowTests.Stage;

public sealed class StagePictureTests : WindowTest
{
    private static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Stage", "meadow");

    /// <summary>
    /// The sky, which drifts, is drawn by a camera that turns it grey; the bear, which breathes, and the grass keep their
    /// colours. After a wanted change, look at the picture beside the tests and put it in place of "expected.png".
    /// </summary>
    [WindowFact]
    public void A_full_stage_looks_as_it_did()
    {
        ResourceProvider.Provider = new StoryFolder();
        Resources.Load<Template>("Game/Stage")!.Instantiate();
        CanvasManager.StageRandom = new Random(1);
        Assert.True(CanvasManager.Load("stage.xml"));
        CanvasManager.AddObject("background", "meadow");
        CanvasManager.AddObject("bear", "bear");
        CanvasManager.SetPos("bear", 180, 150, 0.9f);
        CanvasManager.CameraPos = new Vector2(20, 0);
        CameraManager.Instance.EffectOn(CameraManager.CameraType.BACKGROUND, CameraManager.EffectType.GRAY, exclusive: true);
        Step(128);
        Save("meadow");

        Texture expected = Texture.FromFile("expected", File.ReadAllBytes(Path.Combine(Folder, "expected.png")))!;
        Assert.Equal(expected.Size, Picture.Size);
        Assert.InRange(FindLargestDifference(expected, Picture), 0, 0.04f);
    }

    /// <summary>How far the colours of two pictures lie apart where they do most, seen in squares of ten pixels.</summary>
    private static float FindLargestDifference(Texture one, Texture other)
    {
        const int Side = 10;
        float largest = 0;
        for (int y = 0; y < one.Height; y += Side)
        {
            for (int x = 0; x < one.Width; x += Side)
            {
                Vector4 difference = Average(one, x, y) - Average(other, x, y);
                largest = Math.Max(largest, difference.Length());
            }
        }

        return largest;

        static Vector4 Average(Texture picture, int left, int bottom)
        {
            Vector4 sum = Vector4.Zero;
            for (int i = 0; i < Side * Side; i++)
                sum += picture[left + (i % Side), bottom + (i / Side)].ToVector();

            return sum / (Side * Side);
        }
    }

    private sealed class StoryFolder : ResourceProvider
    {
        protected override byte[] Load(string name) => File.ReadAllBytes(Path.Combine(Folder, name));
    }
}
