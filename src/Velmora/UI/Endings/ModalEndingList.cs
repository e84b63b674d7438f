using Velmora.Core.Constants.Templates;
using Velmora.UI.Framework;

namespace Velmora.UI.Endings;

/// <summary>Tells a player who has come to no ending yet what the list is for.</summary>
public sealed class ModalEndingList : HXUIModal
{
    public static ModalEndingList? Show() => GlobalSceneManager.ShowModal<ModalEndingList>(ModalTemplateTable.EndingList);
}
