using Velmora.UI.Framework;

namespace Velmora.UI.Game.Choice;

/// <summary>The page that shows the options of a choice.</summary>
public class ChoiceSelectPageWindow : HXUIWindow
{
    public const string PARAM_CHOICE = "ChoiceStartCommand";
    public const string PARAM_ANSWER_TYPE = "AnswerType";
    public const string PARAM_IS_FIRST_TIME = "IsFirstTime";
    public const string PARAM_CURRENT_LIFE = "CurrentLife";
    public const string PARAM_SELECTED_IDS = "SelectedChoiceCommandIdList";

    /// <summary>Marks the option that the partner took.</summary>
    public virtual void OnChoiceByPartner(int choiceCommandId)
    {
    }
}
