using Velmora.Audio;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;

namespace Velmora.Minigames;

/// <summary>A dial of a lock. It steps through its values, and behind the last comes the first.</summary>
public sealed class CryptoDiallockItem : Component
{
    private IReadOnlyList<string> values = [];
    private int index;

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

    private void OnClickUp() => Turn(1);

    private void OnClickDown() => Turn(-1);

    private void Turn(int step)
    {
        if (values.Count == 0)
            return;

        InterfaceSound.Play("Dial");
        index = (index + step + values.Count) % values.Count;
        UpdateDisplay();
        Roll(step);
    }

    /// <summary>Lets the new value come from where it was to be seen, and settle.</summary>
    private void Roll(int step)
    {
        const string Name = "roll";
        LayoutTransform place = (LayoutTransform)Drum!.Transform;
        float row = Rows[0].Layout.Size.Y;
        float start = Math.Clamp(place.AnchoredPosition.Y + (step * row), -row, row);
        Tween.Stop(Drum, Name);
        Tween.Value(Drum, start, 0, 0.2f, y => place.AnchoredPosition = new(0, y), name: Name, ease: Ease.OutBack);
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
