using Velmora.Engine.Objects;
using Velmora.Engine.Platform;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.TextFields;

/// <summary>Takes a line of text from the player.</summary>
public class InputField : Control, IFocusable, IDrag
{
    private const double BlinkTime = 0.5;

    private readonly TextEditor editor = new();
    private FieldView? view;
    private double lastEdit;
    private bool hasFocus;

    /// <summary>Letters count from the first one on.</summary>
    public InputField() => TakesEveryTap = true;

    /// <summary>What the field holds. Text from code is cut and filtered like that of the player.</summary>
    public string Text
    {
        get => editor.Text;
        set => Edit(() => editor.Set(value));
    }

    /// <summary>The most characters that the player can enter; 0 sets no limit.</summary>
    public int CharacterLimit
    {
        get => editor.Limit;
        set => Edit(() => editor.Limit = value);
    }

    public ContentType ContentType
    {
        get => editor.ContentType;
        set => Edit(() => editor.ContentType = value);
    }

    /// <summary>Shows the text.</summary>
    public Label? TextLabel
    {
        get;
        set
        {
            field = value;
            view = null;
            Show();
        }
    }

    /// <summary>Is to be seen while there is no text.</summary>
    public Label? Placeholder
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Raised whenever the text really changed, by the player or from code.</summary>
    public BoundEvent<string> Changed { get; } = new();

    /// <summary>Raised whenever the player enters more than the limit lets in.</summary>
    public BoundEvent LimitReached { get; } = new();

    private static bool IsExtending => Input.IsKeyDown(Key.LeftShift) || Input.IsKeyDown(Key.RightShift);

    private static bool IsCommanding =>
        Input.IsKeyDown(Key.LeftControl) || Input.IsKeyDown(Key.RightControl) || Input.IsKeyDown(Key.LeftCommand) || Input.IsKeyDown(Key.RightCommand);

    /// <summary>Lets the player write at once, in place of all that the field holds.</summary>
    public void Ask()
    {
        EventSystem.Focus = this;
        editor.SelectAll();
        Show();
    }

    /// <summary>
    /// A slow frame can hold the last letters, or a quick Ctrl+V, together with the key that leads on. Whoever comes back finds the caret, or
    /// what was selected, as it was.
    /// </summary>
    public void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus)
            TakeInput();

        this.hasFocus = hasFocus;
        Show();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        MoveTo(pointer, IsExtending);
    }

    public void OnDrag(PointerEvent pointer) => MoveTo(pointer, select: true);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (hasFocus)
            EventSystem.Focus = null;
    }

    protected override void OnFrame()
    {
        if (hasFocus)
            TakeInput();
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (hasFocus)
            Show();
    }

    private void TakeInput()
    {
        if (!IsInteractable)
            return;

        foreach (Key key in Input.TakeTypedKeys())
            Press(key);

        if (Input.TypedText.Length > 0)
            Insert(Input.TakeText());
    }

    private void Press(Key key)
    {
        switch (key)
        {
            case Key.Left:
                Move(editor.Before(IsCommanding), editor.SelectionStart);
                break;
            case Key.Right:
                Move(editor.After(IsCommanding), editor.SelectionEnd);
                break;
            case Key.Home:
                Move(0, 0);
                break;
            case Key.End:
                Move(Text.Length, Text.Length);
                break;
            case Key.Backspace:
                Edit(() => editor.DeleteTo(editor.Before(IsCommanding)));
                break;
            case Key.Delete:
                Edit(() => editor.DeleteTo(editor.After(IsCommanding)));
                break;
            case Key.A when IsCommanding:
                editor.SelectAll();
                break;
            case Key.C or Key.X when IsCommanding && editor.Selection.Length > 0:
                Clipboard.Text = editor.Selection;
                if (key == Key.X)
                    Insert("");
                break;
            case Key.V when IsCommanding:
                Insert(Clipboard.Text);
                break;
        }
    }

    /// <summary>Moves the caret; a selection that is not extended collapses to its edge instead.</summary>
    private void Move(int place, int edge)
    {
        lastEdit = Clock.RealTime;
        editor.MoveTo(IsExtending || editor.Selection.Length == 0 ? place : edge, IsExtending);
    }

    private void MoveTo(PointerEvent pointer, bool select)
    {
        lastEdit = Clock.RealTime;
        if (hasFocus && view is not null)
            editor.MoveTo(view.IndexAt(pointer.Position), select);
    }

    private void Insert(string text)
    {
        bool fits = true;
        Edit(() => fits = editor.Insert(text));
        if (!fits)
            LimitReached.Raise();
    }

    private void Edit(Action change)
    {
        string before = Text;
        change();
        lastEdit = Clock.RealTime;
        if (Text == before)
            return;

        Show();
        Changed.Raise(Text);
    }

    private void Show()
    {
        if (Placeholder.Alive() is { } placeholder)
            placeholder.Enabled = Text.Length == 0;

        if (TextLabel.Alive() is not { } label)
            return;

        label.Text = Text;
        if (!IsActiveAndEnabled)
            return;

        view ??= new FieldView(label);
        bool isCaretLit = (Clock.RealTime - lastEdit) % (2 * BlinkTime) < BlinkTime;
        view.Show(editor, Placeholder.Alive(), hasFocus && IsInteractable, isCaretLit);
    }
}
