/*
 * Checks what a canvas hands to the renderer: the order of its graphics, their alpha, clips and
 * masks, its scale, and how it sits before a camera. Tests build a small tree with Place, call
 * Step, and read the items of the last frame. Two more tests guard the cost of a canvas at rest,
 * one by counting mesh builds in Counting and one by measuring allocated memory.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Layout;

namespace Velmora.Engine.Tests.UI;

public sealed class CanvasTests : CanvasTest
{
    private static readonly Rect Area = new(10, 10, 40, 20);

    [Fact]
    public void Graphics_are_drawn_canvas_by_canvas_in_tree_order()
    {
        Graphic panel = Place<Graphic>("panel", Area);
        Place<Graphic>("on panel", Area, panel.SceneObject);
        Graphic raised = Place<Graphic>("raised", Area, panel.SceneObject);
        // A canvas of its own takes the graphic out of the tree order: with order 2 it comes after
        // "last", though its parent comes first.
        raised.SceneObject.AddComponent<Canvas>().Order = 2;
        Graphic last = Place<Graphic>("last", Area);
        // With alpha 0 a graphic is left out of the frame altogether, so "clear" is missing from
        // the names below.
        Place<Graphic>("clear", Area).SceneObject.AddComponent<CanvasGroup>().Alpha = 0;

        Step();
        Assert.Equal(["panel", "on panel", "last", "raised"], Drawn());

        last.SceneObject.SetParent(last.SceneObject.Parent, asFirst: true);
        raised.SceneObject.IsActive = false;
        Step();
        Assert.Equal(["last", "panel", "on panel"], Drawn());
    }

    [Fact]
    public void Groups_and_clips_reach_through_all_that_lies_in_them()
    {
        RectClip outer = Place<RectClip>("outer", new Rect(100, 100, 200, 200));
        outer.SceneObject.AddComponent<CanvasGroup>().Alpha = 0.5f;
        RectClip inner = Place<RectClip>("inner", new Rect(150, 150, 200, 200), outer.SceneObject);
        CanvasGroup group = inner.SceneObject.AddComponent<CanvasGroup>();
        group.Alpha = 0.5f;
        // The canvas on the graphic checks that a nested canvas does not escape the groups and
        // clips above it.
        Place<Graphic>("graphic", Area, inner.SceneObject).SceneObject.AddComponent<Canvas>();

        Step();
        DrawItem item = Assert.Single(Backend.LastFrame!.Items);
        Assert.Equal(0.25f, item.Color.A);
        // Outer covers 100 to 300 on both axes. Inner starts at 100 + 150 = 250 and reaches to
        // 450, so 250 to 300 is what they share. The alphas multiply to 0.5 × 0.5 = 0.25.
        Assert.Equal(new Rect(250, 250, 50, 50), item.Clip);

        group.IgnoresParents = true;
        Step();
        Assert.Equal(0.5f, Backend.LastFrame!.Items[0].Color.A);

        // Inner now starts at a height of 550, above the upper edge of outer at 300. Nothing is
        // left of the clip, so the graphic is not drawn.
        inner.Layout.AnchoredPosition += new Vector2(0, 300);
        Step();
        Assert.Empty(Backend.LastFrame!.Items);
    }

    [Fact]
    public void A_mask_shapes_what_lies_below_its_picture()
    {
        Graphic shape = Place<Graphic>("shape", Area);
        PictureMask mask = shape.SceneObject.AddComponent<PictureMask>();
        Place<Graphic>("portrait", Area, shape.SceneObject);
        Place<Graphic>("beside", Area);

        // The shape disappears from the drawn items but still serves as the mask of its child; its
        // sibling stays free of it.
        mask.ShowsPicture = false;
        Step();
        Assert.Equal(["portrait", "beside"], Drawn());
        Assert.Equal(shape, Backend.LastFrame!.Items[0].Mask?.Shape.Source);
        Assert.Null(Backend.LastFrame!.Items[1].Mask);
    }

    [Theory]
    [InlineData(0, 828, 1104)]
    [InlineData(1, 1104, 1472)]
    public void A_scaler_keeps_the_width_or_height_that_it_matches(float match, float width, float height)
    {
        CanvasScaler scaler = Root.AddComponent<CanvasScaler>();
        scaler.ReferenceSize = new Vector2(828, 1472);
        scaler.Match = match;

        Backend.WindowSize = (600, 800);
        Step();
        var canvas = (LayoutTransform)Root.Transform;
        Assert.Equal(new Vector2(width, height), Vector2.Round(canvas.Size));
        // Only the canvas's own units change; on the screen it still fills the window.
        Assert.Equal(new Vector2(600, 800), Vector2.Round(canvas.ScreenRect.Size));
    }

    [Fact]
    public void A_canvas_with_a_camera_fills_its_view_wherever_it_looks()
    {
        Camera camera = Make<Camera>("camera");
        camera.Transform.LocalPosition = new Vector3(1000, 500, -10);
        camera.HalfHeight = 3;
        Root.GetComponent<Canvas>()!.Camera = camera;
        Graphic graphic = Place<Graphic>("graphic", Area);

        Assert.Equal(Area, Rounded(graphic.Layout.ScreenRect));
        // The view is 6 units high for 800 pixels, so a pixel is 0.0075 units. The left edge is
        // 1000 - 2.25 and ten pixels add 0.075, which gives 997.825; the lower edge gives 500 - 3
        // + 0.075 = 497.075. The canvas lies 100 units before the camera, at -10 + 100 = 90.
        Assert.Equal(new Vector3(997.825f, 497.075f, 90), graphic.Transform.Position);

        camera.Transform.LocalPosition = new Vector3(0, 0, -10);
        Step();
        Assert.Equal(Area, Rounded(graphic.Layout.ScreenRect));
        Assert.Equal(camera, Backend.LastFrame!.Passes[0].Camera);
        Assert.Equal(1, Backend.LastFrame!.Passes[0].ItemCount);
    }

    [Fact]
    public void Nothing_is_built_anew_while_nothing_changes()
    {
        Counting graphic = Place<Counting>("graphic", Area);
        Steps(3);
        Assert.Equal(1, graphic.Builds);

        // Moving keeps the mesh, as its corners do not depend on the place; a new size needs new
        // corners.
        graphic.Layout.AnchoredPosition += Vector2.One;
        Step();
        Assert.Equal(1, graphic.Builds);

        graphic.Layout.SizeOffset += Vector2.One;
        Step();
        Assert.Equal(2, graphic.Builds);
    }

    [Fact]
    public void An_idle_canvas_makes_no_garbage()
    {
        ScrollView view = Place<ScrollView>("view", Area);
        view.Content = Place<ColumnLayout>("column", Area, view.SceneObject).Layout;
        Place<Image>("image", Area, view.Content.SceneObject).SceneObject.AddComponent<Button>();
        Place<Label>("label", Area, view.Content.SceneObject).Text = "Text";
        // The pointer rests within the view, so the work of finding what lies under it is measured
        // too.
        MoveTo(20, 20);
        // These frames let layout, meshes and letters settle before the measuring starts.
        Steps(5);

        long before = GC.GetAllocatedBytesForCurrentThread();
        Steps(20);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    /// <summary>
    /// Takes away the small errors that the way through world units and back leaves in a rectangle.
    /// </summary>
    private static Rect Rounded(Rect rect) => new(Vector2.Round(rect.Min), Vector2.Round(rect.Size));

    private sealed class Counting : Graphic
    {
        public int Builds { get; private set; }

        protected override void BuildMesh(Mesh mesh)
        {
            base.BuildMesh(mesh);
            Builds++;
        }
    }
}
