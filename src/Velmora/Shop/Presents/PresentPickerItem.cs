using System.Numerics;
using Velmora.Core.Util.Display;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Keys;

namespace Velmora.Shop.Presents;

/// <summary>A drum of numbers from 1 to 99 that turns without end: the one in the middle is chosen.</summary>
public sealed class PresentPickerItem : Control, IDragBegin, IDrag, IDragEnd, IScroll, IKeyHandler
{
    private const int Largest = 99;

    /// <summary>How fast the drum comes to rest on a number: the part of the way that it goes, by second.</summary>
    private const float Smoothness = 12;

    /// <summary>In units a second: whoever lets go of a faster drum throws it.</summary>
    private const float Throw = 500;

    private readonly List<Label> rows = [];

    /// <summary>Where the drum stands, in numbers; a little beside one while it turns.</summary>
    private float place = 1;

    private float target = 1;
    private float dragStart;
    private float lastPlace;

    /// <summary>How fast the player draws the drum, in numbers a second.</summary>
    private float speed;

    private float pointerStart;
    private bool isDragging;

    /// <summary>The row in the middle, which is copied for those above and below it.</summary>
    public Label? Item { get; set; }

    public float RowHeight { get; set; } = 100;

    /// <summary>How many numbers show above the chosen one, and below it.</summary>
    public int Neighbours { get; set; } = 2;

    /// <summary>Raised when another number is chosen.</summary>
    public BoundEvent Changed { get; } = new();

    [Transient]
    public int Value
    {
        get;
        set
        {
            field = Math.Clamp(value, 1, Largest);
            place = target = field;
            ShowRows();
        }
    } = 1;

    public void OnDragBegin(PointerEvent pointer)
    {
        isDragging = true;
        (dragStart, lastPlace, speed) = (place, place, 0);
        pointerStart = FindHeight(pointer);
    }

    /// <summary>Numbers rise as the drum is drawn upwards.</summary>
    public void OnDrag(PointerEvent pointer) => place = dragStart + ((FindHeight(pointer) - pointerStart) / RowHeight);

    /// <summary>A drum that was thrown goes on as it moves, and never back.</summary>
    public void OnDragEnd(PointerEvent pointer)
    {
        isDragging = false;
        float end = place + (speed / Smoothness);
        target = MathF.Abs(speed) * RowHeight < Throw ? MathF.Round(place) : speed > 0 ? MathF.Ceiling(end) : MathF.Floor(end);
    }

    public void OnScroll(PointerEvent pointer) => target = MathF.Round(target) - Math.Sign(pointer.Wheel.Y);

    public bool OnKey(Key key)
    {
        int way = key switch
        {
            Key.Up => -1,
            Key.Down => 1,
            Key.PageUp => -10,
            Key.PageDown => 10,
            _ => 0,
        };
        target = MathF.Round(target) + way;
        return way != 0;
    }

    public void OnClickUp() => target = MathF.Round(target) - 1;

    public void OnClickDown() => target = MathF.Round(target) + 1;

    protected override void OnWake()
    {
        for (int row = 0; row <= 2 * (Neighbours + 1); row++)
            rows.Add(Item!.SceneObject.Clone(Item.SceneObject.Parent!).GetComponent<Label>()!);

        Item!.SceneObject.IsActive = false;
        rows.ForEach(row => row.SceneObject.IsActive = true);
        ShowRows();
    }

    protected override void OnFrame()
    {
        if (isDragging)
            MeasureSpeed();
        else
            place = MathF.Abs(target - place) < 0.01f ? target : float.Lerp(place, target, Math.Min(1, Smoothness * Clock.DeltaTime));

        ShowRows();
        int chosen = Wrap((int)MathF.Round(place));
        if (chosen == Value)
            return;

        // Only the number changes: the drum goes on turning.
        (float turning, float aim) = (place, target);
        Value = chosen;
        (place, target) = (turning, aim);
        Changed.Raise();
    }

    private void MeasureSpeed()
    {
        if (Clock.DeltaTime <= 0)
            return;

        speed = float.Lerp(speed, (place - lastPlace) / Clock.DeltaTime, Math.Min(1, Clock.DeltaTime * 20));
        lastPlace = place;
    }

    private static int Wrap(int number) => ((((number - 1) % Largest) + Largest) % Largest) + 1;

    private float FindHeight(PointerEvent pointer) => Layout.ScreenToLocal(pointer.Position)?.Y ?? pointerStart;

    /// <summary>Towards its edges a drum turns away from the eye: its rows draw together there, and shrink.</summary>
    private void ShowRows()
    {
        int middle = (int)MathF.Round(place);
        float anglePerRow = MathF.PI / 2 / (Neighbours + 1);
        foreach ((int index, Label row) in rows.Index())
        {
            int number = middle + index - (Neighbours + 1);
            float distance = number - place;
            float angle = distance * anglePerRow;
            row.Text = $"{Wrap(number)}";
            row.SetAlpha(Math.Clamp(1 - (MathF.Abs(distance) / (Neighbours + 1)), 0, 1));
            row.Transform.LocalScale = new Vector3(new Vector2(Math.Max(0.1f, MathF.Cos(angle))), 1);
            row.Layout.AnchoredPosition = new Vector2(0, -MathF.Sin(angle) / anglePerRow * RowHeight);
        }
    }
}
