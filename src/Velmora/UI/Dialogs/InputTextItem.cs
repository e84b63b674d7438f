using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.TextFields;

namespace Velmora.UI.Dialogs;

/// <summary>A text field with a button that empties it, which shows while there is something to empty.</summary>
public sealed class InputTextItem : Component
{
    private readonly List<Action> onOverLimit = [];

    public InputField? InputField { get; set; }

    public Label? PlaceHolder { get; set; }

    public Button? CancelButton { get; set; }

    [Transient]
    public string Text
    {
        get => InputField!.Text;
        set => InputField!.Text = value;
    }

    [Transient]
    public string PlaceHolderText
    {
        get => PlaceHolder!.Text;
        set => PlaceHolder!.Text = value;
    }

    [Transient]
    public bool Interactable
    {
        get => InputField!.Interactable;
        set
        {
            InputField!.Interactable = value;
            ShowCancelButton(Text);
        }
    }

    /// <summary>Limits the text. A call for when the player wants to write more is made each time, however often it was given.</summary>
    public void SetCharacterLimit(int limit, Action? onOverLimit = null)
    {
        InputField!.CharacterLimit = limit;
        if (onOverLimit is not null && !this.onOverLimit.Contains(onOverLimit))
            this.onOverLimit.Add(onOverLimit);
    }

    protected override void OnStart()
    {
        InputField!.Changed.Add(ShowCancelButton);
        InputField.LimitReached.Add(() => onOverLimit.ToArray().ForEach(call => call()));
        CancelButton?.Click.Add(() => Text = "");
        ShowCancelButton(Text);
    }

    private void ShowCancelButton(string text) => CancelButton?.SceneObject.IsActive = Interactable && text.Length > 0;
}
