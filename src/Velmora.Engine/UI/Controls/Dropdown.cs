using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Keys;

namespace Velmora.Engine.UI.Controls;

/// <summary>
/// Lets the player choose one of several texts. Its list opens over everything else; a tap beside the list closes it.
/// </summary>
public class Dropdown : Control, IPointerClick, IKeyHandler
{
    /// <summary>An open list is drawn over every other canvas.</summary>
    private const int ListOrder = 30000;

    private readonly List<SceneObject> rows = [];
    private SceneObject? cover;
    private string[] options = [];
    private int chosen;

    public string[] Options
    {
        get => options;
        set => Change(ref options, value);
    }

    /// <summary>The place of the chosen option, counted from 0.</summary>
    public int Value
    {
        get => Math.Clamp(chosen, 0, Math.Max(0, options.Length - 1));
        set => Change(ref chosen, value);
    }

    /// <summary>Raised whenever the value really changed, by the player or from code.</summary>
    public BoundEvent<int> Changed { get; } = new();

    /// <summary>Shows the chosen option.</summary>
    public Label? Caption { get; set; }

    /// <summary>What is to be seen only while the player chooses; it holds the row below.</summary>
    public SceneObject? List { get; set; }

    /// <summary>The pattern of a row: a toggle, which is on for the chosen option, with a label for its text.</summary>
    public Toggle? Row { get; set; }

    public bool IsOpen => cover is not null;

    /// <summary>Opens the list, or closes it: a tap beside the rows also comes here.</summary>
    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsOpen)
            Close();
        else if (IsInteractable)
            Open();
    }

    /// <summary>The way back closes the list.</summary>
    public bool OnKey(Key key)
    {
        bool closes = IsOpen && key is Key.Escape;
        if (closes)
            Close();

        return closes;
    }

    public void Open()
    {
        if (IsOpen || List.Alive() is not { } list || Row.Alive() is not { } pattern)
            return;

        cover = MakeCover();
        Lift(list, ListOrder + 1);
        pattern.SceneObject.IsActive = false;
        list.IsActive = true;
        for (int i = 0; i < options.Length; i++)
            rows.Add(MakeRow(pattern, i));
    }

    public void Close()
    {
        cover?.Destroy();
        cover = null;
        foreach (SceneObject row in rows)
            row.Destroy();

        rows.Clear();
        if (List.Alive() is { } list)
            list.IsActive = false;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowCaption();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Close();
    }

    /// <summary>Draws an object in an order of its own, over what lies around it.</summary>
    private static void Lift(SceneObject node, int order)
    {
        Canvas canvas = node.GetComponent<Canvas>() ?? node.AddComponent<Canvas>();
        canvas.Order = order;
    }

    /// <summary>Keeps taps from everything but the list. It lies below this object, so that it takes them itself.</summary>
    private SceneObject MakeCover()
    {
        var made = new SceneObject("Cover", SceneObject, isLayout: true);
        ((LayoutTransform)made.Transform).SizeOffset = new Vector2(100_000);
        made.AddComponent<Graphic>().Color = Color.Clear;
        Lift(made, ListOrder);
        return made;
    }

    private SceneObject MakeRow(Toggle pattern, int index)
    {
        Toggle row = pattern.CloneObject(pattern.SceneObject.Parent);
        row.IsChecked = index == Value;
        row.Changed.Add(_ => Choose(index));
        if (row.SceneObject.GetComponentBelow<Label>(includeInactive: true) is { } label)
            label.Text = options[index];

        row.SceneObject.IsActive = true;
        return row.SceneObject;
    }

    private void Choose(int index)
    {
        Close();
        Value = index;
    }

    private void Change<T>(ref T field, T value)
    {
        int before = Value;
        field = value;
        ShowCaption();
        if (Value != before)
            Changed.Raise(Value);
    }

    private void ShowCaption()
    {
        if (Caption.Alive() is { } caption)
            caption.Text = options.ElementAtOrDefault(Value) ?? "";
    }
}
