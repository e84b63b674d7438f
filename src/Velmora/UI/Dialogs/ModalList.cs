using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Widgets.Lists;

namespace Velmora.UI.Dialogs;

/// <summary>Lets the player choose one of several texts.</summary>
public class ModalList : HXUIModal
{
    public const string PARAM_TITLE_TEXT = "title";
    public const string PARAM_MESSAGE_TEXT = "message";

    /// <summary>The texts, which have to be given.</summary>
    public const string PARAM_OPTIONS = "options";

    /// <summary>The text that is chosen at first; without it, or when it is none of them, the first one.</summary>
    public const string PARAM_DEFAULT_VALUE = "defaultValue";

    /// <summary>An action that takes the place of the chosen text, from 0.</summary>
    public const string PARAM_SELECT = "onSelect";

    /// <summary>An action for when the player leaves without a choice.</summary>
    public const string PARAM_CANCEL = "onCancel";

    /// <summary>Whether the player may do that.</summary>
    public const string PARAM_ALLOW_HIDE = "allowHide";

    private int count;

    public Label? Title { get; set; }

    public Label? Message { get; set; }

    public ListManager? List { get; set; }

    public Button? CancelButton { get; set; }

    private bool AllowsHiding => GetParameter<bool>(PARAM_ALLOW_HIDE);

    public static void Show(UIParameters parameters, Action<UIParameters>? onClosed = null) =>
        GlobalSceneManager.ShowModal<ModalList>(ModalTemplateTable.List, parameters, onClosed, hideOtherModals: false);

    public static void Show(
        string message, List<string> options, string title, string defaultValue, Action<int> onSelect, bool allowHide) => Show(new()
        {
            [PARAM_TITLE_TEXT] = title,
            [PARAM_MESSAGE_TEXT] = message,
            [PARAM_DEFAULT_VALUE] = defaultValue,
            [PARAM_SELECT] = onSelect,
            [PARAM_OPTIONS] = options,
            [PARAM_ALLOW_HIDE] = allowHide,
        });

    public override void Init()
    {
        Title!.Text = GetParameter<object>(PARAM_TITLE_TEXT)?.ToString() ?? "";
        Title.SceneObject.IsActive = Title.Text.Length > 0;
        Message.SetText(GetParameter<object>(PARAM_MESSAGE_TEXT)?.ToString() ?? "");
        CancelButton?.SceneObject.IsActive = AllowsHiding;

        List<string> options = GetParameter<List<string>>(PARAM_OPTIONS)!;
        int chosen = Math.Max(0, options.LastIndexOf(GetParameter<string>(PARAM_DEFAULT_VALUE) ?? ""));
        count = options.Count;
        List!.Init();
        List.SetCount(count);
        options.ForEachWithIndex((text, i) => List.SetItem(i, QuestionKind.SingleChoice, text, i == chosen));
    }

    private void Select()
    {
        int chosen = Enumerable.Range(0, count).FirstOrDefault(row => List!.GetFlag(row, QuestionKind.SingleChoice));
        Close(() => GetParameter<Action<int>>(PARAM_SELECT)?.Invoke(chosen));
    }

    private void OnCancel()
    {
        if (AllowsHiding)
            Close(GetParameter<Action>(PARAM_CANCEL));
    }
}
