/*
 * Checks how columns, rows, grids and fitters place and size their children. Positions count from
 * the lower left corner with y upwards, so the first child of a column has the highest y. Sizes
 * and rectangles are read straight after a change and are already up to date; only the last test
 * runs frames, to tell a new child from a settled one. Wordy stands in for a text whose height
 * depends on its width.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Text;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Layout;

namespace Velmora.Engine.Tests.UI.Layout;

public sealed class LayoutTests : CanvasTest
{
    [Fact]
    public void A_column_is_in_place_right_after_its_children_were_made()
    {
        ColumnLayout column = Place<ColumnLayout>("column", new Rect(0, 0, 200, 400));
        column.Padding = new Padding(10);
        column.Spacing = 5;
        Graphic first = Place<Graphic>("first", new Rect(0, 0, 50, 100), column.SceneObject);
        Graphic second = Place<Graphic>("second", new Rect(0, 0, 50, 30), column.SceneObject);
        // From the top of 400: 10 of padding, 100 for the first child, 5 of spacing and 30 for its
        // own height leave 255.
        Assert.Equal(new Rect(10, 255, 50, 30), second.Layout.ScreenRect);

        first.SceneObject.IsActive = false;
        // An inactive child takes up neither room nor spacing: 400 - 10 - 30 = 360.
        Assert.Equal(new Rect(10, 360, 50, 30), second.Layout.ScreenRect);

        column.Horizontal = HorizontalAlignment.Right;
        column.Vertical = VerticalAlignment.Bottom;
        // On the right x is 200 - 10 - 50 = 140, and at the bottom only the padding of 10 lies
        // below.
        Assert.Equal(new Rect(140, 10, 50, 30), second.Layout.ScreenRect);
    }

    [Fact]
    public void A_row_shares_room_by_what_its_children_ask_for()
    {
        RowLayout row = Place<RowLayout>("row", new Rect(0, 0, 400, 50));
        row.ChildWidth = ChildSize.Content;
        row.ChildHeight = ChildSize.Fill;
        LayoutElement icon = Place<LayoutElement>("icon", new Rect(0, 0, 1, 1), row.SceneObject);
        icon.MinWidth = 40;
        Wordy text = Place<Wordy>("text", new Rect(0, 0, 1, 1), row.SceneObject);
        text.SceneObject.AddComponent<LayoutElement>().GrowWidth = 1;
        // The icon needs 40 and the text asks for 200. The 160 left over go to the text, the only
        // one with a GrowWidth.
        Assert.Equal([40, 360], Widths(row));
        Assert.Equal(50, text.Layout.Size.Y);

        row.Layout.Size = new Vector2(100, 50);
        // There is too little room for 40 + 200, so the text gives way and the minimum of the icon
        // holds.
        Assert.Equal([40, 60], Widths(row));

        // A text wraps before anything beside it gets narrower.
        icon.MinWidth = 0;
        // The same 40 is now a wish and no longer a minimum, which makes a difference only once
        // the row is narrower than the icon.
        icon.Width = 40;
        Assert.Equal([40, 60], Widths(row));
        row.Layout.Size = new Vector2(30, 50);
        Assert.Equal([30, 0], Widths(row));
    }

    [Fact]
    public void Content_sets_the_size_from_the_inside_out()
    {
        ColumnLayout bubble = Place<ColumnLayout>("bubble", new Rect(0, 0, 100, 100));
        bubble.Padding = new Padding(20, 10);
        bubble.ChildWidth = bubble.ChildHeight = ChildSize.Content;
        ContentFitter fitter = bubble.SceneObject.AddComponent<ContentFitter>();
        fitter.FitsHeight = true;
        Wordy text = Place<Wordy>("text", default, bubble.SceneObject);
        // The width is fixed at 100, and 20 of padding on either side leave 60 for the text, which
        // then needs a height of 100.
        Assert.Equal(new Vector2(100, 10 + (6000f / 60) + 10), bubble.Layout.Size);

        fitter.FitsWidth = true;
        // Now the width comes from the text, 200 + 2 * 20, and has to be settled before the
        // height: 6000 / 200 = 30, and 2 * 10 of padding.
        Assert.Equal(new Vector2(240, 50), bubble.Layout.Size);
        Assert.Equal(new Vector2(200, 30), text.Layout.Size);

        text.SceneObject.AddComponent<LayoutElement>().MaxWidth = 100;
        // The limit narrows the text to 100, which makes it 60 high: 100 + 40 by 60 + 20.
        Assert.Equal(new Vector2(140, 80), bubble.Layout.Size);
    }

    [Fact]
    public void A_column_makes_room_for_what_sizes_itself()
    {
        ColumnLayout column = Place<ColumnLayout>("column", new Rect(0, 0, 300, 300));
        Wordy text = Place<Wordy>("text", new Rect(0, 0, 100, 5), column.SceneObject);
        Graphic below = Place<Graphic>("below", new Rect(0, 0, 10, 10), column.SceneObject);
        text.SceneObject.AddComponent<ContentFitter>().FitsHeight = true;
        // The text keeps its width of 100 and its fitter turns the height of 5 into 60, which the
        // column must use to place what is below.
        Assert.Equal(300 - 60 - 10, below.Layout.ScreenRect.Y);
    }

    /// <summary>
    /// The rectangle is that of the fifth cell. With neither number given, three columns fit into
    /// 340 (3 * 100 + 2 * 20), which puts it in the second column of the second row. Two columns
    /// put it first in the third row. A single row puts it at 4 * 120 = 480, beyond the width of
    /// the grid.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 120, 405)]
    [InlineData(2, 0, 0, 345)]
    [InlineData(0, 1, 480, 465)]
    public void A_grid_fills_its_width_or_a_number_of_columns_or_rows(int columns, int rows, float x, float y)
    {
        GridLayout grid = Place<GridLayout>("grid", new Rect(0, 0, 340, 500));
        grid.CellSize = new Vector2(100, 50);
        grid.Spacing = new Vector2(20, 10);
        // The negative padding lifts the first row above the upper edge, to y = 500 + 15 - 50 =
        // 465. Each further row lies 60 lower.
        grid.Padding = new Padding(0, -15, 0, 0);
        grid.Columns = columns;
        grid.Rows = rows;
        Graphic last = Enumerable.Range(0, 5).Select(i => Place<Graphic>($"{i}", default, grid.SceneObject)).ToArray()[4];

        Assert.Equal(new Rect(x, y, 100, 50), last.Layout.ScreenRect);
    }

    [Fact]
    public void A_place_given_to_a_new_child_leaves_the_last_word_to_the_layout()
    {
        RowLayout row = Place<RowLayout>("row", new Rect(0, 0, 400, 50));
        Place<Graphic>("first", new Rect(0, 0, 100, 50), row.SceneObject);
        Graphic second = Place<Graphic>("second", new Rect(0, 0, 100, 50), row.SceneObject);
        _ = second.Layout.Size;
        // The child is still new in this frame, so the row overrules the position and puts it
        // after the 100 of the first.
        second.Layout.AnchoredPosition = Vector2.Zero;
        Assert.Equal(100, second.Layout.ScreenRect.X);

        Step();
        // Once a frame has passed, a shift from outside stays, and the next two frames do not take
        // it back.
        second.Layout.AnchoredPosition += new Vector2(7, 0);
        Steps(2);
        Assert.Equal(107, second.Layout.ScreenRect.X);
    }

    /// <summary>
    /// Reads the widths in the order of the children, rounded so that small errors of float do not
    /// fail a comparison. The cast needs a LayoutTransform on each child.
    /// </summary>
    private static IEnumerable<float> Widths(LayoutGroup group) =>
        group.SceneObject.Children.Select(child => MathF.Round(((LayoutTransform)child.Transform).Size.X, 3));

    /// <summary>A text of 6000 square units that likes to stand in lines of 200.</summary>
    private sealed class Wordy : Component, ILayoutContent
    {
        public float PreferredWidth => 200;

        /// <summary>
        /// Uses the width that the layout has given, so a width must be set before this height
        /// means anything. A width of 0 gives infinity, not an exception.
        /// </summary>
        public float PreferredHeight => 6000 / Layout.Size.X;
    }
}
