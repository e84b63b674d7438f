using Velmora.Core.Constants.Templates;
using Velmora.Engine.UI;
using Velmora.Engine.UI.TextFields;
using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>Asks for a line of text. All that it shows, and who gets the text, comes with the parameters.</summary>
public sealed class ModalInput : HXUIModal
{
    public const string PARAM_TITLE_TEXT = "title";
    public const string PARAM_MESSAGE_TEXT = "message";
    public const string PARAM_PLACEHOLDER = "placeholder";
    public const string PARAM_DEFAULT_VALUE = "defaultValue";

    /// <summary>An action that takes the text.</summary>
    public const string PARAM_CALLBACK_OK = "cbOk";

    /// <summary>A function that tells whether a text will do. Until the first change every text does.</summary>
    public const string PARAM_VALIDATE = "validateFunc";

    /// <summary>False leaves no way out but OK.</summary>
    public const string PARAM_ALLOW_HIDE = "allowHide";

    /// <summary>The most characters; 30 unless said.</summary>
    public const string PARAM_LIMIT = "limit";

    private const int UsualLimit = 30;

    public Label? Title { get; set; }

    public Label? Message { get; set; }

    public InputField? Field { get; set; }

    public Engine.UI.Controls.Button? OkButton { get; set; }

    public Engine.UI.Controls.Button? CancelButton { get; set; }

    private bool AllowsHiding => GetParameter<object>(PARAM_ALLOW_HIDE) is not false;

    public static void Show(UIParameters? parameters, Action<UIParameters>? onClosed = null, bool hideOtherModals = true) =>
        GlobalSceneManager.ShowModal<ModalInput>(ModalTemplateTable.Input, parameters, onClosed, hideOtherModals);

    public static void Show(
        string message, string title = "", string defaultValue = "", Action<string>? onOk = null, bool hideOtherModals = true) => Show(
            new()
            {
                [PARAM_MESSAGE_TEXT] = message,
                [PARAM_TITLE_TEXT] = title,
                [PARAM_DEFAULT_VALUE] = defaultValue,
                [PARAM_CALLBACK_OK] = onOk,
            },
            null,
            hideOtherModals);

    public override void Init()
    {
        Title!.Text = GetParameter<string>(PARAM_TITLE_TEXT) ?? "";
        Title.SceneObject.IsActive = Title.Text.Length > 0;
        Message.SetText(GetParameter<string>(PARAM_MESSAGE_TEXT) ?? "");
        Field!.Placeholder.SetText(GetParameter<string>(PARAM_PLACEHOLDER) ?? "");
        Field.CharacterLimit = GetParameter<int?>(PARAM_LIMIT) ?? UsualLimit;
        Field.Text = GetParameter<string>(PARAM_DEFAULT_VALUE) ?? "";
        Field.Changed.Add(OnInputChanged);
        CancelButton?.SceneObject.IsActive = AllowsHiding;
    }

    /// <summary>Whoever has a keyboard can write at once.</summary>
    public override void ExecuteAfterOneFrame() => Field!.Ask();

    private void OnInputChanged(string text) =>
        OkButton?.Interactable = GetParameter<Func<string, bool>>(PARAM_VALIDATE)?.Invoke(text) ?? true;

    private void OnOk()
    {
        string text = Field!.Text;
        Close(() => GetParameter<Action<string>>(PARAM_CALLBACK_OK)?.Invoke(text));
    }

    private void OnCancel()
    {
        if (AllowsHiding)
            Close();
    }
}
