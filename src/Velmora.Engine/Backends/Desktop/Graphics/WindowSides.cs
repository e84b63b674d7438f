using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>How the scene goes on where the window is wider or higher than the view: blurred, dimmed, and mirrored at the view's edges.</summary>
internal sealed class WindowSides
{
    /// <summary>The blurred scene needs no more than this part of the view's pixels, each way.</summary>
    public const int Coarseness = 8;

    /// <summary>Pixels of the small picture from one look of the blur to the next.</summary>
    private const float Reach = 1.3f;

    private readonly Material copy = new("Sprite");
    private readonly Material[] blurs = [new("Blur"), new("Blur")];
    private readonly Material[] materials = [new("Beside"), new("Beside")];

    /// <summary>Makes the scene smaller by halves, so that nothing is lost, and blurs it each way.</summary>
    public ScreenStep[] Soften(int width, int height)
    {
        blurs[0].Set("Step", new Vector4(Reach / width, 0, 0, 0));
        blurs[1].Set("Step", new Vector4(0, Reach / height, 0, 0));
        const float Part = 1f / Coarseness;
        return [new(copy, Part * 4), new(copy, Part * 2), new(copy, Part), .. blurs.Select(blur => new ScreenStep(blur, Part))];
    }

    /// <summary>The parts of the window beside the view, and what each is drawn with.</summary>
    public IEnumerable<(PixelArea Area, Material Material)> Find((int Width, int Height) window, PixelArea view)
    {
        PixelArea[] areas = view.Width < window.Width
            ? [new(0, 0, view.Left, window.Height), new(view.Right, 0, window.Width, window.Height)]
            : [new(0, 0, window.Width, view.Bottom), new(0, view.Top, window.Width, window.Height)];
        foreach ((PixelArea area, Material material) in areas.Zip(materials))
        {
            Vector2 size = new(view.Width, view.Height);
            Vector2 place = new Vector2(area.Left - view.Left, area.Bottom - view.Bottom) / size;
            Vector2 part = new Vector2(area.Width, area.Height) / size;
            material.Set("Place", new Vector4(place, part.X, part.Y));
            if (area is { Width: > 0, Height: > 0 })
                yield return (area, material);
        }
    }
}
