/*
 * Maps the property names used in animation curves to pairs of functions that read and write them
 * on a scene object. Each property travels as a Vector4, whatever its real size, so callers can
 * change one component by its index without knowing the type behind it. Find turns a curve name
 * such as "at.y" into a property and an index, and NameOf builds such names. AnimationReader takes
 * the names it allows from here, so a new entry in the table also becomes a valid attribute there.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.UI;

namespace Velmora.Engine.Animation;

/// <summary>What clips can move on an object, as up to four numbers.</summary>
internal sealed record AnimatedProperty(Func<SceneObject, Vector4> Read, Action<SceneObject, Vector4> Write)
{
    /// <summary>The numbers of a property, by their letters: "at.y", "color.a".</summary>
    private const string Letters = "xyzwrgba";

    /// <summary>The rotation by three angles; those about axes without a curve are 0.</summary>
    public static readonly AnimatedProperty Angles = new(
        static _ => Vector4.Zero,
        static (node, value) => node.Transform.LocalRotation = Transform.FromDegrees(value.AsVector3()));

    /// <summary>
    /// Angles has to stay declared above this table: static fields are initialized in the order of
    /// the text, and an entry made earlier would hold null.
    /// </summary>
    private static readonly Dictionary<string, AnimatedProperty> Known = new()
    {
        ["at"] = new(
            static node => node.Transform is LayoutTransform layout ? layout.AnchoredPosition.AsVector4() : ReadPosition(node),
            static (node, value) =>
            {
                // A rectangle is moved by its anchored position in two numbers, anything else by
                // its local position in three. The read function makes the same choice, so both
                // speak of the same value.
                if (node.Transform is LayoutTransform layout)
                    layout.AnchoredPosition = value.AsVector2();
                else
                    node.Transform.LocalPosition = value.AsVector3();
            }),
        ["scale"] = new(
            static node => node.Transform.LocalScale.AsVector4(),
            static (node, value) => node.Transform.LocalScale = value.AsVector3()),
        ["angle"] = new(
            static node => new Vector4(node.Transform.LocalAngle),
            static (node, value) => node.Transform.LocalAngle = value.X),
        ["size"] = new(
            static node => Layout(node).SizeOffset.AsVector4(),
            static (node, value) => Layout(node).SizeOffset = value.AsVector2()),
        ["anchorMin"] = new(
            static node => Layout(node).AnchorMin.AsVector4(),
            static (node, value) => Layout(node).AnchorMin = value.AsVector2()),
        ["anchorMax"] = new(
            static node => Layout(node).AnchorMax.AsVector4(),
            static (node, value) => Layout(node).AnchorMax = value.AsVector2()),
        ["color"] = new(
            static node => (node.GetComponent<Graphic>()?.Color ?? node.GetComponent<Renderer>()?.Color ?? Color.White).ToVector(),
            static (node, value) => Paint(node, Color.FromVector(value))),
        ["alpha"] = new(static node => new Vector4(Opacity.Get(node)), static (node, value) => Opacity.Set(node, value.X)),
        ["localPosition"] = new(ReadPosition, static (node, value) => node.Transform.LocalPosition = value.AsVector3()),

        ["localEulerAngles"] = Angles,
    };

    public static IEnumerable<string> Names => Known.Keys;

    /// <summary>The name of one number of a property.</summary>
    public static string NameOf(string property, int index) => $"{property}.{Letters[index]}";

    /// <summary>The property of a curve and which of its numbers is meant; none for an unknown one.</summary>
    public static (AnimatedProperty Property, int Index)? Find(string name)
    {
        // A name without a dot, such as "alpha", is looked up whole and means number 0.
        int dot = name.IndexOf('.');
        if (!Known.TryGetValue(dot < 0 ? name : name[..dot], out AnimatedProperty? property))
            return null;

        // The letters stand in two groups of four, so the remainder makes them equal: "color.a" is
        // found at 7 and gives 3, just as "color.w" does. A letter that is not among them gives -1
        // and so no property.
        int index = dot < 0 ? 0 : Letters.IndexOf(name[(dot + 1)..], StringComparison.Ordinal);
        return index < 0 ? null : (property, index % 4);
    }

    private static Vector4 ReadPosition(SceneObject node) => node.Transform.LocalPosition.AsVector4();

    /// <summary>
    /// Size and anchors exist only on a LayoutTransform, so a clip that moves them on another
    /// object fails with its name.
    /// </summary>
    private static LayoutTransform Layout(SceneObject node) => node.Transform as LayoutTransform
        ?? throw new InvalidOperationException($"'{node.Name}' is no rectangle that a clip could lay out.");

    /// <summary>
    /// Looks for a Graphic before a Renderer, in the same order as the read function of "color". An
    /// object with neither is left unchanged.
    /// </summary>
    private static void Paint(SceneObject node, Color color)
    {
        if (node.GetComponent<Graphic>() is { } graphic)
            graphic.Color = color;
        else if (node.GetComponent<Renderer>() is { } renderer)
            renderer.Color = color;
    }
}
