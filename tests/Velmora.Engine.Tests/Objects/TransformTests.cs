using System.Numerics;

namespace Velmora.Engine.Tests.Objects;

public sealed class TransformTests : EngineTest
{
    [Fact]
    public void World_places_follow_every_change_at_once()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        child.Transform.LocalPosition = new Vector3(10, 0, 0);
        Assert.Equal(new Vector3(10, 0, 0), child.Transform.Position);

        parent.Transform.LocalAngle = 90;
        parent.Transform.LocalScale = new Vector3(2, 2, 1);
        AssertNear(new Vector3(0, 20, 0), child.Transform.Position);
    }

    [Fact]
    public void A_new_parent_keeps_the_world_place_or_the_local_values()
    {
        var parent = new SceneObject("parent");
        parent.Transform.LocalPosition = new Vector3(5, 5, 0);
        parent.Transform.LocalScale = new Vector3(-2, 2, 1);
        var keeping = new SceneObject("keeping");
        keeping.Transform.LocalPosition = new Vector3(1, 1, 3);
        keeping.Transform.LocalAngle = 30;
        Vector3 tip = keeping.Transform.ToWorld(Vector3.UnitX);
        var moving = new SceneObject("moving");
        moving.Transform.LocalPosition = new Vector3(1, 1, 3);

        keeping.SetParent(parent);
        moving.SetParent(parent, keepWorld: false);

        AssertNear(new Vector3(1, 1, 3), keeping.Transform.Position);
        AssertNear(tip, keeping.Transform.ToWorld(Vector3.UnitX));
        AssertNear(new Vector3(-0.5f, 0.5f, 1), keeping.Transform.LocalScale);
        AssertNear(new Vector3(3, 7, 3), moving.Transform.Position);
    }

    [Fact]
    public void A_zero_scale_has_no_way_back()
    {
        var node = new SceneObject("flat");
        node.Transform.LocalScale = new Vector3(0, 1, 1);
        Assert.Null(node.Transform.ToLocal(Vector3.Zero));
    }

    [Fact]
    public void Rectangles_follow_anchors_pivot_and_offsets()
    {
        var parent = new SceneObject("parent", isLayout: true);
        var child = new SceneObject("child", parent, isLayout: true);
        var outer = (LayoutTransform)parent.Transform;
        var inner = (LayoutTransform)child.Transform;
        outer.SizeOffset = new Vector2(800, 600);

        inner.Fill(margin: 50);
        Assert.Equal(new Vector2(700, 500), inner.Size);
        Assert.Equal(new Vector2(50), inner.OffsetMin);

        inner.Pivot = Vector2.Zero;
        inner.AnchorMin = inner.AnchorMax = Vector2.One;
        inner.SizeOffset = new Vector2(100, 40);
        inner.AnchoredPosition = new Vector2(-110, -50);
        Assert.Equal(new Vector3(290, 250, 0), inner.Position);

        outer.SizeOffset = new Vector2(400, 300);
        Assert.Equal(new Vector3(90, 100, 0), inner.Position);
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.0001f, $"Expected {expected}, got {actual}.");
}
