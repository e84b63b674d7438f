using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;
using Velmora.Stage.Layers;

namespace Velmora.Tests.Stage;

public sealed class ScreenFitTests : EngineTest
{
    [Theory]
    [InlineData(ScreenFit.FitType.NOBORDER, 1, 1, -7.1875, 0)]
    [InlineData(ScreenFit.FitType.SHOWALL, 0.28125, 0.28125, 0, 3.59375)]
    [InlineData(ScreenFit.FitType.EXACTFIT, 0.28125, 1, 0, 0)]
    [InlineData(ScreenFit.FitType.WIDTHFIT, 0.28125, 0.28125, 0, 3.59375)]
    [InlineData(ScreenFit.FitType.HEIGHTFIT, 1, 1, -7.1875, 0)]
    public void A_picture_fits_the_view(ScreenFit.FitType type, float scaleX, float scaleY, float x, float y)
    {
        Backend.WindowSize = (1080, 1920);
        Make<Camera>().IsMain = true;
        Step();

        SceneObject picture = SceneObject.CreateDetached("picture");
        picture.AddComponent(new SpriteRenderer { Sprite = new Sprite(Texture.FromPixels("wide", 20, 10, new byte[800])!) { PixelsPerUnit = 1 } });
        picture.AddComponent(new ScreenFit { Type = type, xPivot = ScreenFit.HorizontalPivot.RIGHT, yPivot = ScreenFit.VerticalPivot.TOP });
        picture.SetParent(null);

        Assert.Equal(new Vector3(scaleX, scaleY, 1), picture.Transform.LocalScale);
        Assert.Equal(new Vector3(x, y, 0), picture.Transform.LocalPosition);
    }
}
