using Velmora.Data.Master;
using Velmora.Engine.Animation;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Keys;
using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>Tells or asks something: a title, a message, OK and perhaps Cancel. All of it comes with the parameters.</summary>
public sealed class ModalMessage : HXUIModal
{
    public const string PARAM_TITLE_TEXT = "title";
    public const string PARAM_MESSAGE_TEXT = "message";

    /// <summary>An action for OK.</summary>
    public const string PARAM_CALLBACK_OK = "cbOk";

    /// <summary>An action for Cancel; without one there is no such button.</summary>
    public const string PARAM_CALLBACK_CANCEL = "cbCancel";

    /// <summary>True lets a tap beside the dialog cancel it.</summary>
    public const string PARAM_BGCLICK_CLOSE = "canBeClosed";

    public const string PARAM_OKBTN_TEXT = "okBtnText";
    public const string PARAM_CANCELBTN_TEXT = "cancelBtnText";

    /// <summary>True gives OK the colour of what the player leaves or loses.</summary>
    public const string PARAM_IS_FAREWELL = "isFarewell";

    /// <summary>Chooses the frame "dialog_" + size.</summary>
    public const string PARAM_DLG_SIZE = "dlgSize";

    /// <summary>True closes the dialog for good when another one hides it.</summary>
    public const string PARAM_DISABLE_HIDE = "disableHide";

    /// <summary>An action for when something else hides the dialog.</summary>
    public const string PARAM_CALLBACK_DISABLE = "cbDisable";

    /// <summary>For a Cancel that does nothing but close the dialog.</summary>
    public static Action JustClose { get; } = static () => { };

    /// <summary>The colours of OK where it takes something away.</summary>
    public Color FarewellColor { get; set; }

    public Color FarewellTextColor { get; set; }

    public static ModalMessage? Show(string message, Action? onOk, Action? onCancel = null) => Show(message, null, onOk, onCancel);

    public static ModalMessage? Show(string message, string? title, Action? onOk, Action? onCancel) => Show(new()
    {
        [PARAM_MESSAGE_TEXT] = message,
        [PARAM_TITLE_TEXT] = title,
        [PARAM_CALLBACK_OK] = onOk,
        [PARAM_CALLBACK_CANCEL] = onCancel,
    });

    /// <summary>Shows a message now, or, while the curtain closes, in the scene that comes. None while it waits.</summary>
    public static ModalMessage? Show(UIParameters parameters) => GlobalSceneManager.ShowMessage(parameters);

    /// <summary>The keyboard chooses a button in the dialog's first frame, and stays there.</summary>
    public override void Init()
    {
        bool canCancel = GetParameter<Action>(PARAM_CALLBACK_CANCEL) is not null;
        Find<Button>("cancel")?.SceneObject.IsActive = canCancel;
        Find<Button>("cancel")?.Keys = ControlKeys.WayBack;
        Find<Button>("ok")?.Keys = ChooseKeys(canCancel);
    }

    public override void ExecuteAfterOneFrame() => Remap();

    /// <summary>Brings the parameters onto the parts of the template, which it knows by their names.</summary>
    public override void Remap()
    {
        Label title = Find<Label>("DialogTitleText") ?? throw new InvalidOperationException($"{this} needs a label 'DialogTitleText'.");
        title.Text = GetText(PARAM_TITLE_TEXT) ?? "";
        title.SceneObject.IsActive = title.Text.Length > 0;
        Find<Label>("message").SetText(GetText(PARAM_MESSAGE_TEXT) ?? "");

        SetButton("ok", PARAM_OKBTN_TEXT, "BUTTON_OK", OnClickOk);
        SetButton("cancel", PARAM_CANCELBTN_TEXT, "BUTTON_CANCEL", OnClickCancel);
        if (GetParameter<bool>(PARAM_IS_FAREWELL))
            ColourFarewell();

        if (GetParameter<bool>(PARAM_BGCLICK_CLOSE))
            Find<Button>("block")?.Click.Add(OnClickCancel);

        if (Find("panel") is { } panel)
            SetFrame(ChooseFrame(panel));
    }

    public override void OnCovered() => LeaveSight();

    protected override void OnDisabled()
    {
        if (!IsCovered)
            LeaveSight();
    }

    private void LeaveSight()
    {
        if (IsClosing)
            return;

        GetParameter<Action>(PARAM_CALLBACK_DISABLE)?.Invoke();
        if (GetParameter<bool>(PARAM_DISABLE_HIDE))
            Hide();
    }

    /// <summary>What loses something has to be chosen first.</summary>
    private ControlKeys ChooseKeys(bool canCancel)
    {
        if (!canCancel)
            return ControlKeys.WayOn | ControlKeys.WayBack;

        return GetParameter<bool>(PARAM_IS_FAREWELL) ? ControlKeys.Aside : ControlKeys.Choice;
    }

    private void OnClickOk() => Close(GetParameter<Action>(PARAM_CALLBACK_OK));

    private void OnClickCancel() => Close(GetParameter<Action>(PARAM_CALLBACK_CANCEL));

    private void SetButton(string name, string captionParameter, string usualCaption, Action onClick)
    {
        if (Find<Button>(name) is not { } button)
            return;

        button.Click.Add(onClick);
        button.SceneObject.GetComponentBelow<Label>(includeInactive: true)
            .SetText(GetText(captionParameter) ?? MasterDataManager.I18N(usualCaption));
    }

    private void ColourFarewell()
    {
        Button? ok = Find<Button>("ok");
        ok?.SceneObject.GetComponent<Image>()?.Color = FarewellColor;
        ok?.SceneObject.GetComponentBelow<Label>(includeInactive: true)?.Color = FarewellTextColor;
    }

    /// <summary>The frame around the panel; when the template has one of the wished size, the panel moves there.</summary>
    private SceneObject ChooseFrame(SceneObject panel)
    {
        if (GetParameter<string>(PARAM_DLG_SIZE) is not { Length: > 0 } size || Find("layout") is not { } layout)
            return panel.Parent!;

        layout.Children.ForEach(frame => frame.IsActive = false);
        if (Find("dialog_" + size) is not { } chosen)
            return panel.Parent!;

        panel.SetParent(chosen, keepWorld: false);
        chosen.IsActive = true;
        return chosen;
    }

    /// <summary>Lets the frame, and whatever moves with it, play the end of the dialog.</summary>
    private void SetFrame(SceneObject frame)
    {
        DialogItem dialogItem = SceneObject.GetOrAddComponent<DialogItem>();
        dialogItem.Parent = this;
        dialogItem.Animators.AddRange(new[] { Find<Animator>("collider"), frame.GetComponent<Animator>() }.OfType<Animator>());
    }

    private SceneObject? Find(string name) => SceneObject.Find(name);

    private T? Find<T>(string name)
        where T : Component => SceneObject.Child<T>(name);

    private string? GetText(string parameter) => GetParameter<object>(parameter)?.ToString();
}
