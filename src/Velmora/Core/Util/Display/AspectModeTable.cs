using Velmora.Engine.Drawing;

namespace Velmora.Core.Util.Display;

/// <summary>The shape of the screen.</summary>
public static class AspectModeTable
{
    /// <summary>Upright shapes, width to height.</summary>
    public enum AspectMode
    {
        TwoToThree,
        FourToThree,
        NineToSixteen,
        NineToNineteenPointFive,
    }

    /// <summary>Height by width of each shape.</summary>
    public static OrderedDictionary<AspectMode, float> Ratios { get; } = new()
    {
        [AspectMode.TwoToThree] = 3f / 2,
        [AspectMode.FourToThree] = 4f / 3,
        [AspectMode.NineToSixteen] = 16f / 9,
        [AspectMode.NineToNineteenPointFive] = 19.5f / 9,
    };

    public static int ScreenWidth => Screen.Width;

    public static int ScreenHeight => Screen.Height;

    /// <summary>Width by height.</summary>
    public static float AspectRatio => ScreenHeight < 1 ? 1 : (float)ScreenWidth / ScreenHeight;

    /// <summary>The shape nearest to the screen's.</summary>
    public static AspectMode GetAspectMode()
    {
        float ratio = (float)ScreenHeight / ScreenWidth;
        return Ratios.MinBy(entry => MathF.Abs(ratio - entry.Value)).Key;
    }
}
