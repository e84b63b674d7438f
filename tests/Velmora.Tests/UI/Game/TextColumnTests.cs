/*
 * Checks the column of story lines: where they stand, how many are kept, how they scroll and how
 * one is typed. Lines go in through Say or the UI and are read back from the scene sorted by
 * height, so the newest, which stands at 0, comes first. New lines take some frames to settle, so
 * the tests step before they read positions. Restored history has to stand there without a step.
 */
using System.Numerics;
using Velmora.Engine.UI;
using Velmora.Scenario.Commands;
using Velmora.UI.Game.Text;

namespace Velmora.Tests.UI.Game;

public sealed class TextColumnTests : EpisodeTest
{
    private GameTextScrollerUI Column => (GameTextScrollerUI)UI.GameText!;

    /// <summary>The lines as they stand, from the top.</summary>
    private IEnumerable<GameTextScrollerItemUI> Lines =>
        Column.SceneObject.GetComponentsBelow<GameTextScrollerItemUI>().OrderByDescending(line => line.Layout.AnchoredPosition.Y);

    private IEnumerable<string> Texts => Lines.Select(line => line.GetContext());

    /// <summary>
    /// Either way of dimming is enough: a group that is partly transparent, or a shade that can be
    /// seen.
    /// </summary>
    private static bool IsDimmed(GameTextScrollerItemUI line) =>
        line.SceneObject.GetComponent<CanvasGroup>()!.Alpha < 1 || line.Shades.Exists(shade => shade.Color.A > 0);

    [Fact]
    public void Lines_that_come_fast_all_find_their_place()
    {
        for (int i = 1; i <= 12; i++)
        {
            Say(i % 2 == 0 ? "" : "Mira", $"{i}");
            // Three frames a line, against the thirty that other tests wait, let the next line
            // come while the column may still be moving.
            Steps(3);
        }

        Steps(30);
        // Ten of the twelve lines are left: Range(3, 10) runs from 3 to 12 and is reversed, so 1
        // and 2 have gone. Each stands 200 below the next newer one, from 0 down to -1800.
        Assert.Equal(Enumerable.Range(3, 10).Reverse().Select(i => $"{i}"), Texts);
        Assert.Equal(Enumerable.Range(0, 10).Select(i => i * -200f), Lines.Select(line => line.Layout.AnchoredPosition.Y));
        // Distinct yields values in the order they first appear, so this says that the newest line
        // is bright and that an older one is dimmed.
        Assert.Equal([false, true], Lines.Select(IsDimmed).Distinct());
        Assert.All(Lines, line => Assert.Equal(Vector3.One, line.Transform.LocalScale));
    }

    [Fact]
    public void The_player_scrolls_back_with_the_wheel_and_a_new_line_comes_into_sight()
    {
        for (int i = 0; i < 8; i++)
            Say("Mira", $"{i}");

        Steps(30);
        Backend.Next.Pointer = new Vector2(400, 1200);
        Backend.Next.Wheel = new Vector2(0, -3);
        Steps(60);
        LayoutTransform content = Column.ScrollRect!.Content!;
        Assert.Equal(400, content.AnchoredPosition.Y, 1);

        Say("Mira", "new");
        Steps(30);
        Assert.Equal(0, content.AnchoredPosition.Y, 1);
    }

    [Fact]
    public void What_was_read_before_stands_there_at_once()
    {
        TextCommand[] read = [.. Enumerable.Range(1, 25).Select(i => new TextCommand { Speaker = "orrin", Text = $"{i}" })];
        UI.TextBoxHidden = true;
        UI.RestoreLogHistory(read);
        UI.TextBoxHidden = false;

        // Of 25 lines the last ten remain, 16 to 25, and no frame has passed since they were
        // restored.
        Assert.Equal(Enumerable.Range(16, 10).Reverse().Select(i => $"{i}"), Texts);
        UI.ClearTextDialog();
        Step();
        Assert.Empty(Texts);
    }

    [Fact]
    public void A_line_stands_towards_who_speaks()
    {
        Say("Orrin", "left", "LEFT");
        Say("Mira", "right", "right");
        Say("", "nobody");
        Steps(30);

        // Newest first: the line without a speaker stands in the middle and has no speaker box,
        // Mira's is moved 30 to the right and Orrin's 30 to the left. "LEFT" and "right" show that
        // the side may come in capitals or small letters.
        Assert.Equal([0, 30, -30], Lines.Select(line => line.Body!.AnchoredPosition.X));
        Assert.Equal([false, true, true], Lines.Select(line => line.SpeakerBox is { SceneObject.IsActive: true }));
    }

    [Fact]
    public void A_line_whose_template_wishes_it_is_typed()
    {
        Say("Mira", "");
        // Typing takes both this flag on the line and isTyped in the call below.
        Lines.First().UseTypeAnimation = true;
        UI.ChangeText("The lamps go out.", isTyped: true);
        Steps(2);
        Assert.True(Column.TypeWriting);
        Assert.NotEqual("The lamps go out.", Column.GetContext());

        Column.CompleteTypeAnimation();
        Assert.Equal((false, "The lamps go out."), (Column.TypeWriting, Column.GetContext()));
    }
}
