using System.Numerics;
using Velmora.Core.Util.Display;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Motion;

/// <summary>Lets its object swing softly between where it is and somewhere near, for ever.</summary>
public sealed class Swing : Component
{
    private Vector3 position;
    private Vector3 scale;
    private float angle;
    private Graphic? graphic;
    private float alpha;

    /// <summary>How long it takes to go and come back.</summary>
    public float Seconds { get; set; } = 4;

    /// <summary>Where in its swing the object begins, as part of the whole.</summary>
    public float Start { get; set; }

    public Vector2 Way { get; set; }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Turn { get; set; }

    /// <summary>Times the size.</summary>
    public Vector2 Growth { get; set; } = Vector2.One;

    /// <summary>Times the alpha.</summary>
    public float Fading { get; set; } = 1;

    protected override void OnWake()
    {
        position = Transform.LocalPosition;
        scale = Transform.LocalScale;
        angle = Transform.LocalAngle;
        graphic = SceneObject.GetComponent<Graphic>();
        alpha = graphic?.Color.A ?? 1;
    }

    protected override void OnFrame()
    {
        double turns = (Clock.Time / Seconds) + Start;
        float part = (1 - MathF.Cos((float)(turns % 1) * MathF.Tau)) / 2;

        if (Way != default)
            Transform.LocalPosition = position + new Vector3(Way * part, 0);

        if (Turn != 0)
            Transform.LocalAngle = angle + (Turn * part);

        if (Growth != Vector2.One)
            Transform.LocalScale = scale * new Vector3(Vector2.Lerp(Vector2.One, Growth, part), 1);

        if (Fading != 1 && graphic is not null)
            graphic.SetAlpha(alpha * float.Lerp(1, Fading, part));
    }
}
