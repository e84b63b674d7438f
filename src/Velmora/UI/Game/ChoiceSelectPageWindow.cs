using Velmora.UI.Framework;

namespace Velmora.UI.Game;

/// <summary>The page that shows the options of a choice.</summary>
public class ChoiceSelectPageWindow : HXUIBase
{
    /// <summary>Marks the option that the partner took.</summary>
    public virtual void OnChoiceByPartner(int choiceCommandId)
    {
    }
}
