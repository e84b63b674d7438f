/*
 * Checks the extensions that search a tree of scene objects, attach and create children, and call
 * a component's method by its name. The trees are built from the engine's own objects, with Lamp
 * as a component whose state shows whether a call arrived. Delays run on the stepped test clock.
 */
using System.Numerics;
using Velmora.Engine.Tests;

namespace Velmora.Tests.Core.Util;

public sealed class SceneObjectExtensionTests : EngineTest
{
    private sealed class Lamp : Component
    {
        public string Light { get; private set; } = "off";

        public void Switch(string light) => Light = light;
    }

    [Fact]
    public void Children_are_found_by_name_and_type_depth_first()
    {
        var root = new SceneObject("root");
        var shelf = new SceneObject("shelf", root);
        _ = new SceneObject("lamp", shelf);
        Lamp inner = Make<Lamp>("lamp", shelf);
        Make<Lamp>("lamp", root);

        // The first "lamp" on the shelf has no Lamp component and is passed over. The inner one
        // then comes before the lamp directly under root, because the shelf is searched to its end
        // first.
        Assert.Same(inner, root.Child<Lamp>("lamp"));
        Assert.Null(root.Child<Lamp>("Lamp"));
        Assert.Null(root.FindComponent<Lamp>("shelf/lamp/lamp"));
        // The search begins with the object itself.
        Assert.Same(inner, inner.SceneObject.Child<Lamp>("lamp"));

        // The inner lamp is not switched off itself; the inactive shelf above it is enough to hide
        // it.
        shelf.IsActive = false;
        Assert.NotSame(inner, root.Child<Lamp>("lamp", includeInactive: false));
    }

    [Fact]
    public void An_added_child_takes_its_place_and_layer_from_the_call_and_the_parent()
    {
        var parent = new SceneObject("parent", isLayout: true) { Layer = 5 };
        parent.Transform.LocalScale = new Vector3(2);
        SceneObject child = SceneObject.CreateDetached("child");
        SceneObject grandchild = child.CreateChild("grandchild");
        child.Transform.LocalAngle = 30;

        // The position comes from the call, while scale and rotation are reset, so the 30 degrees
        // are lost. The parent's layer reaches the grandchild too.
        parent.AddChild(child, new Vector3(1, 2, 3));

        Assert.Equal(new Vector3(1, 2, 3), child.Transform.LocalPosition);
        Assert.Equal(Vector3.One, child.Transform.LocalScale);
        Assert.Equal(Quaternion.Identity, child.Transform.LocalRotation);
        Assert.Equal(5, grandchild.Layer);
        // A new child takes the kind of transform its direct parent has. Being put under a layout
        // parent did not change the detached child's own kind.
        Assert.IsType<LayoutTransform>(parent.CreateChild("part").Transform);
        Assert.IsNotType<LayoutTransform>(child.CreateChild("thing").Transform);
    }

    [Fact]
    public void A_call_by_name_comes_at_once_or_after_its_delay()
    {
        Lamp lamp = Make<Lamp>();

        // Without a delay the method runs within the call, before any step.
        lamp.InvokeDelayed("Switch", 0, "low");
        Assert.Equal("low", lamp.Light);

        lamp.InvokeDelayed("Switch", 0.25f, "high");
        // Both steps are exact in binary, so together they reach 0.25 without a rounding gap.
        Step(0.125f);
        Assert.Equal("low", lamp.Light);
        Step(0.125f);
        Assert.Equal("high", lamp.Light);
    }
}
