using Velmora.Core.Constants.Templates;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Choice;

/// <summary>Explains options that open only where the story went a certain way.</summary>
public sealed class ModalChoiceFlagTutorial : HXUIModal
{
    public static ModalChoiceFlagTutorial? Show() => GlobalSceneManager.ShowModal<ModalChoiceFlagTutorial>(ModalTemplateTable.ChoiceFlagTutorial);
}
