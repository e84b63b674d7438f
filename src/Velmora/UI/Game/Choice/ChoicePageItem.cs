using Velmora.Engine.UI;
using Velmora.UI.Framework;
using Velmora.UI.Game.Text;

namespace Velmora.UI.Game.Choice;

/// <summary>A page of options. Its template decides where they stand.</summary>
public sealed class ChoicePageItem : HXUIBase
{
    /// <summary>Where the buttons go, one after the other, and then from the first place on again.</summary>
    public List<SceneObject> Places { get; set; } = [];

    /// <summary>The question above the options.</summary>
    public Label? GuideText { get; set; }

    /// <summary>Where the line is read that the options answer; it stands only on pages that leave room for it.</summary>
    public SceneObject? Line { get; set; }

    public List<ChoiceBtnItem> ChoiceBtnList { get; } = [];

    /// <summary>True when all buttons have arrived.</summary>
    public bool IsFinishAnim => ChoiceBtnList.TrueForAll(button => button.IsFinishAnim);

    /// <summary>Keeps in sight what is asked, where the page leaves room for it.</summary>
    /// <param name="question">What the line says; none for the newest one.</param>
    public void ShowLine(string? question) =>
        Line?.IsActive = GameUIManager.Instance.GameText is GameTextScrollerUI column && column.RepeatLine(Line, question);

    /// <summary>Adds a button from a template of <c>Items/ChoiceSelect/Button</c>.</summary>
    public ChoiceBtnItem? AddButton(string templateName, ChoiceBtnItem.ChoiceParam choice)
    {
        SceneObject place = Places[ChoiceBtnList.Count % Places.Count];
        var parameters = new UIParameters { [ChoiceBtnItem.PARAM_CHOICE] = choice };
        if (HXUIManager.LoadUIBase($"Items/ChoiceSelect/Button/{templateName}", place, parameters) is not ChoiceBtnItem button)
            return null;

        ChoiceBtnList.Add(button);
        return button;
    }

    /// <summary>Shows all options as ones that cannot be taken.</summary>
    public void DisableButtonAll()
    {
        SetInteractable(false);
        ChoiceBtnList.ForEach(button => button.ActivateChoice(false));
    }

    /// <summary>Whether any button reacts, those that are still arriving among them.</summary>
    public void SetInteractable(bool isInteractable) => SceneObject.GetOrAddComponent<CanvasGroup>().Interactable = isInteractable;
}
