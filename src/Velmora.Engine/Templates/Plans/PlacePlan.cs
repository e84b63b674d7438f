using System.Numerics;
using System.Xml.Linq;
using Velmora.Engine.Objects;

namespace Velmora.Engine.Templates.Plans;

/// <summary>Where a template places an object, in the short words that its authors write.</summary>
internal sealed class PlacePlan
{
    private Vector2 anchorMin = new(0.5f);
    private Vector2 anchorMax = new(0.5f);
    private Vector2? pivot;
    private Vector2 size = new(100);

    // Distances from the lower left and the upper right corner of the parent.
    private Vector2 marginMin;
    private Vector2 marginMax;
    private Vector3 at;
    private Vector3 scale = Vector3.One;
    private float angle;

    /// <summary>The attributes that place an object.</summary>
    public static IReadOnlyList<string> Names { get; } =
        ["at", "scale", "angle", "anchor", "pivot", "size", "width", "height", "margin"];

    /// <summary>True when the template gives the object something that only a rectangle has.</summary>
    public bool IsLayout { get; private set; }

    public void Set(XAttribute attribute)
    {
        string text = attribute.Value;
        string name = attribute.Name.LocalName;
        name = name[(name.LastIndexOf('.') + 1)..];
        IsLayout |= name is not ("at" or "scale" or "angle");
        switch (name)
        {
            case "at":
                float[] place = Numbers.Read(text, attribute, 2, 3);
                at = new Vector3(place[0], place[1], place.Length > 2 ? place[2] : 0);
                break;
            case "scale":
                float[] factors = Numbers.Read(text, attribute, 1, 2, 3);
                scale = new Vector3(factors[0], factors.Length > 1 ? factors[1] : factors[0], factors.Length > 2 ? factors[2] : 1);
                break;
            case "angle":
                angle = Numbers.Read(text, attribute, 1)[0];
                break;
            case "anchor":
                (anchorMin, anchorMax) = ReadAnchor(text, attribute);
                break;
            case "pivot":
                pivot = ReadAnchor(text, attribute).Min;
                break;
            case "size":
                size = Numbers.ReadPair(text, attribute);
                break;
            case "width":
                size.X = Numbers.Read(text, attribute, 1)[0];
                break;
            case "height":
                size.Y = Numbers.Read(text, attribute, 1)[0];
                break;
            case "margin":
                (marginMin, marginMax) = ReadMargin(text, attribute);
                break;
        }
    }

    public void Apply(Transform transform)
    {
        transform.LocalScale = scale;
        if (angle != 0)
            transform.LocalAngle = angle;

        if (transform is LayoutTransform layout)
            Apply(layout);
        else
            transform.LocalPosition = at;
    }

    /// <summary>
    /// Along an axis on which the anchors lie apart, the margins decide about the size. Else the size counts, and
    /// the margin is the distance from the side to which the object is anchored.
    /// </summary>
    private void Apply(LayoutTransform layout)
    {
        Vector2 span = anchorMax - anchorMin;
        Vector2 turn = pivot ?? (anchorMin + (span / 2));
        Vector2 side = new(span.X > 0 ? turn.X : anchorMin.X, span.Y > 0 ? turn.Y : anchorMin.Y);

        layout.AnchorMin = anchorMin;
        layout.AnchorMax = anchorMax;
        layout.Pivot = turn;
        layout.SizeOffset = new Vector2(
            span.X > 0 ? -marginMin.X - marginMax.X : size.X,
            span.Y > 0 ? -marginMin.Y - marginMax.Y : size.Y);
        layout.AnchoredPosition = new Vector2(at.X, at.Y) + (marginMin * (Vector2.One - side)) - (marginMax * side);
        if (at.Z != 0)
            layout.LocalPosition = layout.LocalPosition with { Z = at.Z };
    }

    /// <summary>Reads "top left", "bottom stretch", a point as two numbers, or both corners as four.</summary>
    private static (Vector2 Min, Vector2 Max) ReadAnchor(string text, XAttribute source)
    {
        if (Numbers.TryRead(text, out _))
        {
            float[] numbers = Numbers.Read(text, source, 2, 4);
            return (new Vector2(numbers[0], numbers[1]), new Vector2(numbers[^2], numbers[^1]));
        }

        float? x = null;
        float? y = null;
        bool stretches = false;
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left": x = 0; break;
                case "right": x = 1; break;
                case "bottom": y = 0; break;
                case "top": y = 1; break;
                case "stretch": stretches = true; break;
                case "center": break;
                default:
                    string[] words = ["left", "right", "bottom", "top", "stretch", "center"];
                    throw new TemplateException(source, $"'{word}' is no side to anchor to.{Suggestion.For(word, words)}");
            }
        }

        return (new Vector2(x ?? Free(0), y ?? Free(0)), new Vector2(x ?? Free(1), y ?? Free(1)));

        float Free(float end) => stretches ? end : 0.5f;
    }

    /// <summary>Reads one number for all sides, two for the sides and for top and bottom, or left, top, right and bottom.</summary>
    private static (Vector2 Min, Vector2 Max) ReadMargin(string text, XAttribute source) => Numbers.Read(text, source, 1, 2, 4) switch
    {
        [float left, float top, float right, float bottom] => (new Vector2(left, bottom), new Vector2(right, top)),
        float[] sides => (new Vector2(sides[0], sides[^1]), new Vector2(sides[0], sides[^1])),
    };
}
