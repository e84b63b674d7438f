using Velmora.Audio;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Keys;

namespace Velmora.Minigames;

/// <summary>
/// A dial of a lock. It steps through its values, and behind the last comes the first. The player presses its halves, turns it with a
/// finger, with the wheel or with the arrow keys.
/// </summary>
public sealed class CryptoDiallockItem : Control, IDrag, IDragEnd, IScroll, IKeyHandler
{
    private const string RollName = "roll";

    private IReadOnlyList<string> values = [];
    private int index;
    private float wheel;

    /// <summary>What is to be seen of the drum, from top to bottom. The middle row shows the value, the next one stands above.</summary>
    public List<Label> Rows { get; set; } = [];

    /// <summary>Holds the rows, and moves with them.</summary>
    public SceneObject? Drum { get; set; }

    /// <summary>The value that is set; nothing for a dial without any.</summary>
    public string Value => ValueAt(0);

    public void Init(IReadOnlyList<string> values)
    {
        this.values = values;
        index = 0;
        FitLetters();
        UpdateDisplay();
    }

    /// <summary>Turns the dial to a value that somebody else has chosen.</summary>
    public void TurnTo(string value)
    {
        int target = values.Index().FirstOrDefault(each => each.Item == value, (Index: index, Item: value)).Index;
        if (target == index)
            return;

        int step = (index + 1) % values.Count == target ? 1 : -1;
        index = target;
        InterfaceSound.Play("Dial");
        UpdateDisplay();
        Roll(step * RowHeight);
    }

    private bool CanTurn => values.Count > 0 && CanvasGroup.IsInteractable(SceneObject);

    private float RowHeight => Rows[0].Layout.Size.Y;

    /// <summary>How far the drum stands above its rest.</summary>
    private float Shift
    {
        get => ((LayoutTransform)Drum!.Transform).AnchoredPosition.Y;
        set => ((LayoutTransform)Drum!.Transform).AnchoredPosition = new(0, value);
    }

    /// <summary>The drum follows the finger, and the value changes when the next one is nearer.</summary>
    public void OnDrag(PointerEvent pointer)
    {
        var window = (LayoutTransform)Drum!.Transform.Parent!;
        if (!CanTurn || window.ScreenToLocal(pointer.Position) - window.ScreenToLocal(pointer.Position - pointer.Delta) is not { } way)
            return;

        Tween.Stop(Drum, RollName);
        Shift += way.Y;
        while (Math.Abs(Shift) > RowHeight / 2)
        {
            int step = -Math.Sign(Shift);
            Step(step);
            Shift += step * RowHeight;
        }
    }

    public void OnDragEnd(PointerEvent pointer) => Roll(Shift);

    /// <summary>A touchpad turns by parts of a notch.</summary>
    public void OnScroll(PointerEvent pointer)
    {
        wheel += pointer.Wheel.Y;
        if (Math.Abs(wheel) < 1)
            return;

        Turn(Math.Sign(wheel));
        wheel = 0;
    }

    public bool OnKey(Key key)
    {
        if (key is not (Key.Up or Key.Down))
            return false;

        Turn(key is Key.Up ? 1 : -1);
        return true;
    }

    private void OnClickUp() => Turn(1);

    private void OnClickDown() => Turn(-1);

    /// <summary>Lets the next value come from where it was to be seen.</summary>
    private void Turn(int step)
    {
        if (!CanTurn)
            return;

        Step(step);
        Roll(Math.Clamp(Shift + (step * RowHeight), -RowHeight, RowHeight));
    }

    private void Step(int step)
    {
        InterfaceSound.Play("Dial");
        index = (index + step + values.Count) % values.Count;
        UpdateDisplay();
    }

    /// <summary>Lets the drum settle.</summary>
    private void Roll(float from)
    {
        Tween.Stop(Drum!, RollName);
        Tween.Value(Drum!, from, 0, 0.2f, y => Shift = y, name: RollName, ease: Ease.OutBack);
    }

    /// <summary>All values have letters of one size, in which the widest fits.</summary>
    private void FitLetters()
    {
        Label row = Rows[0];
        float widest = 1;
        foreach (string value in values)
        {
            row.Text = value;
            widest = Math.Max(widest, row.PreferredWidth);
        }

        float size = row.FontSize * Math.Min(1, row.Layout.Size.X / widest);
        Rows.ForEach(label => label.FontSize = size);
    }

    private void UpdateDisplay()
    {
        foreach ((int row, Label label) in Rows.Index())
            label.Text = ValueAt((Rows.Count / 2) - row);
    }

    private string ValueAt(int steps) => values.Count == 0 ? "" : values[(index + steps + (2 * values.Count)) % values.Count];
}
