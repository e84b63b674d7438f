using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>A bar below a window whose button opens what there is to know about the game.</summary>
public sealed class InfomationFooter : HXUIFooter
{
    private void OnClickButton() => ModalInformation.Show();
}
